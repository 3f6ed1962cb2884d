#include "features/events/leaderboard/UserProfileService.h"

#include "features/events/leaderboard/LeaderboardSettings.h"

namespace mapwright {
namespace {
constexpr std::string_view key = "UserProfile";
}

UserProfileService::UserProfileService(Preferences& preferences, const LeaderboardSettings& settings)
    : preferences_(preferences) {
    auto stored = preferences.Has(key) ? TryReadJson<UserProfileData>(preferences.GetText(key)) : std::nullopt;
    if (stored) {
        data_ = *std::move(stored);
    } else {
        data_ = {"Player", settings.DefaultPlayerAvatarIndex()};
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
