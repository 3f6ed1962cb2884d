#pragma once
#include <cstdint>
#include <string>

#include "engine/data/Preferences.h"

namespace mapwright {

class LeaderboardSettings;

// The player's name and picture. They belong to the device, not to the save: a restored save leaves them alone.
class UserProfileService {
public:
    UserProfileService(Preferences& preferences, const LeaderboardSettings& settings);

    const std::string& Name() const { return data_.name; }
    int AvatarId() const { return data_.avatarId; }
    void SetProfileName(std::string name);
    void SetProfileAvatarId(int id);

private:
    struct UserProfileData {
        std::string name;
        std::int32_t avatarId = 0;
        void Fields(auto& field) {
            field("name", name);
            field("avatarId", avatarId);
        }
    };
    void Save();

    Preferences& preferences_;
    UserProfileData data_;
};

}  // namespace mapwright
