#include "services/persistence/UserProfileService.h"

#include "engine/data/Record.h"

namespace mapwright {
namespace {
constexpr std::string_view key = "UserProfile";
}

UserProfileService::UserProfileService(Preferences& preferences) : preferences_(preferences) {
    auto stored = preferences.Has(key) ? TryReadJson<UserProfileData>(preferences.GetText(key)) : std::nullopt;
    if (stored) {
        data_ = *std::move(stored);
    } else {
        data_.name = "Player";
        Save();
    }
}

void UserProfileService::SetProfileName(std::string name) {
    data_.name = std::move(name);
    Save();
}

void UserProfileService::SetProfileAvatarId(int id) {
    data_.avatarId = id;
    Save();
}

void UserProfileService::Save() { preferences_.SetText(key, WriteJson(data_)); }

}  // namespace mapwright
