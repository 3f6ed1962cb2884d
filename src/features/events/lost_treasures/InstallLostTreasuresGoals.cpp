#include "engine/flow/Commands.h"
#include "engine/widgets/Layouts.h"
#include "features/events/lost_treasures/LostTreasuresGoalsService.h"
#include "features/events/lost_treasures/LostTreasuresOfferController.h"
#include "features/events/lost_treasures/LostTreasuresResetService.h"
#include "features/events/lost_treasures/ui/LostTreasuresGoalKinds.h"
#include "features/events/lost_treasures/ui/LostTreasuresGoalsPage.h"
#include "features/events/lost_treasures/ui/LostTreasuresOfferWindow.h"
#include "features/events/lost_treasures/ui/LostTreasuresShopPage.h"
#include "features/events/lost_treasures/ui/MilestoneButton.h"
#include "features/events/lost_treasures/ui/MilestonePanel.h"
#include "services/core/lifecycle/Lifecycle.h"
#include "shell/ui/WindowTable.h"

namespace mapwright {
namespace {

void AddGoalCommands(LostTreasuresGoalsService& goals, Commands& commands, Scope& scope) {
    scope.Add(commands.Add("treasure_goal", "ID PROGRESS", [&](int id, int progress) {
        auto* goal = goals.Chain() ? goals.Chain()->FindRunning(id) : nullptr;
        if (!goal) throw Commands::Error("the event has no such goal now");
        goal->Primary().Add(progress);
    }));
}

}  // namespace

// Installs the parts of the event that start afresh each day, and the chests for its pickaxes. The clock
// (`LostTreasuresResetService`) comes last: it may report a missed midnight as it begins, and its listeners have to be
// ready by then.
void InstallLostTreasuresGoals(Container& scene) {
    scene.Bind<LostTreasuresGoalsService>().As<ILostTreasuresPart>();
    scene.Bind<LostTreasuresMilestoneService>().As<ILostTreasuresPart>();
    scene.Bind<LostTreasuresOfferController>().As<ILostTreasuresPart>();
    scene.Bind<LostTreasuresResetService>().As<ILostTreasuresPart>();
    AddLostTreasuresGoalKinds(scene);
    AddStep(scene, Phase::StartLogic, anywhere, AddGoalCommands);

    auto& layouts = scene.Get<Layouts>();
    layouts.Register<LostTreasuresGoalsPage>();
    layouts.Register<LostTreasuresShopPage>();
    layouts.Register<MilestoneButton>();
    BindWindow<MilestonePanel>(scene, "MilestonePanel", {.lazy = true, .bars = {}});
    BindWindow<LostTreasuresOfferWindow>(scene, "LostTreasuresOfferWindow",
                                         {.lazy = true, .bars = {ResourceKind::Crystal}});
}

}  // namespace mapwright
