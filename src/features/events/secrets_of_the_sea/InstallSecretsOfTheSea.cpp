#include "engine/flow/Commands.h"
#include "engine/widgets/Layouts.h"
#include "features/events/secrets_of_the_sea/SecretsOfTheSeaAnalytics.h"
#include "features/events/secrets_of_the_sea/ui/SecretsOfTheSeaEventWindows.h"
#include "features/events/secrets_of_the_sea/ui/SecretsOfTheSeaGoalKinds.h"
#include "features/events/secrets_of_the_sea/ui/SecretsOfTheSeaGoalWindow.h"
#include "features/events/secrets_of_the_sea/ui/SecretsOfTheSeaUiInvoker.h"
#include "features/events/secrets_of_the_sea/ui/SecretsOfTheSeaWindow.h"
#include "features/events/secrets_of_the_sea/ui/SecretsOfTheSeaWindowChest.h"
#include "features/goals/GoalCommands.h"
#include "shell/ui/HudNames.h"

namespace mapwright {
namespace {

using Grid = SecretsOfTheSeaGrid;

Json StateOf(const SecretsOfTheSeaEvent& event, const SecretsOfTheSeaInfo& info) {
    const auto grid = event.Grid();
    std::vector<int> ready;
    std::vector<Json> running;
    for (int id = 1; id <= Grid::MISSION_COUNT; ++id) {
        if (grid.IsMissionReady(id)) ready.push_back(id);
        if (const auto* goal = event.ActiveGoal(id)) running.push_back(Describe(*goal));
    }
    return Json::Object({{"number", event.EventNumber()},
                         {"configIndex", info.record->configIndex},
                         {"claimed", std::popcount(grid.claimed)},
                         {"ready", Json::Array({ready.begin(), ready.end()})},
                         {"running", Json::Array(std::move(running))},
                         {"chests", grid.ClaimedChestCount()},
                         {"claimable", grid.ClaimableCount()},
                         {"forgotten", info.record->forgottenRewards.size()}});
}

void AddSecretsCommands(SecretsOfTheSeaEvent& event, SecretsOfTheSeaInfo& info, Commands& commands, Scope& scope) {
    scope.Add(commands.AddState("secrets", [&] { return StateOf(event, info); }));
    scope.Add(commands.Add("complete_missions", "FIRST LAST", [&](int first, int last) {
        for (int id = first; id <= last; ++id)
            if (auto* goal = event.ActiveGoal(id)) goal->ForceComplete();
    }));
    scope.Add(commands.Add("claim_missions", "FIRST LAST", [&](int first, int last) {
        for (int id = first; id <= last; ++id)
            if (event.TryClaimGoal(id, {event.Income()}, "tester").IsRefused())
                throw Commands::Error(fmt::format("mission {} can't be claimed", id));
    }));
    scope.Add(commands.Add("claim_sea_chest", "NUMBER", [&](int number) {
        if (number < 1 || number > Grid::CHEST_COUNT || event.TryClaimChest(number - 1, {event.Income()}).IsRefused())
            throw Commands::Error("that chest can't be claimed");
    }));
}

}  // namespace

void InstallSecretsOfTheSea(Container& scene) {
    scene.Bind<SecretsOfTheSeaInfo>();
    scene.Bind<SecretsOfTheSeaAnalytics>();
    scene.Bind<SecretsOfTheSeaEvent>().As<IRuntimeEvent>();
    AddSecretsOfTheSeaGoalKinds(scene);
    AddStep(scene, Phase::StartLogic, anywhere, AddSecretsCommands);

    scene.Get<Layouts>().Register<SecretsOfTheSeaWindowChest>();
    BindWindow<SecretsOfTheSeaWindow>(scene, "SecretsOfTheSeaWindow", {.lazy = true, .hidesHud = true, .bars = {}});
    BindWindow<SecretsOfTheSeaGoalWindow>(scene, "SecretsOfTheSeaGoalWindow", {.lazy = true});
    BindWindow<SecretsOfTheSeaRuleWindow>(scene, "SecretsOfTheSeaRuleWindow", {.lazy = true, .bars = {}});
    BindWindow<SecretsOfTheSeaForgottenRewardsWindow>(scene, "SecretsOfTheSeaForgottenRewardsWindow", {.lazy = true});
    AddEventUi<SecretsOfTheSeaUiInvoker>(scene, HudRows::SECRETS_OF_THE_SEA, 50);
}

}  // namespace mapwright
