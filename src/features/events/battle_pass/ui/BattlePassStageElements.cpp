#include "features/events/battle_pass/ui/BattlePassStageElements.h"

#include "features/events/battle_pass/BattlePassTexts.h"
#include "features/events/ui/BattlePassWindowRewardElement.h"
#include "features/rewards/RewardService.h"
#include "shell/ui/WindowKit.h"

namespace mapwright {

void BattlePassStageElements::UpdateStageElementVisuals(Node& row, int stage,
                                                        const std::function<void(PassCell, Node&)>& click) const {
    constexpr std::array<std::string_view, battlePassColumns> cellNames{"Free", "Silver", "Gold1", "Gold2"};
    const auto standing = state_.Standing();
    const bool isCompleted = stage < standing.completedStages;
    UpdateTrack(row, std::to_string(stage + 1), isCompleted, stage + 1 < standing.completedStages);
    for (int column = 0; column < battlePassColumns; ++column) {
        const PassCell cell{stage, column};
        row.Find<BattlePassWindowRewardElement>(cellNames[column])
            .UpdateVisuals({.isRewardReadyToClaim = standing.CanClaim(cell),
                            .isRewardClaimed = standing.claims.Has(cell),
                            .rewardInfo = rewards_.GetInfo(info_.config.Table().RewardOf(cell)),
                            .buttonClick = [click, cell](Node& view) { click(cell, view); }});
    }
    row.Find("Blackout").SetActive(!isCompleted);
}

void BattlePassStageElements::UpdateCycledRewardVisuals(Node& row) const {
    namespace Keys = Constants::Localization::BattlePass;
    const auto cycled = state_.CycledStage();
    const auto needed = std::to_string(cycled.stageNeededProgress);
    UpdateTrack(row, fmt::format("{}+", cycled.Upcoming().StageNumber()), false, false);
    row.Find<Text>("NextSupply").SetKey(Keys::CYCLED_NEXT_SUPPLY, {std::to_string(cycled.stageProgress), needed});
    row.Find<Text>("Explanation").SetKey(Keys::CYCLED_DESCRIPTION, {needed});
    FillList(row.Find("Bubble/Info"), info_.config.RewardConfig().cycledReward.rewards,
             [this](Node& item, const RewardData& reward) {
                 item.Find<Image>("Icon").Set(rewards_.GetInfo(reward).icon);
                 item.Find<Text>("Amount").Set(ToKFormat(reward.Amount));
             });
    row.Find("Bubble").SetActive(false);
    row.Find("Glow").SetActive(cycled.readyToClaimCount > 0);
    row.Find<Badge>("Badge").SetCount(cycled.readyToClaimCount);
}

void BattlePassStageElements::UpdateTrack(Node& row, std::string_view stageNumber, bool isCompleted,
                                          bool isNextCompleted) const {
    auto& track = row.Find("Track");
    auto& settings = info_.Settings();
    track.Find("Reached").SetActive(isCompleted);
    track.Find("Link").SetActive(isNextCompleted);
    track.Find<Image>("Icon").Set(isCompleted ? settings.completedTaskIcon : settings.taskIcon);
    track.Find<Text>("Number").Set(stageNumber);
}

}  // namespace mapwright
