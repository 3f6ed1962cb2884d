#pragma once
#include "features/hub/HubBuildingService.h"
#include "shell/ui/CurrencyContainerManager.h"

namespace mapwright {

class HubDoors;
class ShopDoor;

// The currency bars over the village's windows: crystals lead to the shop, elixir to its mine, hammers to the market.
class HubCurrencyContainerController : public ICurrencyContainerController {
public:
    HubCurrencyContainerController(Navigator& navigator, HubDoors& doors, ShopDoor& shop,
                                   const HubBuildingService& buildings, Scope& scene)
        : navigator_(navigator), doors_(doors), shop_(shop), buildings_(buildings), scene_(scene) {}

    bool CanHandle(const Window* top) const override;
    bool CanGetMore(const ResourceStorage& storage) const override;
    void HandleBarClick(ResourceStorage& storage) override;

private:
    Navigator& navigator_;
    HubDoors& doors_;
    ShopDoor& shop_;
    const HubBuildingService& buildings_;
    Scope& scene_;
};

}  // namespace mapwright
