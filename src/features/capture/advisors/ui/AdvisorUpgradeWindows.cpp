#include "features/capture/advisors/ui/AdvisorUpgradeWindows.h"

#include "features/capture/advisors/ui/AdvisorWindow.h"
#include "features/capture/machine/ui/CtRoyalMachineWindow.h"
#include "features/rewards/inventory/InventoryItem.h"
#include "features/rewards/ui/PopupItemSections.h"
#include "features/rewards/ui/ShopDoor.h"
#include "services/core/ids/AnalyticsNames.h"
#include "services/core/texts/LowerCase.h"
#include "shell/overlays/PopupsController.h"
#include "shell/ui/WindowKit.h"

namespace mapwright {

void AdvisorUpgradeWindow::RedrawScreenVisual() {
    CardUpgradeWindow::RedrawScreenVisual();
    const auto rarity = ToLowerCase(NameOf(Item().settings.itemRarity));
    node.Find<Image>("UpperPanelRarity").Set(fmt::format("Assets/Pictures/Advisors/crest_{}.svg", rarity));
}

void AdvisorUpgradeWindow::OpenSourceOfCards() {
    if (navigator.IsControllerActiveInHistory<AdvisorWindow>())
        navigator.BackToAndClose<AdvisorWindow>();
    else
        Close();
    scene_.Start(navigator.Show<CtRoyalMachineWindow>());
}

void CtItemUpgradeWindow::OpenSourceOfCards() {
    const auto item = Item().Key();
    navigator.CloseAll();
    popups_.CloseAll();
    if (!offers_.TryShowOfferOfItem(item, Constants::Analytics::WindowsName::BUILDING_POPUP))
        shop_.Open({Row().id, ShopPosition::Crystal});
}

}  // namespace mapwright
