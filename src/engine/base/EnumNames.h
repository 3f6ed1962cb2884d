#pragma once
#include <algorithm>
#include <array>
#include <optional>
#include <string_view>
#include <type_traits>

namespace mapwright {

// Ignores the case of ASCII letters only, which is enough for our own names.
constexpr bool EqualsIgnoringCase(std::string_view a, std::string_view b) {
    auto lower = [](char c) { return c >= 'A' && c <= 'Z' ? static_cast<char>(c + 32) : c; };
    return std::ranges::equal(a, b, {}, lower, lower);
}

// To name the values of an enum, define one function beside it:
//
//     constexpr auto NamesOf(Rarity) { return EnumNames<Rarity>({{Rarity::Common, "Common"}, {Rarity::Rare, "Rare"}});
//     }
template <class Enum>
struct EnumName {
    Enum value;
    std::string_view name;
};

template <class Enum, std::size_t Count>
constexpr std::array<EnumName<Enum>, Count> EnumNames(const EnumName<Enum> (&names)[Count]) {
    return std::to_array(names);
}

template <class Enum>
concept NamedEnum = std::is_enum_v<Enum> && requires(Enum value) { NamesOf(value); };

// Returns the value's name; empty if it has none.
template <NamedEnum Enum>
constexpr std::string_view NameOf(Enum value) {
    for (auto& entry : NamesOf(value))
        if (entry.value == value) return entry.name;
    return {};
}

// Returns the value with that name, ignoring case.
template <NamedEnum Enum>
std::optional<Enum> ParseEnum(std::string_view name) {
    for (auto& entry : NamesOf(Enum{}))
        if (EqualsIgnoringCase(entry.name, name)) return entry.value;
    return std::nullopt;
}

}  // namespace mapwright
