#include "app/FinishLevelCommand.h"

#include <algorithm>

#include "app/MainLevelRepository.h"
#include "app/MapComposer.h"
#include "app/SceneManagerService.h"
#include "economy/GpmService.h"
#include "economy/WalletService.h"
#include "map/MapSectors.h"
#include "persistence/GameStateDataLayer.h"

namespace mapwright {

FinishLevelCommand::FinishLevelCommand(MainLevelRepository& levels, MapComposer& map, GameStateDataLayer& gameState,
                                       const MapSectors& sectors, GpmService& gpm, WalletService& wallet,
                                       SceneManagerService& scenes)
    : levels_(levels),
      map_(map),
      gameState_(gameState),
      sectors_(sectors),
      gpm_(gpm),
      wallet_(wallet),
      scenes_(scenes) {}

void FinishLevelCommand::Execute() {
    if (std::exchange(isFinished_, true)) return;
    Complete();
    auto& coins = wallet_.Coin();
    if (coins.Count() > 0) wallet_.Withdraw({coins.Resource(), coins.Count()}, "continent_complete");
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
