#include "features/goals/GoalKind.h"
#include "features/goals/ui/GoalHintContext.h"
#include "features/goals/ui/GoalKindViews.h"
#include "features/goals/ui/IGoalWindowController.h"
#include "features/rewards/inventory/InventoryFeature.h"
#include "features/rewards/inventory/InventoryRepository.h"
#include "features/rewards/ui/BaseUpgradeWindow.h"
#include "features/rewards/ui/InventoryWindow.h"
#include "services/core/ids/GuideNames.h"
#include "services/core/lifecycle/GuideStatus.h"
#include "shell/ui/ShopData.h"
#include "shell/ui/UiExtensions.h"
#include "shell/ui/UiTexts.h"

namespace mapwright {
namespace {

using Goal = const GoalCounter;
using Hint = GoalHintContext;

constexpr float secondsToSeeWindow = 0.5f;
constexpr std::string_view upgradeButton = "item_upgrade_button_hand";

Flow<> ShowShop(Goal& goal, Hint& hint, std::optional<ShopPosition> position) {
    co_await Hint::Pause();
    co_await hint.Open<IShopWindow>(ShopData{goal.Info().type, position});
}

Flow<> ShowOffers(Goal& goal, Hint& hint) { return ShowShop(goal, hint, std::nullopt); }
Flow<> ShowCrystals(Goal& goal, Hint& hint) { return ShowShop(goal, hint, ShopPosition::Crystal); }
Flow<> ShowFreeChest(Goal& goal, Hint& hint) { return ShowChests(goal, hint, "common_chest_free_button"); }
Flow<> ShowEpicChest(Goal& goal, Hint& hint) { return ShowChests(goal, hint, "epic_chest_button"); }

// Leads through the collection to the item's own window. `choose` is called again after the player has seen the
// collection, since its answer may have changed.
Flow<> ShowUpgradeOf(Hint& hint, std::function<InventoryItem*()> choose) {
    co_await Hint::Pause();
    co_await hint.Open<IInventoryWindowController>();
    if (!choose()) co_return;
    co_await Seconds(secondsToSeeWindow);
    auto* item = choose();
    if (!item) co_return;
    co_await hint.Open<IItemUpgradeWindowController>(ItemUpgradeWindowParams{item->Key()});
    co_await Hint::Pause();
    hint.TapHand(upgradeButton);
}

Flow<> ShowAffordableItem(Goal&, Hint& hint, InventoryFeature& inventory) {
    return ShowUpgradeOf(hint, [&] {
        return From(inventory.Items()).FirstOrDefault([&](auto& item) {
            return inventory.Upgrades().IsItemCanBeUpgraded(item);
        });
    });
}

// Points to a card and, once the player has opened it, to its upgrade button.
Flow<> ShowUpgradableCard(Goal&, Hint& hint, Input& input) {
    co_await Hint::Pause();
    const auto window = co_await hint.Open<IInventoryWindowController>();
    const Handle card(window ? window->GetFirstAvailableToUpgradeCell() : nullptr);
    if (!card) co_return;
    co_await window->ScrollTween();
    if (!card || !card->node.Active()) co_return;
    hint.TapHand(card->node);
    co_await AwaitScreenDownAndUp(input);
    co_await NextFrame();
    hint.TapHand(upgradeButton);
}

Flow<> ShowNextLevelButton(Goal&, Hint& hint) {
    co_await Hint::Pause();
    co_await hint.Open<IGoalWindowController>();
    co_await Hint::Pause();
    hint.TapHand("next_level_button");
}

}  // namespace

Refusal CheckGuide(const GuideStatus& guides, std::string_view guide) {
    return guides.IsGuideComplete(guide) ? Refusal::None : Constants::Localization::HUD_OPENS_LATER;
}
Refusal CheckInventory(Goal&, const GuideStatus& guides) { return CheckGuide(guides, INVENTORY_GUIDE); }

Flow<> ShowChests(Goal& goal, Hint& hint, KeptText anchor, float secondsToLook) {
    co_await ShowShop(goal, hint, ShopPosition::Chest);
    co_await Seconds(secondsToLook);
    hint.TapHand(anchor);
}

Flow<> ShowNeededItem(Goal& goal, Hint& hint, InventoryRepository& inventory) {
    return ShowUpgradeOf(hint, [&] { return inventory.TryGetItemByKey(goal.Info().InventoryItemGuid()); });
}

void AddWindowGoalHints(Container& scene) {
    using namespace GoalStrategy;
    AddGoalHint(scene, MAKE_N_PURCHASE, {ShowOffers, CheckInventory});
    AddGoalHint(scene, EARN_N_CRYSTALS, {ShowCrystals});
    AddGoalHint(scene, EARN_N_STARS, {ShowFreeChest, CheckInventory});
    AddGoalHint(scene, SPEND_N_CRYSTALS, {ShowEpicChest, CheckInventory});
    AddGoalHint(scene, SPEND_N_STARS, {ShowAffordableItem, CheckInventory});
    AddGoalHint(scene, UPGRADE_INVENTORY_ITEM_TO_N_LEVEL, {ShowNeededItem, CheckInventory});
    AddGoalHint(scene, UPGRADE_ANY_INVENTORY_ITEM_N_TIMES,
                {.show = ShowUpgradableCard, .check = CheckInventory, .isCancelledByTouch = false});
    AddGoalHint(scene, COMPLETE_N_LEVELS, {ShowNextLevelButton});
}

}  // namespace mapwright
