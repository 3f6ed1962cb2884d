#include "debug/cheats/BenchmarkCheats.h"
#include "debug/cheats/CardCheats.h"
#include "debug/cheats/MainCheats.h"
#include "debug/cheats/SharedCheats.h"
#include "debug/console/TimeControls.h"
#include "services/core/lifecycle/Lifecycle.h"

namespace mapwright {

void InstallMainCheats(Container& scene) {
    scene.Keep(ChosenCards());
    // The panel shows the groups in this order.
    auto add = [&](auto group) { AddStep(scene, Phase::StartLogic, anywhere, group); };
    add(AddRemoteConfigCheats);
    add(AddGameCheats);
    add(AddTutorialCheats);
    add(AddGoalCheats);
    add(AddEventInfo);
    add(AddLeaderboardCheats);
    add(AddBattlePassCheats);
    add(AddLostTreasuresCheats);
    add(AddProgressCheats);
    add(AddDailyRewardsCheats);
    add(AddSecretsOfTheSeaCheats);
    add(AddHubCheats);
    add(AddTimeControls);
    add(AddCameraCheats);
    add(AddAdsCheats);
    add(AddInventoryCheats);
    add(AddFontCheats);
    InstallBenchmarkCheats(scene);
}

}  // namespace mapwright
