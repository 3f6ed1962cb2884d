#pragma once
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/data/Json.h"
#include "engine/device/Web.h"
#include "engine/flow/Flow.h"
#include "services/wrapper/GDPRManager.h"
#include "services/wrapper/KwoWrapperGameConfig.h"

namespace mapwright {

class Files;
class Preferences;

// The values that tune the game. Each of these sources overrides the ones before it: the built-in values, those that
// the game ships with, the publisher's service, and the file KwoWrapperGameConfig.json beside the player's saves, for
// example {"game_settings": {"boosterMaxCount": 7}}. Until the service answers, its last answer is used.
class ConfigManager {
public:
    ConfigManager(const Files& files, Preferences& preferences, const PublisherSettings& settings);

    KwoWrapperGameConfig& GetConfig() { return config_; }
    // The game's version and the number of its configuration: "1.12.0.4".
    const std::string& GetConfigVersion() const { return version_; }
    bool IsDebugUser() const;
    // If the numbers that the game ships with couldn't be read, tries again, and throws if that fails too.
    void RequireShipped();

    // GetConfigVersions returns the versions of the configuration that this device may ask for, and SetConfigVersion
    // asks for one of them. It returns false if the service doesn't provide that version.
    Flow<std::vector<std::string>> GetConfigVersions();
    Flow<bool> SetConfigVersion(std::string version);

    // The request that is made at startup. Code that reads values only once has to wait for it.
    RunningFlow FirstFetch() const { return firstFetch_; }
    // Asks the publisher's service for its newest document. Returns false at once if the service has no address.
    Flow<bool> Fetch();
    // Raised with the whole fetched document, including its texts.
    Event<const Json&> Fetched;

private:
    Flow<> FetchAtStart();
    std::string Address(std::string_view place, WebFields query = {}) const;
    Json ReadKept() const;
    void TakeOver(const Json& fetched);

    const Files& files_;
    Preferences& preferences_;
    const PublisherSettings& settings_;
    const GDPRManager consent_;
    Json own_;
    std::optional<KwoWrapperGameConfig> shipped_;
    KwoWrapperGameConfig config_;
    std::string version_;
    Scope scope_;
    RunningFlow firstFetch_;
};

}  // namespace mapwright
