#pragma once
#include <span>
#include <vector>

#include "engine/data/Record.h"
#include "services/core/resources/RewardData.h"

namespace mapwright {

class RewardService;
struct RewardAccrueContext;

// Rewards that the player had earned but not claimed when an event ended: a field of the event's record, saved as a
// list. They are kept through any number of periods.
class ForgottenRewards {
public:
    const std::vector<RewardData>& Entries() const { return entries_; }
    void Append(std::span<const RewardData> rewards);
    // Removes the rewards from the record and grants them in one commit, so a second claim finds nothing.
    void Claim(RewardService& rewards, const RewardAccrueContext& context);

    void Fields(RecordFields& field);

private:
    std::vector<RewardData> entries_;
};

// Whether a reward in a document or a record is plausible: a known item, a positive amount, not thousands of chests.
bool IsBelievableReward(const RewardData& reward);

// Adds up the rewards of each kind, and returns the largest sums first.
std::vector<RewardData> SumUpRewards(std::span<const RewardData> rewards);

}  // namespace mapwright
