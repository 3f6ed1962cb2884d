#include "features/guides/GuideInvoker.h"
#include "features/rewards/inventory/InventoryFeature.h"
#include "features/rewards/ui/InventoryWindow.h"
#include "features/rewards/ui/ItemUpgradeWindow.h"
#include "features/tutorials/CardLesson.h"
#include "services/core/ids/GuideNames.h"
#include "services/core/lifecycle/GuideStatus.h"
#include "services/wrapper/KwoWrapperGameConfig.h"
#include "shell/ui/Hud.h"
#include "shell/ui/HudNames.h"
#include "world/levels/MainLevelRepository.h"

namespace mapwright {
namespace {

// Leads the player through the collection and a card to the card's upgrade. If no card can be upgraded yet, the player
// has at least seen where the cards are.
Flow<> InventoryGuide(Lesson& lesson, Hud& hud, Anchors& anchors, Navigator& navigator) {
    co_await NextFrame();  // cards are granted before their chest is shown, and the player should see the chest first
    co_await lesson.WaitForAllWindowsClosedStep();

    const auto windows = lesson.LockNavigationStep<IInventoryWindowController, IItemUpgradeWindowController>();
    const auto camera = lesson.LockCameraMove();
    const auto inventory = hud.SetButtonActive(HudRows::INVENTORY, HudRowState::Usable);
    const auto shop = hud.SetButtonActive(HudRows::SHOP, HudRowState::Usable);

    if (!co_await lesson.Tap(std::string(HudRows::INVENTORY), {.hand = {.zRotation = 90}})) co_return;
    if (co_await TapUpgradableCard<IItemUpgradeWindowController>(lesson, anchors, navigator))
        co_await lesson.TapIn<IItemUpgradeWindowController>("item_upgrade_button");
}

Triggers CardsAddedOrGuideEnded(InventoryFeature& inventory, GuideStatus& guides) {
    Triggers triggers(guides.OnGuideCompleted, guides.OnGuideSkipped);
    for (auto& item : inventory.Items()) triggers.Add(item.cards.Added);
    return triggers;
}

bool IsEarlyLevel(MainLevelRepository& levels, const KwoWrapperGameConfig& config) {
    return levels.CycledIndex() <= config.inventoryStartIndex;
}

// The bar with the collection's button appears with the first upgrade, and stays from then on.
bool HasEarlyCard(InventoryFeature& inventory, const GuideStatus& guides, MainLevelRepository& levels,
                  const KwoWrapperGameConfig& config) {
    return IsEarlyLevel(levels, config) && guides.IsGuideComplete(MAP_UPGRADE_GUIDE) &&
           std::ranges::any_of(inventory.Items(), [](auto& item) { return item.cards.Count() > 0; });
}

}  // namespace

GuideInvoker InventoryGuideInvoker() {
    return {.name = INVENTORY_GUIDE,
            .invoker = "InventoryGuideInvoker",
            .title = "Inventory",
            .triggers = CardsAddedOrGuideEnded,
            .isGuideAllowed = HasEarlyCard,
            .isStillTaught = IsEarlyLevel,
            .script = InventoryGuide};
}

}  // namespace mapwright
