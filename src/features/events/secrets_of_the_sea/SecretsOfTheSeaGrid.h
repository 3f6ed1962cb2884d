#pragma once
#include <bit>
#include <cstdint>

namespace mapwright {

// The player's progress in the grid of missions, one bit for each. Missions are numbered from 1, row by row. Chests are
// numbered from 0, rows before columns. The final chest is for all missions.
struct SecretsOfTheSeaGrid {
    using Missions = std::uint32_t;
    static constexpr int ROWS = 5, COLUMNS = 3, MISSION_COUNT = ROWS * COLUMNS, CHEST_COUNT = ROWS + COLUMNS;
    static constexpr Missions all = (1u << MISSION_COUNT) - 1;

    Missions claimed = 0, ready = 0;
    std::uint32_t takenChests = 0;
    bool isFinalChestClaimed = false;

    static constexpr Missions BitOf(int missionId) { return 1u << (missionId - 1); }
    static constexpr Missions NeededFor(int chest) {
        constexpr Missions firstRow = 0b111, firstColumn = 0b001'001'001'001'001;
        return chest < ROWS ? firstRow << chest * COLUMNS : firstColumn << (chest - ROWS);
    }

    bool IsMissionClaimed(int missionId) const { return (claimed & BitOf(missionId)) != 0; }
    bool IsMissionReady(int missionId) const { return (ready & BitOf(missionId)) != 0; }
    bool AreAllMissionsClaimed() const { return claimed == all; }
    bool IsChestClaimed(int chest) const { return (takenChests >> chest & 1) != 0; }
    bool CanClaimChest(int chest) const { return !IsChestClaimed(chest) && Covers(NeededFor(chest)); }
    bool CanClaimFinalChest() const { return !isFinalChestClaimed && AreAllMissionsClaimed(); }

    int FirstChestToClaim() const {  // -1 if there is none
        for (int chest = 0; chest < CHEST_COUNT; ++chest)
            if (CanClaimChest(chest)) return chest;
        return -1;
    }
    int ClaimableCount() const {
        int count = std::popcount(ready) + (CanClaimFinalChest() ? 1 : 0);
        for (int chest = 0; chest < CHEST_COUNT; ++chest) count += CanClaimChest(chest) ? 1 : 0;
        return count;
    }
    int ClaimedChestCount() const { return std::popcount(takenChests) + (isFinalChestClaimed ? 1 : 0); }

    bool operator==(const SecretsOfTheSeaGrid&) const = default;

private:
    bool Covers(Missions needed) const { return (claimed & needed) == needed; }
};

}  // namespace mapwright
