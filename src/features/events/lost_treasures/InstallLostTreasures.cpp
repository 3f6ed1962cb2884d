#include "engine/flow/Commands.h"
#include "engine/widgets/Layouts.h"
#include "features/events/lost_treasures/LostTreasuresAnalytics.h"
#include "features/events/lost_treasures/ui/LostTreasuresDiscoveryPage.h"
#include "features/events/lost_treasures/ui/LostTreasuresEventWindows.h"
#include "features/events/lost_treasures/ui/LostTreasuresExcavationPanel.h"
#include "features/events/lost_treasures/ui/LostTreasuresRewardItem.h"
#include "features/events/lost_treasures/ui/LostTreasuresRewardPanels.h"
#include "features/events/lost_treasures/ui/LostTreasuresUiInvoker.h"
#include "features/events/lost_treasures/ui/LostTreasuresWindow.h"
#include "shell/ui/HudNames.h"

namespace mapwright {
namespace {

void AddTreasureCommands(LostTreasuresExcavationService& excavation, LostTreasuresInfo& info, Commands& commands,
                         Scope& scope) {
    scope.Add(commands.Add("open_stone", "STONE", [&](int stone) {
        if (!excavation.OpenNextReward(stone)) throw Commands::Error("that stone can't be opened");
    }));
    scope.Add(commands.Add("top_reward", "ITEM", [&](int item) {
        if (excavation.TrySetSelectedTopRewardIndex(item).IsRefused())
            throw Commands::Error("that reward can't be chosen");
    }));
    scope.Add(commands.Add("skip_stage", "", [&] {
        if (!excavation.IsRunning()) throw Commands::Error("the event doesn't run");
        excavation.SkipCurrentStage();
    }));
    scope.Add(commands.AddState("treasures", [&] {
        auto state = Json::Object(
            {{"pass", info.CurrentPassIndex()}, {"forgotten", info.record->forgottenRewardsData.rewards.size()}});
        if (!excavation.IsRunning()) return state;
        state.Set("stage", excavation.CurrentStageIndex());
        state.Set("openStones", excavation.CurrentRewardIndex());
        state.Set("topReward", excavation.SelectedTopRewardIndex());
        state.Set("multiplier", excavation.CurrentMultiplier());
        state.Set("price", excavation.CurrentOpenPrice());
        state.Set("resetPrice", excavation.CurrentResetPrice());
        return state;
    }));
}

}  // namespace

void InstallLostTreasures(Container& scene) {
    auto& layouts = scene.Get<Layouts>();
    layouts.Register<LostTreasuresRewardItem>();
    layouts.Register<ExcavationStone>();
    layouts.Register<LostTreasuresExcavationPanel>();
    layouts.Register<LostTreasuresRoundRewardPanel>();
    layouts.Register<LostTreasuresTopRewardPanel>();
    layouts.Register<LostTreasuresDiscoveryPage>();
    scene.Bind<LostTreasuresConfigProvider>();
    scene.Bind<LostTreasuresInfo>();
    scene.Bind<LostTreasuresAnalytics>().As<ILostTreasuresAnalytics>();
    scene.Bind<LostTreasuresExcavationService>().As<ILostTreasuresPart>();
    scene.Bind<LostTreasuresEvent>().As<IRuntimeEvent>();
    AddStep(scene, Phase::StartLogic, anywhere, AddTreasureCommands);

    BindWindow<LostTreasuresWindow>(scene, "LostTreasuresWindow", {.lazy = true, .hidesHud = true, .bars = {}});
    BindWindow<LostTreasuresWelcomeWindow>(scene, "LostTreasuresWelcomeWindow", {.lazy = true});
    BindWindow<LostTreasuresInfoWindow>(scene, "LostTreasuresInfoWindow", {.lazy = true, .bars = {}});
    BindWindow<LostTreasuresForgottenRewardsWindow>(scene, "LostTreasuresForgottenRewardsWindow", {.lazy = true});
    AddEventUi<LostTreasuresUiInvoker>(scene, HudRows::LOST_TREASURES, 40);
    AddStep(scene, Phase::StartCore, "ForceUiInvokers",
            [](LostTreasuresUiInvoker& invoker, ForceUiInvokers& greeting) { invoker.FollowGreeting(greeting); });
}

}  // namespace mapwright
