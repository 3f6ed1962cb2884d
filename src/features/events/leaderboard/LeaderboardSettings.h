#pragma once
#include <string>
#include <vector>

#include "engine/data/Record.h"

namespace mapwright {

// The faces of the leaderboards, `assets/Settings/Leaderboard.json`. An avatar goes by its place in the list; the first
// one is the player's until he picks another.
class LeaderboardSettings {
public:
    const std::vector<std::string>& AllAvatars() const { return avatars_; }
    const std::string& GetAvatar(int index) const;  // the nearest there is

    const std::string& GetRandomName() const;
    // None comes again before all have been out.
    int GetRandomUniqueAvatarId();

    bool IsUsable() const { return !avatars_.empty() && !names_.empty(); }
    void Fields(RecordFields& field);

private:
    std::vector<std::string> avatars_, names_;
    std::vector<int> unclaimedAvatarIds_;
};

}  // namespace mapwright
