#include "engine/data/PlaceOfName.h"

#include <algorithm>
#include <map>
#include <optional>
#include <set>

#include "engine/base/Log.h"
#include "engine/data/Files.h"
#include "engine/data/Json.h"

namespace mapwright {
namespace {

using Names = std::set<std::string, std::less<>>;

struct Content {
    std::optional<Files> files;
    std::span<const NameFamily> families;
    Names unknown;  // already looked up by WarnOfUnknown
    std::map<const NameFamily*, Names> ofFamilies;
    std::optional<Names> addresses;  // of pictures
};

Content& Named() {
    static Content content;
    return content;
}

constexpr std::string_view pictures = "Assets/Pictures/";

void Collect(const Json& tree, std::string_view namedBy, Names& names) {
    for (auto& [name, value] : tree.GetMembers()) {
        if (namedBy.empty()) names.insert(name);
        if (name == namedBy) names.insert(value.AsText().value_or(""));
        Collect(value, namedBy, names);
    }
    for (auto& item : tree.GetItems()) Collect(item, namedBy, names);
}

Names& NamesOf(const NameFamily& family) {
    auto [names, isNew] = Named().ofFamilies.try_emplace(&family);
    if (!isNew) return names->second;
    auto& files = *Named().files;
    const bool isFile = family.home.ends_with(".json");
    for (auto& address : isFile ? std::vector{std::string(family.home)} : files.List(family.home))
        if (family.namedBy == byFile)
            names->second.insert(std::filesystem::path(address).stem());
        else if (address.ends_with(".json"))
            Collect(Json::Parse(files.TryRead(address).value_or("")).value_or(Json()), family.namedBy, names->second);
    return names->second;
}

}  // namespace

void SetNamedContent(const Files& files, std::span<const NameFamily> families) {
    Named() = {.files = files, .families = families};
}

void ForgetNamedContent() { Named() = {}; }

void LearnNames(std::string_view home, std::string_view tunedText) {
    for (auto& family : Named().families)
        if (family.home == home) Collect(Json::Parse(tunedText).value_or(Json()), family.namedBy, NamesOf(family));
}

bool IsUnknownName(std::string_view member, std::string_view name) {
    auto& content = Named();
    if (!content.files || name.empty()) return false;
    if (name.starts_with(pictures) || name.ends_with(".svg")) {
        if (!content.addresses) {
            const auto all = content.files->List(pictures);
            content.addresses.emplace(all.begin(), all.end());
        }
        return !content.addresses->contains(name);
    }
    const auto isOf = [=](const NameFamily& family) {
        if (family.mark.ends_with('_')) return name.starts_with(family.mark);
        return member.ends_with(family.mark) && member != "Key";  // every pair has a "Key"
    };
    bool isSought = false;
    for (auto& family : content.families) {
        if (!isOf(family)) continue;
        auto& names = NamesOf(family);
        if (member == family.namedBy || names.contains(name)) return false;
        isSought |= !names.empty();
    }
    return isSought;
}

std::string SeePlaceOf(std::string_view name) {
    auto& files = Named().files;
    if (!files || name.empty()) return {};
    const auto quoted = fmt::format("\"{}\"", name);
    for (auto& address : files->List("Assets/")) {
        if (!address.ends_with(".json")) continue;
        const auto text = files->TryRead(address).value_or("");
        const auto at = text.find(quoted);
        if (at == text.npos) continue;
        const auto line = 1 + std::count(text.begin(), text.begin() + static_cast<std::ptrdiff_t>(at), '\n');
        return fmt::format(", see {} (line {})", address, line);
    }
    return {};
}

void WarnOfUnknown(std::string_view asker, std::string_view sort, std::string_view name) {
    if (name.empty() || !Named().unknown.emplace(name).second) return;
    if (const auto place = SeePlaceOf(name); !place.empty())
        Log::Warning(asker, "There is no {} \"{}\"{}", sort, name, place);
}

}  // namespace mapwright
