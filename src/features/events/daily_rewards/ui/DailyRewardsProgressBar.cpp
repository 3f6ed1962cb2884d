#include "features/events/daily_rewards/ui/DailyRewardsProgressBar.h"

#include "engine/device/Haptics.h"
#include "features/events/daily_rewards/QuestsManager.h"
#include "features/events/ui/Milestones.h"
#include "shell/ui/StateView.h"
#include "shell/ui/WindowKit.h"
#include "world/economy/ResourceStorage.h"

namespace mapwright {
namespace {

constexpr auto MILESTONE_CLICK = HapticPreset::LightImpact, MILESTONE_CLAIM = HapticPreset::Success;
constexpr int scalePulses = 3;

}  // namespace

void DailyRewardsProgressBar::Follow(QuestsManager& quests, Scope& scope) {
    const auto last = static_cast<float>(quests.Config().LastMilestone());
    FillList(node.Find("Milestone"), quests.Config().milestones, [&](Node& chest, const auto& milestone, int index) {
        chest.place.anchorMin.x = chest.place.anchorMax.x = static_cast<float>(milestone.first) / last;
        chest.Find<Text>("Target").Set(std::to_string(milestone.first));
        scope.Add(chest.Get<Button>().Clicked.Connect(
            [this, &quests, index] { OnMilestoneItemClicked(quests, static_cast<std::size_t>(index)); }));
    });
    scope.Add(quests.Points().AddedOrRemoved.Connect([this, &quests] { ShowPoints(quests); }));
    ShowPoints(quests);
}

void DailyRewardsProgressBar::ShowPoints(const QuestsManager& quests) {
    node.Find<Text>("Counter/Amount").Set(ToKFormat(quests.Points().Count()));
    node.Find<RoundedProgressBar>("Bar").SetProgress(quests.Points().Count(), quests.Config().LastMilestone(),
                                                     ProgressText::Keep, Fill::AtOnce);
    for (std::size_t index = 0; auto& [points, rewards] : quests.Config().milestones) {
        auto& chest = ChestAt(index++);
        const bool isReached = quests.IsMilestoneReached(points), isClaimed = quests.IsMilestoneClaimed(points);
        chest.Get<StateView>().SetCurrent(!isReached ? "Closed" : isClaimed ? "Claimed" : "Current");
        auto& animation = chest.Get<MilestoneChestAnimation>();
        isReached && !isClaimed ? animation.ShowAnimation(scalePulses) : animation.Stop();
    }
}

void DailyRewardsProgressBar::OnMilestoneItemClicked(QuestsManager& quests, std::size_t index) {
    auto& [points, rewards] = quests.Config().milestones.at(index);
    auto& chest = ChestAt(index);
    if (quests.IsMilestoneClaimed(points)) return;
    if (quests.TryCollectMilestone(points, chest.StagePoint()).IsDone()) {
        haptics_.Play(MILESTONE_CLAIM);
        ShowPoints(quests);
        return;
    }
    haptics_.Play(MILESTONE_CLICK);
    const bool isMirrored = points == quests.Config().LastMilestone() && rewards.size() > 1;
    node.Find<MilestoneRewardsPanel>("Rewards").Show(rewards, chest, isMirrored);
}

Node& DailyRewardsProgressBar::ChestAt(std::size_t index) {
    return RowList::Of(node.Find("Milestone")).At(static_cast<int>(index));
}

}  // namespace mapwright
