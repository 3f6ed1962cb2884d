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

Refusal TryUnlockSectorCommand::Check(int sector) const {
    if (services_.rules.sectors == SectorSale::None || !services_.sectors.IsSectorAvailableToBuy(sector))
        return Refusal::NotAvailable;
    return services_.wallet.Check(services_.prices.GetSectorOpenPrice(sector));
}

Refusal TryUnlockSectorCommand::TryUnlockSector(int sector, UnlockMode mode) {
    auto& map = services_.map;
    auto& sectors = services_.sectors;
    if (services_.rules.sectors == SectorSale::None) return Refusal::NotAvailable;
    UnlockAttempted.Raise(sector);
    if (mode == UnlockMode::Force) {
        if (!sectors.GetSectorLock(sector)) return Refusal::NotAvailable;
        services_.wallet.Withdraw(services_.prices.GetSectorOpenPrice(sector),
                                  Constants::Analytics::Withdraw::NEW_REGION);
    } else if (auto refusal = services_.wallet.Pay(Check(sector), Constants::Analytics::Withdraw::NEW_REGION);
               refusal.IsRefused()) {
        return refusal;
    }
    for (Hex hex : map.GetHexesForSector(sector)) {
        map.Edit(hex).locked = false;
        services_.painter.Paint(map.At(hex));
    }
    services_.buildings.SetBuildingsVisibilityBySector(sector);
    sectors.Unlock(sector);
    sectors.InitializeTilesAllowOpenState();
    scope_.Start(FollowPurchase(sector));
    services_.saves.Commit();
    return Refusal::None;
}

bool TryUnlockSectorCommand::TryShowRateUs() {
    if (services_.thisRun.isRateUsShown || services_.gameState->isRateUsShown ||
        services_.gameState->totalOpenSector <= services_.config.showRateUsAfterRegion)
        return false;
    return services_.thisRun.isRateUsShown = showRateUs();
}

Flow<> TryUnlockSectorCommand::FollowPurchase(int sector) {
    ++services_.gameState->totalOpenSector;
    services_.gameState.notes->untoldSectors.push_back(sector);
    if (!TryShowRateUs()) co_await showInterstitial(Constants::AdsPlacements::REGION_OPEN_INTERSTITIAL);
    TellFeatures(sector);
}

void TryUnlockSectorCommand::TellFeatures(int sector) {
    if (std::erase(services_.gameState.notes->untoldSectors, sector) == 0) return;
    SectorStarting.Raise(sector);
    OnSectorUnlocked.Raise(sector);
    services_.saves.Commit();
}

void TryUnlockSectorCommand::TellOwedSectors() {
    if (services_.rules.sectors == SectorSale::None) return;  // these sectors belong to the main map
    auto& untold = services_.gameState.notes->untoldSectors;
    // If the level had to start afresh, its sectors are for sale again.
    std::erase_if(untold, [this](int sector) { return !services_.sectors.IsUnlocked(sector); });
    while (!untold.empty()) TellFeatures(untold.front());
}

}  // namespace mapwright
