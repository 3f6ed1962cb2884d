#pragma once
#include "engine/nodes/Node.h"
#include "services/core/resources/RewardData.h"

namespace mapwright {

struct DailyReward;
class DailyRewardManager;
class DailyRewardsFeature;
class Haptics;
class RewardService;

// The calendar's page: its best gift at the top, and a cell for each day.
class DailyRewardPanel : public Component {
public:
    DailyRewardPanel(Node& owner, DailyRewardsFeature& feature, const RewardService& rewards, Haptics& haptics);
    void Fields(RecordFields&) {}

    void Show(Scope& scope);
    Flow<> ScrollOnTop();

private:
    void SetupDailyRewards();
    void ShowDay(Node& cell, const DailyReward& day);
    void WidenLastDay();
    void ShowTopReward();
    void UpdateView();
    void Claim(const std::vector<DailyReward>& days, const Node& flyOrigin);
    Node& CellAt(std::size_t index);

    DailyRewardManager& calendar_;
    const RewardService& rewards_;
    Haptics& haptics_;
};

}  // namespace mapwright
