#include "features/hub/ui/HubCurrencyContainerController.h"

#include "features/hub/HubAnalyticsNames.h"
#include "features/hub/ui/HubDoors.h"
#include "features/hub/ui/HubMineWindows.h"
#include "features/rewards/ui/ShopDoor.h"
#include "services/core/ids/ResourceIds.h"

namespace mapwright {

bool HubCurrencyContainerController::CanHandle(const Window* top) const {
    return dynamic_cast<const IHubWindow*>(top) != nullptr;
}

bool HubCurrencyContainerController::CanGetMore(const ResourceStorage& storage) const {
    const auto kind = KindOf(storage.Resource());
    // While the market is locked, it sells no hammers, and the player needs some to open it.
    if (kind == ResourceKind::Hammer) return !buildings_.IsBuildingLocked(buildings_.market);
    return kind == ResourceKind::Crystal || kind == ResourceKind::Potion;
}

void HubCurrencyContainerController::HandleBarClick(ResourceStorage& storage) {
    const auto kind = KindOf(storage.Resource());
    if (kind == ResourceKind::Crystal) {
        shop_.Open({std::string(Constants::Analytics::Hub::HUB_CRYSTAL_CURRENCY_BAR), ShopPosition::Crystal});
    } else if (kind == ResourceKind::Potion && !navigator_.IsControllerActiveInHistory<HubElixirMineWindow>()) {
        scene_.Start(doors_.Open(buildings_.elixirMine, HubDoors::Current::IsHidden));
    } else if (kind == ResourceKind::Hammer) {
        scene_.Start(doors_.OpenMarketAt(Constants::UserResource::Hub::HAMMER));
    }
}

}  // namespace mapwright
