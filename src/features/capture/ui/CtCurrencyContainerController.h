#pragma once
#include "shell/ui/CurrencyContainerManager.h"

namespace mapwright {

// The currency bars on the event's map. They show the event's own currencies. A tap on coins, tokens or crystals leads
// to where the player can get more.
class CtCurrencyContainerController : public CurrencyContainerController {
public:
    using CurrencyContainerController::CurrencyContainerController;

    bool CanGetMore(const ResourceStorage& storage) const override;
    void HandleBarClick(ResourceStorage& storage) override;
    // Windows that show coins on the main map show the event's coins here.
    std::vector<ResourceKind> Bars(const Window* top) const override;

private:
    Flow<> OpenRoyalMachine();
};

}  // namespace mapwright
