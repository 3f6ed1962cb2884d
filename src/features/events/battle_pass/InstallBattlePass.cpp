#include "engine/data/AuthoredFile.h"
#include "engine/flow/Commands.h"
#include "features/events/battle_pass/ui/BattlePassBoostOfferController.h"
#include "features/events/battle_pass/ui/BattlePassBuyWindows.h"
#include "features/events/battle_pass/ui/BattlePassEventWindows.h"
#include "features/events/battle_pass/ui/BattlePassUiInvoker.h"
#include "features/events/battle_pass/ui/BattlePassWindow.h"
#include "shell/ui/HudNames.h"

namespace mapwright {
namespace {

void AddPassCommands(ActiveBattlePassState& state, BattlePassInfo& info, CoinBattlePass& coins, Commands& commands,
                     Scope& scope) {
    scope.Add(commands.Add("pass_progress", "AMOUNT", [&](int amount) { state.AddProgress(amount); }));
    scope.Add(commands.Add("pass_claim", "STAGE COLUMN", [&](int stage, int column) {
        if (state.TryClaim({stage, column}, {}).IsRefused()) throw Commands::Error("that reward can't be claimed");
    }));
    scope.Add(commands.Add("pass_claim_chests", "", [&] {
        if (state.TryClaimChests({}).IsRefused()) throw Commands::Error("no chest of the pass is ready");
    }));
    scope.Add(commands.AddState("pass", [&] {
        return Json::Object({{"number", info.record->analyticsData.battlePassNumber},
                             {"progress", state.Data().progress},
                             {"claimable", state.IsRunning() ? state.ClaimableCount() : 0},
                             {"takenChests", state.Data().takenCycledRewardCount},
                             {"silver", state.IsBought(Lane::Silver)},
                             {"gold", state.IsBought(Lane::Gold)},
                             {"boost", coins.IsBoostEnabled()},
                             {"forgotten", info.Forgotten().size()}});
    }));
}

}  // namespace

void InstallBattlePass(Container& scene) {
    scene.Keep(ReadAuthoredFile<BattlePassSettingsRepository>(scene.Get<Files>(), "Assets/Settings/BattlePass.json",
                                                              "InstallBattlePass"));
    scene.Bind<BattlePassConfigProvider>();
    scene.Bind<BattlePassInfo>();
    scene.Bind<BattlePassAnalytics>();
    scene.Bind<ActiveBattlePassState>();
    scene.Bind<CoinBattlePass>();
    scene.Bind<BattlePassEvent>().As<IRuntimeEvent>();
    AddStep(scene, Phase::StartLogic, anywhere, AddPassCommands);

    BindWindow<BattlePassWindow>(scene, "BattlePassWindow", {.lazy = true, .hidesHud = true, .bars = {}});
    BindWindow<BattlePassWelcomeWindow>(scene, "BattlePassWelcomeWindow", {.lazy = true});
    BindWindow<BattlePassRuleWindow>(scene, "BattlePassRuleWindow", {.lazy = true, .bars = {}});
    BindWindow<BattlePassForgottenRewardsWindow>(scene, "BattlePassForgottenRewardsWindow", {.lazy = true});
    BindWindow<BattlePassLineBuyWindow>(scene, "BattlePassLineBuyWindow", {.lazy = true});
    BindWindow<BattlePassBoostBuyWindow>(scene, "BattlePassBoostBuyWindow", {.lazy = true});
    AddEventUi<BattlePassUiInvoker>(scene, HudRows::BATTLE_PASS, 20);
    scene.Bind<BattlePassBoostOfferController>();
    AddStep(scene, Phase::StartLogic, anywhere, Make<BattlePassBoostOfferController>);
}

}  // namespace mapwright
