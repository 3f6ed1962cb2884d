// What the automatic player does in the hub village, if the scene has one.
#include "debug/AutoPlayer.h"
#include "features/hub/HubMineGeneratorService.h"

namespace mapwright {
namespace {

// Returns the town hall, or the building that its next upgrade requires.
HubBuilding& NextWish(HubBuildingService& village, const HubBuildingUpgradeService& upgrades) {
    auto* missing = upgrades.TryGetBlockedBuilding(village.townHall);
    auto* building = missing ? village.GetBuilding(missing->buildingGuid) : nullptr;
    return building ? *building : village.townHall;
}

}  // namespace

bool AutoPlayer::UseVillage() {
    auto* hub = scene_.TryGet<HubFeature>();
    if (!hub || !hub->IsOpen()) return false;
    auto& village = scene_.Get<HubBuildingService>();
    for (auto* mine : village.Mines) {
        auto& mines = scene_.Get<HubMineGeneratorService>();
        const auto held = mines.GetPriceAward(*mine).amount;
        if (held == 0 || held < mine->MinAvailableAmount() || mines.Collect(*mine).amount == 0) continue;
        Note(fmt::format("empties the {}", mine->Id()));
        return true;
    }
    return Build(village);
}

// Saves up for the next wish first. Other buildings are upgraded only with what is left over.
bool AutoPlayer::Build(HubBuildingService& village) {
    auto& upgrades = scene_.Get<HubBuildingUpgradeService>();
    auto& wish = NextWish(village, upgrades);
    const auto saved = wish.IsMaxLevel() || wish.data.isUpgrade ? PriceAward() : wish.NextUpgrade()->Price();
    auto mayBuild = [&](const HubBuilding& building) {
        if (village.IsBuildingLocked(building) || !upgrades.CanUpgrade(building)) return false;
        const auto price = building.NextUpgrade()->Price();
        return building == wish || price.currency != saved.currency ||
               scene_.Get<WalletService>().CanWithdraw({price.currency, price.amount + saved.amount});
    };
    for (auto* building : village.Buildings) {
        if (!mayBuild(*building) || upgrades.TryStartUpgrade(*building).IsRefused()) continue;
        Note(fmt::format("upgrades the {}", building->Id()));
        return true;
    }
    return false;
}

}  // namespace mapwright
