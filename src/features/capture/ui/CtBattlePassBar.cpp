#include "features/capture/ui/CtBattlePassBar.h"

#include "features/capture/event/GlobalEventTimer.h"
#include "features/capture/pass/CtBattlePassEvent.h"
#include "features/capture/ui/CtInfoWindow.h"
#include "features/capture/ui/CtRunWindows.h"
#include "features/rewards/RewardService.h"
#include "services/core/texts/LocalizationKeys.h"
#include "shell/overlays/OverlaysTexts.h"
#include "shell/ui/RewardItemIcon.h"
#include "shell/ui/UiExtensions.h"
#include "shell/ui/WindowKit.h"

namespace mapwright {

void CtBattlePassBar::OnActivated() {
    auto& active = node.ActiveScope();
    node.Find<Countdown>("Timer").SetEndTime(timer_.EndTime);
    StartOnClick(active, {&node.Find<Button>("Rules")}, [this] { return navigator_.Show<CtRuleWindow>(); });
    StartOnClick(active, {&node.Get<Button>()},
                 [this] { return navigator_.Show<CtInsideInfoWindow>(CtInfoPage::BattlePass); });
    for (auto* event :
         {&battlePass_.StageUnlock, &battlePass_.ProgressChange, &battlePass_.RewardClaim, &battlePass_.PremiumBought})
        active.Add(event->Connect([this] { UpdateRewardVisuals(); }));
    UpdateRewardVisuals();
}

void CtBattlePassBar::UpdateRewardVisuals() {
    if (const auto stage = battlePass_.TryGetFirstUncollectedIndex())
        ShowAsClaimable(*stage);
    else if (battlePass_.HasNextStage())
        ShowProgress();
    else
        ShowAsFinished();
}

void CtBattlePassBar::ShowAsFinished() {
    scaleTween_.Complete();
    node.Find<RoundedProgressBar>("Bar").SetProgress(1, 1, ProgressText::Keep);
    node.Find<Text>("Bar/Count").SetKey(Constants::Localization::UpgradeHouse::LEVEL_MAX);
    node.Find("Reward").SetActive(false);
    node.Find("Amount").SetActive(false);
    node.Find("Checkmark").SetActive(true);
    node.Find<Badge>("Badge").SetActive(false);
}

void CtBattlePassBar::ShowAsClaimable(int stage) {
    auto& bar = node.Find<RoundedProgressBar>("Bar");
    if (!scaleTween_.IsPlaying()) scaleTween_ = CreateBounceAnimation(bar.node, 1.1f);
    bar.SetProgress(1, 1, ProgressText::Keep);
    node.Find<Text>("Bar/Count").SetKey(Constants::Localization::Global::CLAIM_KEY);
    ShowReward(battlePass_.GetStageReward(stage));
    node.Find<Badge>("Badge").SetActive(true);
}

void CtBattlePassBar::ShowProgress() {
    scaleTween_.Complete();
    const int reached = battlePass_.ReachedStageNumber() - 1;
    node.Find<RoundedProgressBar>("Bar").SetProgress(battlePass_.GetStageProgress(reached),
                                                     battlePass_.GetTargetStageProgress(reached));
    ShowReward(battlePass_.GetStageReward(reached + 1));
    node.Find<Badge>("Badge").SetActive(false);
}

void CtBattlePassBar::ShowReward(const RewardData& reward) {
    const auto info = rewards_.GetInfo(reward);
    node.Get<RewardItemIcon>().SetVisuals(info);
    node.Find("Reward").SetActive(true);
    auto& amount = node.Find<Text>("Amount");
    amount.node.SetActive(true);
    amount.Set(fmt::format("x{}", ToKFormat(info.amount)));
    node.Find("Checkmark").SetActive(false);
}

}  // namespace mapwright
