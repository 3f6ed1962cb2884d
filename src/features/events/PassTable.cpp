#include "features/events/PassTable.h"

#include <stdexcept>

namespace mapwright {

bool PassClaims::Fits(PassCell cell) {
    return cell.stage >= 0 && cell.stage < mostStages && cell.column >= 0 && cell.column < mostColumns;
}

std::vector<PassCell> PassClaims::All() const {
    std::vector<PassCell> cells;
    for (int bit = 0; bit < mostStages * mostColumns; ++bit)
        if (bits_[bit]) cells.push_back({bit / mostColumns, bit % mostColumns});
    return cells;
}

void ClaimsField(RecordFields& field, std::string_view name, PassClaims& claims, int columns,
                 std::string (*rewardId)(PassCell)) {
    std::vector<std::string> ids;
    for (auto cell : claims.All()) ids.push_back(rewardId(cell));
    field(name, ids);
    if (!field.Reading() || ids.empty()) return;
    for (int stage = 0; stage < PassClaims::mostStages; ++stage)
        for (int column = 0; column < columns; ++column)
            if (std::erase(ids, rewardId({stage, column})) > 0) claims.Add({stage, column});
    if (!ids.empty()) field.Refuse("the id of a reward", ids.front());
}

bool PassStanding::CanClaim(PassCell cell) const {
    return PassClaims::Fits(cell) && cell.stage < completedStages && ownedColumns[cell.column] && !claims.Has(cell) &&
           table.HasReward(cell);
}

PassTable::PassTable(int columns, std::vector<RewardData> rewards) : columns_(columns), rewards_(std::move(rewards)) {
    if (columns < 1 || columns > PassClaims::mostColumns || rewards_.size() % columns != 0 ||
        StageCount() > PassClaims::mostStages)
        throw std::invalid_argument("These rewards make no table of a pass");
}

std::vector<RewardData> PassTable::RewardsOf(std::span<const PassCell> cells) const {
    std::vector<RewardData> rewards;
    for (auto cell : cells) rewards.push_back(RewardOf(cell));
    return rewards;
}

std::vector<PassCell> PassTable::Claimable(const PassStanding& standing) const {
    std::vector<PassCell> cells;
    for (int stage = 0; stage < StageCount(); ++stage)
        for (int column = 0; column < columns_; ++column)
            if (standing.CanClaim({stage, column})) cells.push_back({stage, column});
    return cells;
}

}  // namespace mapwright
