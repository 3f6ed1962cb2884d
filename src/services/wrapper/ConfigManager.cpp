#include "services/wrapper/ConfigManager.h"

#include <stdexcept>

#include "engine/base/Log.h"
#include "engine/data/Files.h"
#include "engine/data/PlaceOfName.h"
#include "engine/data/Preferences.h"
#include "engine/data/Record.h"
#include "engine/data/Slips.h"
#include "engine/device/Web.h"
#include "services/wrapper/DeviceData.h"
#include "services/wrapper/PublisherSettings.h"

namespace mapwright {
namespace {

constexpr float secondsForAnswer = 5;
constexpr std::string_view ownFile = "KwoWrapperGameConfig.json", keptFile = "FetchedGameConfig.json";

struct Versions {
    struct Entry {
        std::string version;
        void Fields(auto& field) { field("Version", version); }
    };
    std::vector<Entry> versions;
    void Fields(auto& field) { field("Versions", versions); }
};

// The last fetched document, for starts without a network. Other versions of the game ignore it, since the service may
// have a different document for them.
struct KeptDocument {
    std::string applicationVersion;
    Json document;
    void Fields(auto& field) {
        field("applicationVersion", applicationVersion);
        field("document", document);
    }
};

// Writes each value in the line from which it was read, so that the line numbers in the log are right.
void AppendInItsLine(std::string& out, int& line, const Json& value) {
    for (; line < value.Line(); ++line) out += '\n';
    const bool isObject = value.IsObject();
    if (!isObject && !value.IsArray()) return void(out += value.Write());
    out += isObject ? '{' : '[';
    const auto start = out.size();
    auto separate = [&] {
        if (out.size() > start) out += ',';
    };
    for (auto& [name, member] : value.GetMembers()) {
        separate();
        json_text::Append(out, name);
        out += ':';
        AppendInItsLine(out, line, member);
    }
    for (auto& item : value.GetItems()) {
        separate();
        AppendInItsLine(out, line, item);
    }
    out += isObject ? '}' : ']';
}

Json AsText(const Json& document) {
    std::string text;
    int line = 1;
    AppendInItsLine(text, line, document);
    return text;
}

// Applies the document's settings. A field that doesn't fit or is unknown is skipped and logged. Fields that hold
// documents are texts, but a file written by hand may also contain the documents themselves.
void Change(KwoWrapperGameConfig& config, const Json& document, std::string_view source) {
    auto& settings = document["game_settings"];
    if (!settings.IsObject() && !settings.IsNull())
        Log::Warning("ConfigManager", "{} changes nothing, since its \"game_settings\" are no object", source);
    for (auto& [name, value] : settings.GetMembers()) {
        if (settings.Find(name) != &value)
            Log::Warning("ConfigManager", "{}: {}", source, WithLine(ComplaintOfUnread(settings, name), value.Line()));
        const bool isDocument = value.IsObject() || value.IsArray();
        const Json setting = isDocument ? AsText(value) : value;
        std::string error;
        LearnNames(fmt::format("Assets/Config/{}.json", name), setting.AsText().value_or(""));
        if (!RecordFields::ReadStrictly(Json::Object({{name, setting}}), config, error))
            Log::Warning("ConfigManager", "{} has a field that changes nothing: {}", source,
                         isDocument ? WithLine(error, value.Line()) : error);
    }
}

// Warns of misspelt parts. "Versions" is fine, since a simple service may give the same answer to every request.
void WarnOfUnknownParts(const Json& answer) {
    const Json* const parts[] = {answer.Find("runtime"), answer.Find("game_settings"), answer.Find("game_messages"),
                                 answer.Find("Versions")};
    for (auto& [name, value] : answer.GetMembers())
        if (std::ranges::count(parts, &value) == 0)
            Log::Warning("ConfigManager", "The fetched configuration: {}",
                         WithLine(ComplaintOfUnread(answer, name), value.Line()));
}

}  // namespace

ConfigManager::ConfigManager(const Files& files, Preferences& preferences, const PublisherSettings& settings)
    : files_(files),
      preferences_(preferences),
      settings_(settings),
      consent_(preferences, settings),
      shipped_(KwoWrapperGameConfig::TryLoad(files)) {
    if (auto text = files.ReadData(ownFile)) {
        std::string error;
        if (auto document = Json::Parse(*text, &error))
            own_ = *std::move(document);
        else
            Log::Warning("ConfigManager", "{} can't be read: {}", ownFile, error);
        if (error.empty() && own_["game_settings"].IsNull())
            Log::Warning("ConfigManager", "{} changes nothing, since its fields don't stand within \"game_settings\"",
                         ownFile);
    }
    TakeOver(ReadKept());
    firstFetch_ = scope_.Start(FetchAtStart());
}

Json ConfigManager::ReadKept() const {
    if (settings_.configurationService.empty()) return {};
    auto kept = ReadJson<KeptDocument>(files_.ReadData(keptFile).value_or(""));
    return kept.applicationVersion == settings_.applicationVersion ? std::move(kept.document) : Json();
}

void ConfigManager::TakeOver(const Json& fetched) {
    config_ = shipped_ ? *shipped_ : KwoWrapperGameConfig::BuiltIn(files_);
    Change(config_, fetched, "The fetched configuration");
    Change(config_, own_, ownFile);
    version_ = settings_.applicationVersion + "." + fetched["runtime"]["segment"].AsText().value_or("0");
}

// If the shipped numbers can't be read, no map may start: different numbers would cost the player what they have.
void ConfigManager::RequireShipped() {
    if (shipped_) return;
    shipped_ = KwoWrapperGameConfig::TryLoad(files_);
    if (!shipped_) throw std::runtime_error("The numbers of the game's configuration can't be read");
    TakeOver(ReadKept());
}

bool ConfigManager::IsDebugUser() const { return preferences_.GetInt("IsDebugUser") == 1; }

Flow<> ConfigManager::FetchAtStart() { co_await Fetch(); }

std::string ConfigManager::Address(std::string_view place, WebFields query) const {
    query.insert(query.begin(), {"version", settings_.applicationVersion});
    return settings_.configurationService + std::string(place) + settings_.appKey + "?" + EncodeWebFields(query);
}

Flow<bool> ConfigManager::Fetch() {
    if (settings_.configurationService.empty()) co_return false;
    WebFields device;  // sent only with the player's consent
    if (consent_.GetGdprStatus())
        device = {{"device_id", DeviceId(preferences_)}, {"idfa", IdfaDataProvider::GetIdfa()}};
    const auto read = std::make_shared<std::optional<Json>>();
    const auto mistake = std::make_shared<std::string>();
    const auto answer = co_await WebGet(Address("config/", device), secondsForAnswer,
                                        [=](auto& received) { *read = Json::Parse(received.text, mistake.get()); });
    const auto& document = *read;
    if (answer.status != 200 || !document || !document->IsObject()) {
        const auto status = answer.status == 0 ? answer.error : fmt::format("{} {}", answer.status, *mistake);
        Log::Warning("ConfigManager", "{} gave no object with a configuration: {}", settings_.configurationService,
                     status);
        co_return false;
    }
    WarnOfUnknownParts(*document);
    TakeOver(*document);
    Fetched.Raise(*document);
    const auto kept =
        Json::Object({{"runtime", (*document)["runtime"]}, {"game_settings", (*document)["game_settings"]}});
    files_.WriteData(keptFile, WriteJson(KeptDocument{settings_.applicationVersion, kept}));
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
    if (!consent_.GetGdprStatus()) {
        Log::Error("ConfigManager",
                   "A version can be chosen only with the player's consent, since the service has to know the device");
        co_return false;
    }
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
