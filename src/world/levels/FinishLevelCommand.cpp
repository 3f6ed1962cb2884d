#include "world/levels/FinishLevelCommand.h"

#include <algorithm>

#include "services/persistence/GameStateDataLayer.h"
#include "services/persistence/SaveService.h"
#include "world/economy/EconomyAnalyticsNames.h"
#include "world/economy/GpmService.h"
#include "world/economy/WalletService.h"
#include "world/levels/MainLevelRepository.h"
#include "world/levels/MapComposer.h"
#include "world/levels/SceneManagerService.h"
#include "world/map/MapSectors.h"

namespace mapwright {

FinishLevelCommand::FinishLevelCommand(MainLevelRepository& levels, MapComposer& map, GameStateDataLayer& gameState,
                                       const MapSectors& sectors, GpmService& gpm, WalletService& wallet,
                                       SceneManagerService* scenes, ILevelEnding* ending, SaveService& saves)
    : levels_(levels),
      map_(map),
      gameState_(gameState),
      sectors_(sectors),
      gpm_(gpm),
      wallet_(wallet),
      scenes_(scenes),
      ending_(ending),
      saves_(saves) {}

void FinishLevelCommand::Execute() {
    if (std::exchange(isFinished_, true)) return;
    Complete();
    scope_.Start(PlayEnding());
}

Flow<> FinishLevelCommand::PlayEnding() {
    if (ending_) co_await ending_->PlayLaunch();
    auto& coins = wallet_.Coin();
    if (coins.Count() > 0)
        wallet_.Withdraw({coins.Resource(), coins.Count()}, Constants::Analytics::Withdraw::FINISH_LEVEL);
    if (ending_) co_await ending_->PlayTransition();
    if (scenes_) scenes_->RestartCurrentScene();
}

void FinishLevelCommand::ForceCompleteLevels(int levelsCount) {
    if (std::exchange(isFinished_, true)) return;
    for (int level = 0; level < levelsCount; ++level) Complete();
    if (scenes_) scenes_->RestartCurrentScene();
}

void FinishLevelCommand::Complete() {
    LevelFinishing.Raise();
    levels_.SetNextLevel();
    map_.FinishLevel();
    gpm_.Reset();
    gameState_->totalOpenSector += std::max(sectors_.MaxSector() - sectors_.Current(), 0);
    gameState_.CountFinishedLevel();
    LevelFinished.Raise();
    ++gameState_->totalOpenSector;
    saves_.Commit();
}

}  // namespace mapwright
