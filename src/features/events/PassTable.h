#pragma once
#include <bitset>
#include <span>
#include <vector>

#include "engine/data/Record.h"
#include "services/core/resources/RewardData.h"

namespace mapwright {

// A reward's place in a pass.
struct PassCell {
    int stage = 0, column = 0;

    bool operator==(const PassCell&) const = default;
};

// The rewards of a pass that the player has claimed, one bit for each.
class PassClaims {
public:
    static constexpr int mostStages = 256, mostColumns = 4;

    static bool Fits(PassCell cell);
    bool Has(PassCell cell) const { return Fits(cell) && bits_[BitOf(cell)]; }
    void Add(PassCell cell) { bits_.set(BitOf(cell)); }
    std::vector<PassCell> All() const;

private:
    static std::size_t BitOf(PassCell cell) { return cell.stage * mostColumns + cell.column; }

    std::bitset<mostStages * mostColumns> bits_;
};

// Saves the claims as a list of reward ids. Each pass forms its ids in its own way.
void ClaimsField(RecordFields& field, std::string_view name, PassClaims& claims, int columns,
                 std::string (*rewardId)(PassCell));

class PassTable;

// How far a player has come in a pass.
struct PassStanding {
    int completedStages = 0;
    std::bitset<PassClaims::mostColumns> ownedColumns;
    const PassTable& table;
    const PassClaims& claims;

    bool CanClaim(PassCell cell) const;
};

// The rewards of a pass: a row for each stage, all with the same columns. The table never changes. Each pass decides
// what completes a stage, which columns a lane opens and what a cell is called in the record. A cell is empty if this
// version can't grant its reward; it keeps its place, so that no claim ever stands for another reward.
class PassTable {
public:
    PassTable() = default;
    // Takes the rewards row by row. Throws if the last row isn't complete, or if there are more than `PassClaims` can
    // hold.
    PassTable(int columns, std::vector<RewardData> rewards);

    int StageCount() const { return static_cast<int>(rewards_.size()) / columns_; }
    bool HasReward(PassCell cell) const { return RewardOf(cell).Amount > 0; }
    const RewardData& RewardOf(PassCell cell) const { return rewards_.at(cell.stage * columns_ + cell.column); }
    std::vector<RewardData> RewardsOf(std::span<const PassCell> cells) const;
    std::vector<PassCell> Claimable(const PassStanding& standing) const;  // row by row

private:
    int columns_ = 1;
    std::vector<RewardData> rewards_;
};

}  // namespace mapwright
