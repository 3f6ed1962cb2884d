#pragma once
#include <optional>
#include <string>

#include "engine/data/Preferences.h"
#include "services/wrapper/PublisherSettings.h"

namespace mapwright {

// Remembers whether the player lets the game track how it is played.
class GDPRManager {
public:
    GDPRManager(Preferences& preferences, const PublisherSettings& settings)
        : preferences_(preferences), settings_(settings) {}

    // Whether the player may withdraw consent; empty while that isn't known. In this game, all players may.
    std::optional<bool> IsGdprApplicable() const { return true; }
    // If preferences were lost, consent counts as withdrawn.
    bool GetGdprStatus() const { return preferences_.GetInt(key, preferences_.HaveLostSome() ? 0 : 1) == 1; }
    void RevokeGdprConsent() { preferences_.SetInt(key, 0); }
    const std::string& GetPrivacyPolicyLink() const { return settings_.privacyPolicy; }

private:
    static constexpr auto key = "GdprConsent";
    Preferences& preferences_;
    const PublisherSettings& settings_;
};

}  // namespace mapwright
