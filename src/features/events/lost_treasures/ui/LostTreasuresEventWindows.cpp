#include "features/events/lost_treasures/ui/LostTreasuresEventWindows.h"

#include "features/events/lost_treasures/LostTreasuresAnalytics.h"
#include "features/events/lost_treasures/ui/LostTreasuresRewardItem.h"
#include "features/events/lost_treasures/ui/LostTreasuresWindow.h"
#include "features/rewards/RewardService.h"
#include "features/rewards/inventory/InventoryRepository.h"
#include "shell/ui/WindowKit.h"

namespace mapwright {
namespace {

Flow<> GoOnToWindow(Navigator& navigator) { co_await navigator.ShowWindowAndCloseCurrent<LostTreasuresWindow>(); }

}  // namespace

void LostTreasuresWelcomeWindow::OnShow() {
    FillList(node.Find("Reward"), info_.CurrentPass().topRewards, [this](Node& cell, const RewardData& reward) {
        cell.Get<LostTreasuresRewardItem>().Setup(reward, rewards_);
    });
}

void LostTreasuresWelcomeWindow::OnFocus() {
    EventWelcomeWindow::OnFocus();
    StartOnClick(focused, {&node.Find<Button>("Info")}, [this] { return ShowInfo(); });
    analytics_.TrackScreenOpen(Row().id);
}

void LostTreasuresWelcomeWindow::OnStartButtonClicked() {
    if (!std::exchange(info_.record->isStartButtonPressed, true)) analytics_.TrackEventStarted();
    scene_.Start(GoOnToWindow(navigator_));
}

Flow<> LostTreasuresWelcomeWindow::ShowInfo() { co_await navigator_.ShowWindow<LostTreasuresInfoWindow>(); }

void LostTreasuresInfoWindow::OnFocus() {
    EventRuleWindow::OnFocus();
    analytics_.TrackScreenOpen(Row().id);
}

void LostTreasuresForgottenRewardsWindow::OnFocus() {
    ForgottenRewardsWindow::OnFocus();
    analytics_.TrackScreenOpen(Row().id);
}

// Pickaxes are granted too, but not listed, since the event that used them is over.
std::vector<RewardData> LostTreasuresForgottenRewardsWindow::Rewards() const {
    auto rewards =
        Sorters::ChestRewardSorter::Sort(CombineItems(info_.record->forgottenRewardsData.AsRewards()), inventory_);
    std::erase_if(rewards, [](auto& reward) { return Constants::UserResource::LostTreasures::IsPickaxe(reward.Guid); });
    return rewards;
}

void LostTreasuresForgottenRewardsWindow::Claim(Vec2 flyFrom) {
    const auto rewards = std::exchange(info_.record->forgottenRewardsData, {}).AsRewards();
    service_.AccrueReward(rewards, {.placement = Row().id, .flyResourceStartPosition = flyFrom});
}

}  // namespace mapwright
