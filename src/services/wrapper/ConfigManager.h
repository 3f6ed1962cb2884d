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

// The values the game is tuned with, from the weakest source to the strongest: those built in, those that it is shipped
// with, what the publisher's service answers, and the file KwoWrapperGameConfig.json beside the player's saves:
// {"game_settings": {"boosterMaxCount": 7}}. Until the service answers, its last answer counts.
class ConfigManager {
public:
    ConfigManager(const Files& files, Preferences& preferences, const PublisherSettings& settings);

    KwoWrapperGameConfig& GetConfig() { return config_; }
    // The game's version and the number of its configuration: "1.12.0.4".
    const std::string& GetConfigVersion() const { return version_; }
    bool IsDebugUser() const;
    // Throws if the numbers that the game ships with can't be read, after trying again.
    void RequireShipped();

    // The versions of the configuration that this device may ask for, and a request for one of them. It gives false if
    // the service doesn't provide that one.
    Flow<std::vector<std::string>> GetConfigVersions();
    Flow<bool> SetConfigVersion(std::string version);

    // The request that is made at startup. Code that reads values only once has to wait for it.
    RunningFlow FirstFetch() const { return firstFetch_; }
    // Asks the publisher's service for its newest document. Without an address, gives false at once.
    Flow<bool> Fetch();
    // Raised with the whole document, including its texts.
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
