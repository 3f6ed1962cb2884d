#include "services/wrapper/ConfigManager.h"

#include "engine/base/Log.h"
#include "engine/data/Files.h"
#include "engine/data/Preferences.h"
#include "engine/data/Record.h"
#include "engine/device/Web.h"
#include "services/wrapper/DeviceData.h"
#include "services/wrapper/PublisherSettings.h"

namespace mapwright {
namespace {

constexpr float secondsForAnswer = 5;
constexpr std::string_view ownFile = "KwoWrapperGameConfig.json";

struct Versions {
    struct Entry {
        std::string version;
        void Fields(auto& field) { field("Version", version); }
    };
    std::vector<Entry> versions;
    void Fields(auto& field) { field("Versions", versions); }
};

// Takes over what the document sets; nothing if something in it doesn't fit. Documents travel as texts, but who writes
// a file by hand may write them as they are.
std::optional<KwoWrapperGameConfig> Change(KwoWrapperGameConfig config, const Json& document, std::string_view source) {
    auto settings = Json::Object();
    for (auto& [name, value] : document["game_settings"].GetMembers())
        settings.Set(name, value.IsObject() || value.IsArray() ? Json(value.Write()) : value);
    std::string error;
    if (RecordFields::Read(settings, config, error)) return config;
    Log::Warning("ConfigManager", "{} changes nothing: {}", source, error);
    return std::nullopt;
}

}  // namespace

ConfigManager::ConfigManager(const Files& files, Preferences& preferences, const PublisherSettings& settings)
    : preferences_(preferences),
      settings_(settings),
      consent_(preferences, settings),
      shipped_(KwoWrapperGameConfig::Load(files)),
      version_(settings.applicationVersion + ".0") {
    if (auto text = files.ReadData(ownFile)) {
        std::string error;
        if (auto document = Json::Parse(*text, &error))
            own_ = *std::move(document);
        else
            Log::Warning("ConfigManager", "{} can't be read: {}", ownFile, error);
    }
    config_ = Change(shipped_, own_, ownFile).value_or(shipped_);
    firstFetch_ = scope_.Start(FetchAtStart());
}

bool ConfigManager::IsDebugUser() const { return preferences_.GetInt("IsDebugUser") == 1; }

Flow<> ConfigManager::FetchAtStart() { co_await Fetch(); }

std::string ConfigManager::Address(std::string_view place, WebFields query) const {
    query.insert(query.begin(), {"version", settings_.applicationVersion});
    return settings_.configurationService + std::string(place) + settings_.appKey + "?" + EncodeWebFields(query);
}

Flow<bool> ConfigManager::Fetch() {
    if (settings_.configurationService.empty()) co_return false;
    WebFields device;  // told only with his consent
    if (consent_.GetGdprStatus())
        device = {{"device_id", DeviceId(preferences_)}, {"idfa", IdfaDataProvider::GetIdfa()}};
    const auto read = std::make_shared<std::optional<Json>>();
    const auto answer = co_await WebGet(Address("config/", device), secondsForAnswer,
                                        [read](auto& received) { *read = Json::Parse(received.text); });
    const auto& document = *read;
    if (answer.status != 200 || !document) {
        Log::Warning("ConfigManager", "{} gave no configuration: {} {}", settings_.configurationService, answer.status,
                     answer.error);
        co_return false;
    }
    auto config = Change(shipped_, *document, "The fetched configuration");
    if (!config) co_return false;
    config_ = Change(*config, own_, ownFile).value_or(*config);
    version_ = settings_.applicationVersion + "." + (*document)["runtime"]["segment"].AsText().value_or("0");
    Fetched.Raise(*document);
    co_return true;
}

Flow<std::vector<std::string>> ConfigManager::GetConfigVersions() {
    std::vector<std::string> versions;
    if (!settings_.configurationService.empty()) {
        const auto answer = co_await WebGet(Address("debug/configs/"), secondsForAnswer);
        if (auto list = TryReadJson<Versions>(answer.text))
            for (auto& entry : list->versions) versions.push_back(entry.version);
    }
    if (versions.empty()) versions.push_back(version_);
    co_return versions;
}

Flow<bool> ConfigManager::SetConfigVersion(std::string version) {
    const auto versions = co_await GetConfigVersions();
    if (std::ranges::find(versions, version) == versions.end()) {
        Log::Error("ConfigManager", "Version not found: {}", version);
        co_return false;
    }
    if (version == version_) co_return true;
    const WebFields form{
        {"idfa", IdfaDataProvider::GetIdfa()}, {"device_id", DeviceId(preferences_)}, {"version", version}};
    const auto answer = co_await WebPost(Address("debug/bind-config/"), form, secondsForAnswer);
    if (answer.status != 200) {
        Log::Error("ConfigManager", "Failed to set config version: {} {}", answer.status, answer.error);
        co_return false;
    }
    co_return co_await Fetch() && version_ == version;
}

}  // namespace mapwright
