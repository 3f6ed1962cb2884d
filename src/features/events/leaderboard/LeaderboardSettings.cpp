#include "features/events/leaderboard/LeaderboardSettings.h"

#include <algorithm>
#include <numeric>

#include "engine/base/Random.h"

namespace mapwright {

const std::string& LeaderboardSettings::GetAvatar(int index) const {
    static const std::string none;
    if (avatars_.empty()) return none;
    return avatars_[std::clamp<int>(index, 0, std::ssize(avatars_) - 1)];
}

const std::string& LeaderboardSettings::GetRandomName() const { return Random::Pick(names_); }

int LeaderboardSettings::GetRandomUniqueAvatarId() {
    if (unclaimedAvatarIds_.empty()) {
        unclaimedAvatarIds_.resize(avatars_.size());
        std::iota(unclaimedAvatarIds_.begin(), unclaimedAvatarIds_.end(), 0);
    }
    std::swap(Random::Pick(unclaimedAvatarIds_), unclaimedAvatarIds_.back());
    const int id = unclaimedAvatarIds_.back();
    unclaimedAvatarIds_.pop_back();
    return id;
}

void LeaderboardSettings::Fields(RecordFields& field) {
    field("avatars", avatars_);
    field("defaultPlayerAvatarIndex", defaultPlayerAvatarIndex_);
    field("names", names_);
}

}  // namespace mapwright
