// What the automatic player does in the hub village, where the scene has one.
#include "debug/AutoPlayer.h"
#include "features/hub/HubMineGeneratorService.h"

namespace mapwright {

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
    for (auto* building : village.Buildings) {
        if (village.IsBuildingLocked(*building)) continue;
        if (scene_.Get<HubBuildingUpgradeService>().TryStartUpgrade(*building) != Refusal::None) continue;
        Note(fmt::format("upgrades the {}", building->Id()));
        return true;
    }
    return false;
}

}  // namespace mapwright
