#include "world/economy/TryUnlockSectorCommand.h"

#include "services/core/session/RuntimeVariables.h"
#include "services/persistence/GameStateDataLayer.h"
#include "services/persistence/SaveService.h"
#include "services/wrapper/KwoWrapperGameConfig.h"
#include "world/economy/Buildings.h"
#include "world/economy/EconomyAnalyticsNames.h"
#include "world/map/MapColorPainter.h"
#include "world/map/MapRules.h"

namespace mapwright {

TryUnlockSectorCommand::TryUnlockSectorCommand(Map& map, const MapRules& rules, MapSectors& sectors,
                                               const LevelSectorInfoProvider& prices, Buildings& buildings,
                                               MapColorPainter& painter, WalletService& wallet,
                                               GameStateDataLayer& gameState, RuntimeVariables& thisRun,
                                               const KwoWrapperGameConfig& config, SaveService& saves)
    : map_(map),
      rules_(rules),
      sectors_(sectors),
      prices_(prices),
      buildings_(buildings),
      painter_(painter),
      wallet_(wallet),
      gameState_(gameState),
      thisRun_(thisRun),
      config_(config),
      saves_(saves) {}

Refusal TryUnlockSectorCommand::Check(int sector) const {
    if (rules_.sectors == SectorSale::None || !sectors_.IsSectorAvailableToBuy(sector)) return Refusal::NotAvailable;
    return wallet_.Check(prices_.GetSectorOpenPrice(sector));
}

Refusal TryUnlockSectorCommand::TryUnlockSector(int sector, UnlockMode mode) {
    if (rules_.sectors == SectorSale::None) return Refusal::NotAvailable;
    TryUnlock.Raise(sector);
    if (mode == UnlockMode::Force) {
        if (!sectors_.GetSectorLock(sector)) return Refusal::NotAvailable;
        wallet_.Withdraw(prices_.GetSectorOpenPrice(sector), Constants::Analytics::Withdraw::NEW_REGION);
    } else if (auto refusal = wallet_.Pay(Check(sector), Constants::Analytics::Withdraw::NEW_REGION);
               refusal.IsRefused()) {
        return refusal;
    }
    for (Hex hex : map_.GetHexesForSector(sector)) {
        map_.Edit(hex).locked = false;
        painter_.Paint(map_.At(hex));
    }
    buildings_.SetBuildingsVisibilityBySector(sector);
    sectors_.Unlock(sector);
    sectors_.InitializeTilesAllowOpenState();
    scope_.Start(FollowPurchase(sector));
    saves_.Commit();
    return Refusal::None;
}

bool TryUnlockSectorCommand::TryShowRateUs() {
    if (thisRun_.isRateUsShown || gameState_->isRateUsShown ||
        gameState_->totalOpenSector <= config_.showRateUsAfterRegion)
        return false;
    return thisRun_.isRateUsShown = showRateUs();
}

Flow<> TryUnlockSectorCommand::FollowPurchase(int sector) {
    ++gameState_->totalOpenSector;
    gameState_->untoldSectors.push_back(sector);
    if (!TryShowRateUs()) co_await showInterstitial(Constants::AdsPlacements::REGION_OPEN_INTERSTITIAL);
    TellFeatures(sector);
}

void TryUnlockSectorCommand::TellFeatures(int sector) {
    std::erase(gameState_->untoldSectors, sector);
    SectorStarting.Raise(sector);
    OnSectorUnlocked.Raise(sector);
    saves_.Commit();
}

void TryUnlockSectorCommand::TellOwedSectors() {
    if (rules_.sectors == SectorSale::None) return;  // they are those of the main map
    auto& untold = gameState_->untoldSectors;
    // Where the level had to begin anew, they are for sale again.
    std::erase_if(untold, [this](int sector) { return !sectors_.IsUnlocked(sector); });
    while (!untold.empty()) TellFeatures(untold.front());
}

}  // namespace mapwright
