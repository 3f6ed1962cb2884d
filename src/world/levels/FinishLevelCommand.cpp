#include "world/levels/FinishLevelCommand.h"

#include <algorithm>

#include "services/persistence/GameStateDataLayer.h"
#include "services/persistence/SaveService.h"
#include "world/economy/EconomyAnalyticsNames.h"
#include "world/economy/GpmService.h"
#include "world/economy/TryUnlockSectorCommand.h"
#include "world/economy/WalletService.h"
#include "world/levels/MainLevelRepository.h"
#include "world/levels/MapComposer.h"
#include "world/levels/SceneManagerService.h"
#include "world/map/MapSectors.h"

namespace mapwright {

void FinishLevelCommand::Execute() {
    if (std::exchange(isFinished_, true)) return;
    Complete();
    scope_.Start(PlayEnding());
}

Flow<> FinishLevelCommand::PlayEnding() {
    if (services_.ending) co_await services_.ending->PlayLaunch();
    auto& coins = services_.wallet.Coin();
    services_.wallet.Withdraw({coins.Resource(), coins.Count()}, Constants::Analytics::Withdraw::FINISH_LEVEL);
    if (services_.ending) co_await services_.ending->PlayTransition();
    if (services_.scenes) services_.scenes->RestartCurrentScene();
}

void FinishLevelCommand::ForceCompleteLevels(int levelsCount) {
    if (std::exchange(isFinished_, true)) return;
    for (int level = 0; level < levelsCount; ++level) Complete();
    if (services_.scenes) services_.scenes->RestartCurrentScene();
}

void FinishLevelCommand::Complete() {
    services_.unlockSector.TellOwedSectors();
    LevelFinishing.Raise();
    services_.levels.SetNextLevel();
    services_.map.FinishLevel();
    services_.gpm.Reset();
    services_.gameState->totalOpenSector += std::max(services_.sectors.MaxSector() - services_.sectors.Current(), 0);
    services_.gameState.CountFinishedLevel();
    LevelFinished.Raise();
    ++services_.gameState->totalOpenSector;
    services_.saves.Commit();
}

}  // namespace mapwright
