#pragma once
#include "services/core/lifecycle/Features.h"
#include "shell/ui/CurrencyBar.h"
#include "shell/ui/Navigator.h"
#include "shell/ui/ShopData.h"
#include "shell/ui/UiHierarchyProvider.h"

namespace mapwright {

class FlyResourceController;

// Decides which currency bars show while certain windows are on top, and what a tap on them does. Features bind their
// own controllers; if several can handle the window, the one bound last is used.
class ICurrencyContainerController {
public:
    virtual ~ICurrencyContainerController() = default;
    virtual bool CanHandle(const Window* top) const = 0;                // `top` is null while no window is open
    virtual bool CanGetMore(const ResourceStorage& storage) const = 0;  // if so, the bar has a plus and can be tapped
    virtual void HandleBarClick(ResourceStorage& storage) = 0;
    // The bars to show; by default those of the window's row.
    virtual std::vector<ResourceKind> Bars(const Window* top) const {
        return top ? top->Row().bars : WindowOptions().bars;
    }
};

// The default for all windows: coins and crystals lead to their shelves in the shop.
class CurrencyContainerController : public ICurrencyContainerController {
public:
    CurrencyContainerController(Navigator& navigator, const CoreFeaturesComposer& features)
        : navigator(navigator), features_(features) {}

    bool CanHandle(const Window*) const override { return true; }
    bool CanGetMore(const ResourceStorage& storage) const override;
    void HandleBarClick(ResourceStorage& storage) override;

protected:
    bool IsShopOpen() const {
        return navigator.HasWindow<IShopWindow>() && features_.IsFeatureActive<IShopOpeningFeature>();
    }
    Flow<> OpenShop(ShopPosition position);
    // Does nothing while an earlier call still waits, for example because a lesson holds the window back.
    void OpenOnce(Flow<> opening);

    Navigator& navigator;

private:
    const CoreFeaturesComposer& features_;
    RunningFlow opening_;
    Scope scope_;
};

// Shows the currency bars that the window on top asks for, and those to which a gain of coins or crystals is flying.
class CurrencyContainerManager {
public:
    CurrencyContainerManager(UiHierarchyProvider& interface, ScreenStack& windows, CoreFeaturesComposer& features,
                             FlyResourceController& flights, std::vector<ICurrencyContainerController*> controllers);
    void Initialize();
    void ShowBars();  // call this when an open window wants other bars
    void FadeWhileLocked();

private:
    ICurrencyContainerController& InCharge() const;
    void HandleBarClick(ResourceStorage& storage);
    bool IsAskedFor(const ResourceStorage& storage) const;
    bool HasPlus(const ResourceStorage& storage) const;
    bool IsAwaited(const ResourceStorage& storage) const;

    UiHierarchyProvider& interface_;
    ScreenStack& windows_;
    CoreFeaturesComposer& features_;
    FlyResourceController& flights_;
    std::vector<ICurrencyContainerController*> controllers_;
    bool isLocked_ = false;
    Scope scope_;
};

}  // namespace mapwright
