#include "services/wrapper/KwoWrapperGameConfig.h"

#include <stdexcept>

#include "engine/data/AuthoredFile.h"

namespace mapwright {
namespace {

template <class Use>
void ForEachDocument(KwoWrapperGameConfig& config, Use use) {
    auto pass = [&](std::string_view name, auto& value) {
        if constexpr (std::is_same_v<decltype(value), std::string&>) use(name, value);
    };
    config.Fields(pass);
}

// Fills each document from the file of the same name.
void TakeDocuments(KwoWrapperGameConfig& config, const Files& files, std::string_view folder) {
    constexpr std::string_view reader = "KwoWrapperGameConfig";
    auto addresses = files.List(folder);
    ForEachDocument(config, [&](std::string_view name, std::string& text) {
        const auto address = fmt::format("{}/{}.json", folder, name);
        if (std::erase(addresses, address) > 0) text = files.Read(address, reader).value_or("");
    });
    for (auto& address : addresses) Log::Warning(reader, "{} changes nothing, since no document is called so", address);
}

constexpr std::string_view builtIn = "Assets/Config", live = "Assets/Settings/GameConfig";

}  // namespace

KwoWrapperGameConfig KwoWrapperGameConfig::BuiltIn(const Files& files) {
    KwoWrapperGameConfig config;
    TakeDocuments(config, files, builtIn);
    return config;
}

KwoWrapperGameConfig KwoWrapperGameConfig::Load(const Files& files) { return TryLoad(files).value_or(BuiltIn(files)); }

std::optional<KwoWrapperGameConfig> KwoWrapperGameConfig::TryLoad(const Files& files) {
    constexpr std::string_view numbers = "Assets/Settings/GameConfig.json";
    auto config =
        TryReadAuthored<KwoWrapperGameConfig>(files.TryRead(numbers).value_or("{}"), numbers, "KwoWrapperGameConfig");
    if (!config) return std::nullopt;
    TakeDocuments(*config, files, builtIn);
    TakeDocuments(*config, files, live);
    return config;
}

std::string KwoWrapperGameConfig::ShippedDocument(const Files& files, std::string_view name) {
    const auto tuned = fmt::format("{}/{}.json", live, name);
    return std::ranges::count(files.List(live), tuned) > 0 ? tuned : fmt::format("{}/{}.json", builtIn, name);
}

const std::string& KwoWrapperGameConfig::Document(std::string_view name) const {
    const std::string* document = nullptr;
    ForEachDocument(const_cast<KwoWrapperGameConfig&>(*this), [&](std::string_view field, const std::string& text) {
        if (field == name) document = &text;
    });
    if (!document) throw std::logic_error(fmt::format("KwoWrapperGameConfig has no {}", name));
    return *document;
}

}  // namespace mapwright
