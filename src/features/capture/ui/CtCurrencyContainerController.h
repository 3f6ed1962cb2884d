#pragma once
#include "shell/ui/CurrencyContainerManager.h"

namespace mapwright {

// On the event's map the bars show its own money, and each leads to where more of it comes from.
class CtCurrencyContainerController : public CurrencyContainerController {
public:
    using CurrencyContainerController::CurrencyContainerController;

    bool CanGetMore(const ResourceStorage& storage) const override;
    void HandleBarClick(ResourceStorage& storage) override;
    // Windows of the main map that show its coins show those of the event here.
    std::vector<ResourceKind> Bars(const Window* top) const override;

private:
    Flow<> OpenRoyalMachine();
};

}  // namespace mapwright
