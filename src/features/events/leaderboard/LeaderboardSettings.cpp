#include "features/events/leaderboard/LeaderboardSettings.h"

#include <algorithm>
#include <numeric>

#include "engine/base/Random.h"

namespace mapwright {
namespace {

int PickUnclaimed(std::vector<int>& unclaimed, std::size_t count) {
    if (unclaimed.empty()) {
        unclaimed.resize(count);
        std::iota(unclaimed.begin(), unclaimed.end(), 0);
    }
    std::swap(Random::Pick(unclaimed), unclaimed.back());
    const int picked = unclaimed.back();
    unclaimed.pop_back();
    return picked;
}

}  // namespace

const std::string& LeaderboardSettings::GetAvatar(int index) const {
    static const std::string none;
    if (avatars_.empty()) return none;
    return avatars_[std::clamp<int>(index, 0, std::ssize(avatars_) - 1)];
}

const std::string& LeaderboardSettings::GetRandomName() {
    return names_[PickUnclaimed(unclaimedNames_, names_.size())];
}

int LeaderboardSettings::GetRandomUniqueAvatarId() { return PickUnclaimed(unclaimedAvatarIds_, avatars_.size()); }

void LeaderboardSettings::Fields(RecordFields& field) {
    field("avatars", avatars_);
    field("defaultPlayerAvatarIndex", defaultPlayerAvatarIndex_);
    field("names", names_);
}

}  // namespace mapwright
