#include "features/events/battle_pass/ui/BattlePassEventWindows.h"

#include "features/events/battle_pass/BattlePassTexts.h"
#include "features/events/battle_pass/ui/BattlePassWindow.h"
#include "shell/ui/WindowKit.h"

namespace mapwright {
namespace {

Flow<> GoOnToPass(Navigator& navigator) { co_await navigator.ShowWindowAndCloseCurrent<BattlePassWindow>(); }

}  // namespace

void BattlePassWelcomeWindow::OnShow() {
    if (state_.Data().isFinished) return Close();  // the pass ended while this window waited for a lesson
    auto& settings = info_.Settings();
    node.Find<Text>("Title").SetKey(settings.nameKey);
    node.Find<Text>("Description").SetKey(settings.descriptionKey);
    node.Find<Image>("Picture").Set(settings.icon);
}

void BattlePassWelcomeWindow::OnStartButtonClicked() {
    state_.SetStartButtonClicked();
    scene_.Start(GoOnToPass(navigator_));
}

BattlePassRuleWindow::BattlePassRuleWindow(Node& view, const BattlePassInfo& info) : EventRuleWindow(view) {
    view.Find<Text>("Collect/Rule").SetKey(info.Settings().infoKey);
}

void BattlePassForgottenRewardsWindow::OnShow() {
    auto& ended = info_.repository.FindSettingsOrDefaultById(info_.record->forgottenRewardsData.battlePassId);
    node.Find<Image>("Picture").Set(ended.icon);
    node.Find<Text>("Body").SetKey(Constants::Localization::BattlePass::FORGOTTEN_REWARDS_BODY,
                                   {Localized(ended.nameKey)});
}

}  // namespace mapwright
