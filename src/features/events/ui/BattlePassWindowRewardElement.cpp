#include "features/events/ui/BattlePassWindowRewardElement.h"

#include "features/events/ForgottenRewards.h"
#include "features/rewards/RewardService.h"
#include "shell/ui/RewardItemIcon.h"
#include "shell/ui/WindowKit.h"

namespace mapwright {

void BattlePassWindowRewardElement::OnActivated() {
    node.ActiveScope().Add(node.Get<Button>().Clicked.Connect([this] {
        if (auto action = clickAction_) action(node);  // a copy, as it may redraw the cell
    }));
}

void BattlePassWindowRewardElement::UpdateVisuals(Data data) {
    const bool isClaimed = data.isRewardClaimed;
    node.SetActive(data.rewardInfo.amount > 0);  // empty if this version doesn't have the reward
    node.Find("Glow").SetActive(data.isRewardReadyToClaim && !isClaimed);
    SetLockVisible(!data.isRewardReadyToClaim && !isClaimed);
    SetCheckmarkVisible(isClaimed);

    node.Get<RewardItemIcon>().SetVisuals(data.rewardInfo);
    node.Find("Reward").ForEach<Image>([=](Image& image) { image.style.grey = isClaimed; });
    auto& amount = node.Find<Text>("Amount");
    amount.Set(ToKFormat(data.rewardInfo.amount));
    amount.node.SetActive(!isClaimed);

    clickAction_ = std::move(data.buttonClick);
    isNew_ = false;
}

void BattlePassWindowRewardElement::SetLockVisible(bool isVisible) {
    if (std::exchange(isLocked_, isVisible) == isVisible) return;
    auto& lock = node.Find("Lock");
    unlocking_.Stop();
    lock.SetActive(true);
    lock.place.scale = {1, 1};
    lock.alpha = 1;
    if (isVisible) return;
    unlocking_ =
        Sequence().Then(Animate(lock, lock.place.scale, {2, 2}, 1)).With(Animate(lock, lock.alpha, 0, 1)).Call([&lock] {
            lock.SetActive(false);
        });
}

void BattlePassWindowRewardElement::SetCheckmarkVisible(bool isVisible) {
    auto& checkmark = node.Find("Checkmark");
    checking_.Stop();
    if (isVisible && !isNew_)
        checking_ = Animate(checkmark, checkmark.place.scale, {1, 1}, 0.3f);
    else
        checkmark.place.scale = isVisible ? Vec2{1, 1} : Vec2{};
}

void ShowRewards(Node& original, std::span<const RewardData> rewards, const RewardService& service) {
    FillList(original, rewards, [&](Node& cell, const RewardData& reward) {
        cell.Get<BattlePassWindowRewardElement>().UpdateVisuals(
            {.isRewardReadyToClaim = true, .rewardInfo = service.GetInfo(reward)});
        cell.Find("Glow").SetActive(false);
    });
}

void ShowRewardSums(Node& original, std::span<const RewardData> rewards, const RewardService& service) {
    ShowRewards(original, SumUpRewards(rewards), service);
}

}  // namespace mapwright
