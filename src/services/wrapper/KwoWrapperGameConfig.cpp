#include "services/wrapper/KwoWrapperGameConfig.h"

#include "engine/data/AuthoredFile.h"

namespace mapwright {

KwoWrapperGameConfig KwoWrapperGameConfig::Load(const Files& files) {
    std::map<std::string, std::string> documents;
    for (auto& address : files.List("Assets/Config"))
        documents[std::filesystem::path(address).stem()] = files.Read(address, "KwoWrapperGameConfig").value_or("");
    constexpr std::string_view switches =
        "Assets/Settings/GameConfig.json";  // where the shipped game departs from the defaults
    auto config =
        TryReadAuthored<KwoWrapperGameConfig>(files.TryRead(switches).value_or("{}"), switches, "KwoWrapperGameConfig")
            .value_or(KwoWrapperGameConfig());
    auto take = [&](const std::string& name, auto& value) {
        if constexpr (std::is_same_v<decltype(value), std::string&>)
            if (auto document = documents.extract(name)) value = std::move(document.mapped());
    };
    config.Fields(take);
    config.otherDocuments = std::move(documents);
    return config;
}

}  // namespace mapwright
