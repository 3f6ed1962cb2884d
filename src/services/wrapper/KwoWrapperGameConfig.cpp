#include "services/wrapper/KwoWrapperGameConfig.h"

#include "engine/data/AuthoredFile.h"

namespace mapwright {
namespace {

// Each text becomes the document that has its name. The rest joins the other documents.
void TakeDocuments(KwoWrapperGameConfig& config, const Files& files, std::string_view folder) {
    std::map<std::string, std::string> documents;
    for (auto& address : files.List(folder))
        documents[std::filesystem::path(address).stem()] = files.Read(address, "KwoWrapperGameConfig").value_or("");
    auto take = [&](const std::string& name, auto& value) {
        if constexpr (std::is_same_v<decltype(value), std::string&>)
            if (auto document = documents.extract(name)) value = std::move(document.mapped());
    };
    config.Fields(take);
    config.otherDocuments.merge(documents);
}

}  // namespace

KwoWrapperGameConfig KwoWrapperGameConfig::BuiltIn(const Files& files) {
    KwoWrapperGameConfig config;
    TakeDocuments(config, files, "Assets/Config");
    return config;
}

KwoWrapperGameConfig KwoWrapperGameConfig::Load(const Files& files) {
    constexpr std::string_view numbers = "Assets/Settings/GameConfig.json";
    auto config =
        TryReadAuthored<KwoWrapperGameConfig>(files.TryRead(numbers).value_or("{}"), numbers, "KwoWrapperGameConfig")
            .value_or(KwoWrapperGameConfig());
    TakeDocuments(config, files, "Assets/Config");
    TakeDocuments(config, files, "Assets/Settings/GameConfig");
    return config;
}

}  // namespace mapwright
