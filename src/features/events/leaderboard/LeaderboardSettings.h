#pragma once
#include <string>
#include <vector>

#include "engine/data/Record.h"

namespace mapwright {

// The names and avatars of the leaderboards, `assets/Settings/Leaderboard.json`. An avatar's id is its place in the
// list.
class LeaderboardSettings {
public:
    const std::vector<std::string>& AllAvatars() const { return avatars_; }
    const std::string& GetAvatar(int index) const;  // the nearest one if the index is out of range

    int DefaultPlayerAvatarIndex() const { return defaultPlayerAvatarIndex_; }  // until the player picks another

    // No name or avatar repeats until all have been used. Any name fits any avatar.
    const std::string& GetRandomName();
    int GetRandomUniqueAvatarId();

    bool IsUsable() const { return !avatars_.empty() && !names_.empty(); }
    void Fields(RecordFields& field);

private:
    std::vector<std::string> avatars_, names_;
    int defaultPlayerAvatarIndex_ = 0;
    std::vector<int> unclaimedNames_, unclaimedAvatarIds_;  // as indices into the lists
};

}  // namespace mapwright
