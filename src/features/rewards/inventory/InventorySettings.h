#pragma once
#include <string>
#include <vector>

#include "services/core/catalogues/ResourceType.h"
#include "services/core/resources/Rarity.h"

namespace mapwright {

// What an item does. Features find their items by this type; the tools of production chains are found by their chain.
namespace InventoryItemTypes {
inline constexpr std::string_view NONE = "None";
inline constexpr std::string_view SPEED_BOOSTER_DURATION = "SpeedBoosterDuration";
inline constexpr std::string_view SPEED_BOOSTER_MULTIPLIER = "SpeedBoosterMultiplier";
inline constexpr std::string_view INVESTOR_CRYSTAL_CHANCE = "InvestorCrystalsChance";
inline constexpr std::string_view INVESTOR_MONEY_BONUS = "InvestorMoneyBonus";
inline constexpr std::string_view MAP_COIN_BONUS = "MapCoinsBonus";
inline constexpr std::string_view TRADE_BONUS = "TradeBonus";
inline constexpr std::string_view BACKPACK = "Backpack";
inline constexpr std::string_view COIN_WATCH = "CoinWatch";
inline constexpr std::string_view STAR_WATCH = "StarWatch";
inline constexpr std::string_view BAG_WITH_CARDS = "BagWithCards";
}  // namespace InventoryItemTypes

// How an item or an advisor is shown, and what it is for. Pictures are named by address.
struct InventoryItemSettings {
    std::string title;  // for analytics
    ResourceId guid;
    std::string icon, smallIcon;
    std::string itemType{InventoryItemTypes::NONE};
    std::string localizationTitleKey, descriptionKey, applyKey;
    std::string iconDescription;  // the picture of what it boosts
    ProductionType resourceProductionTypeBlock = ResourceProductionTypes::NONE;
    Rarity itemRarity = Rarity::Common;
    bool needToShowOfferAfterUpgrade = true;

    const std::string& TryGetSmallIcon() const { return smallIcon.empty() ? icon : smallIcon; }
    bool BoostsBuildings() const { return resourceProductionTypeBlock != ResourceProductionTypes::NONE; }

    void Fields(auto& field) {
        field("title", title);
        field("guid", guid);
        field("icon", icon);
        field("smallIcon", smallIcon);
        field("itemType", itemType);
        field("localizationTitleKey", localizationTitleKey);
        field("descriptionKey", descriptionKey);
        field("applyKey", applyKey);
        field("iconDescription", iconDescription);
        field("resourceProductionTypeBlock", resourceProductionTypeBlock);
        field("itemRarity", itemRarity);
        field("needToShowOfferAfterUpgrade", needToShowOfferAfterUpgrade);
    }
};

struct InventoryVisualData {
    Rarity itemRarity = Rarity::Common;
    std::string itemBackSprite;

    void Fields(auto& field) {
        field("itemRarity", itemRarity);
        field("itemBackSprite", itemBackSprite);
    }
};

// The items of one inventory. Those of the map are in Assets/Settings/Inventory.json.
struct InventorySettings {
    Catalogue<InventoryItemSettings> items;
    std::vector<InventoryVisualData> inventoryVisualData;

    // The picture behind items of this rarity; empty if none is set.
    std::string BackOf(Rarity rarity) const {
        auto* visual = From(inventoryVisualData).FirstOrDefault([=](auto& data) { return data.itemRarity == rarity; });
        return visual ? visual->itemBackSprite : "";
    }

    void Fields(auto& field) {
        field("items", items);
        field("inventoryVisualData", inventoryVisualData);
    }
};

}  // namespace mapwright
