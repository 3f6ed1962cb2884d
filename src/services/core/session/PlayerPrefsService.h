#pragma once
#include "engine/data/Preferences.h"

namespace mapwright {

// The switches in the player's settings. They stay on the device and outlive the game's saves.
class PlayerPrefsService {
public:
    class Switch {
    public:
        Switch(Preferences& preferences, std::string_view key, bool fallback)
            : preferences_(preferences), key_(key), fallback_(fallback) {}
        operator bool() const { return preferences_.GetInt(key_, fallback_) != 0; }
        Switch& operator=(bool isOn) {
            preferences_.SetInt(key_, isOn);
            return *this;
        }

    private:
        Preferences& preferences_;
        std::string_view key_;
        bool fallback_;
    };

    explicit PlayerPrefsService(Preferences& preferences)
        : IsHapticEnabled(preferences, "HapticKey", true),
          IsSoundsEnabled(preferences, "SoundsKey", true),
          IsMusicEnabled(preferences, "MusicKey", true),
          IsSoundsSetByUser(preferences, "IsSFXSetByUser", false),
          IsMusicSetByUser(preferences, "IsMusicSetByUser", false),
          IsLongTapBreakConnectionEnabled(preferences, "IsLongTapBreakConnectionKey", false) {}

    Switch IsHapticEnabled, IsSoundsEnabled, IsMusicEnabled;
    Switch IsSoundsSetByUser, IsMusicSetByUser;  // whether the player has ever switched sounds or music
    Switch IsLongTapBreakConnectionEnabled;      // lines are removed by a long tap, not by a tap
};

}  // namespace mapwright
