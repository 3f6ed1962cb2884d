#include "world/levels/FinishLevelCommand.h"

#include <algorithm>

#include "engine/device/Haptics.h"
#include "engine/flow/Loop.h"
#include "services/core/ids/AnalyticsNames.h"
#include "services/persistence/GameStateDataLayer.h"
#include "shell/ui/UiHierarchyProvider.h"
#include "world/connections/DragCamera.h"
#include "world/economy/GoalBuilding.h"
#include "world/economy/GpmService.h"
#include "world/economy/WalletService.h"
#include "world/levels/MainLevelRepository.h"
#include "world/levels/MapComposer.h"
#include "world/levels/SceneManagerService.h"
#include "world/map/MapSectors.h"

namespace mapwright {

FinishLevelCommand::FinishLevelCommand(MainLevelRepository& levels, MapComposer& map, GameStateDataLayer& gameState,
                                       const MapSectors& sectors, GpmService& gpm, WalletService& wallet,
                                       SceneManagerService& scenes, GoalBuilding& rocket, DragCamera& camera,
                                       Haptics& haptics, UiHierarchyProvider& interface)
    : levels_(levels),
      map_(map),
      gameState_(gameState),
      sectors_(sectors),
      gpm_(gpm),
      wallet_(wallet),
      scenes_(scenes),
      rocket_(rocket),
      camera_(camera),
      haptics_(haptics),
      interface_(interface) {}

void FinishLevelCommand::Execute() {
    if (std::exchange(isFinished_, true)) return;
    Complete();
    scope_.Start(PlayEnding());
}

// Takes the camera along to see the rocket go.
Flow<> FinishLevelCommand::StartFlyAnimation() {
    co_await Seconds(0.5f);
    camera_.MoveCameraToHexTween(rocket_.Rocket()->hex, 1);
    camera_.SetCameraSize(8.5f);
    camera_.SetMoveCamera(false);
    co_await Seconds(1);
    haptics_.Play(HapticPreset::Failure);
    rocket_.Launched.Raise();
    for (int i = 0; i < 10; ++i) {
        co_await Seconds(0.2f);
        haptics_.Play(HapticPreset::Failure);
    }
}

Flow<> FinishLevelCommand::PlayEnding() {
    if (rocket_.Rocket()) {
        auto& fade = interface_.fade;
        fade.alpha = 0;
        fade.SetActive(true);
        co_await StartFlyAnimation();
        co_await Animate(fade, fade.alpha, 1, 1);
    }
    auto& coins = wallet_.Coin();
    if (coins.Count() > 0)
        wallet_.Withdraw({coins.Resource(), coins.Count()}, Constants::Analytics::Withdraw::FINISH_LEVEL);
    scenes_.RestartCurrentScene();
}

void FinishLevelCommand::ForceCompleteLevels(int levelsCount) {
    if (std::exchange(isFinished_, true)) return;
    for (int level = 0; level < levelsCount; ++level) Complete();
    scenes_.RestartCurrentScene();
}

void FinishLevelCommand::Complete() {
    levels_.SetNextLevel();
    map_.FinishLevel();
    gpm_.Reset();
    gameState_->totalOpenSector += std::max(sectors_.MaxSector() - sectors_.Current(), 0);
    gameState_.CountFinishedLevel();
    LevelFinished.Raise();
    ++gameState_->totalOpenSector;
}

}  // namespace mapwright
