#pragma once
#include "features/level_features/offline_income/ui/BaseOfflineEarningWindow.h"
#include "features/level_features/ui/ItemPair.h"

namespace mapwright {

class FreeScreen;
class GameStateDataLayer;
class IItemOffers;
class IProductItems;

// The main map's window. Two items, the watches, add to the earnings: one of them is advertised in the window, and one
// is offered after the window has closed.
class OfflineEarningWindow : public BaseOfflineEarningWindow {
public:
    struct Services {
        OfflineEarningServices& base;
        InventoryRepository& inventory;
        const IProductItems& items;
        GameStateDataLayer& gameState;
        Navigator& navigator;
        FreeScreen& screen;
        IItemOffers* offers;
        Scope& scene;
    };
    OfflineEarningWindow(Node& view, const Services& services);

private:
    void OnShow() override;
    void OnFocus() override;
    void OnHide() override;
    void HideBonuses() override;

    void UpdateWatches();
    void UpdateDescription();
    void TryShowOfflineOffers();

    const Services services_;
    ItemPair watches_;  // for coins, and for stars
};

}  // namespace mapwright
