#pragma once
#include <fmt/format.h>

#include <compare>
#include <concepts>
#include <functional>
#include <string>
#include <string_view>

namespace mapwright {

namespace id_detail {
inline const std::string noText;
const std::string* Keep(std::string_view text);
}  // namespace id_detail

// An id that is written as a text. Each text is stored once for the whole run, so ids are copied and compared like
// numbers. Each kind of id is a type of its own. Ids may only be made on the main thread; texts are compared exactly.
template <class Kind>
class Id {
public:
    Id() = default;
    template <std::convertible_to<std::string_view> Source>
    Id(const Source& text) : text_(id_detail::Keep(text)) {}

    const std::string& Text() const { return *text_; }
    bool Empty() const { return text_->empty(); }

    // Saves the id as its text. If things of this kind also have readable ids, those can be read too.
    void Fields(auto& field) {
        std::string text = Text();
        field(text);
        if (!field.Reading()) return;
        if constexpr (requires { Kind::FromReadable(text); })
            *this = Kind::FromReadable(text);
        else
            *this = text;
    }

    friend bool operator==(Id, Id) = default;
    template <std::convertible_to<std::string_view> Other>
    friend bool operator==(Id id, const Other& text) {
        return *id.text_ == std::string_view(text);
    }
    friend std::strong_ordering operator<=>(Id a, Id b) { return *a.text_ <=> *b.text_; }

private:
    friend std::hash<Id>;
    const std::string* text_ = &id_detail::noText;
};

}  // namespace mapwright

template <class Kind>
struct std::hash<mapwright::Id<Kind>> {
    std::size_t operator()(mapwright::Id<Kind> id) const { return std::hash<const void*>()(id.text_); }
};

template <class Kind>
struct fmt::formatter<mapwright::Id<Kind>> : fmt::formatter<std::string_view> {
    auto format(mapwright::Id<Kind> id, fmt::format_context& context) const {
        return fmt::formatter<std::string_view>::format(id.Text(), context);
    }
};
