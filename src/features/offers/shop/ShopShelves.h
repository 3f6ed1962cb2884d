#pragma once
#include <string>
#include <vector>

#include "engine/base/EnumNames.h"

namespace mapwright {

class Sieve;

enum class ShopCellGroup { SkipTicket = 1, Coins, Chest, Crystals, Clocks };
constexpr auto NamesOf(ShopCellGroup) {
    using enum ShopCellGroup;
    return EnumNames<ShopCellGroup>(
        {{SkipTicket, "SkipTicket"}, {Coins, "Coins"}, {Chest, "Chest"}, {Crystals, "Crystals"}, {Clocks, "Clocks"}});
}

// The groups that the shop shows, from the top, as `shopGroup` in the configuration lists them.
struct ShopVisibleData {
    std::vector<ShopCellGroup> VisibleItems;

    void Sift(const Sieve& sieve);
    void Fields(auto& field) { field("VisibleItems", VisibleItems); }
};

// The pictures of a pack, by address: beside its amount, in its middle, and beside its price.
struct ShopSettings {
    std::string headerSprite, mainSprite, buttonSprite;

    void Fields(auto& field) {
        field("headerSprite", headerSprite);
        field("mainSprite", mainSprite);
        field("buttonSprite", buttonSprite);
    }
};

struct ShopItemData {
    std::string id;  // of its offer
    ShopSettings settings;

    void Fields(auto& field) {
        field("id", id);
        field("settings", settings);
    }
};

// The contents of each group, and the groups' pictures, from Assets/Settings/Shop.json.
struct ShopShelves {
    std::vector<ShopItemData> shopCoinData, shopCristalIds, shopSkipTicketIds, clocksData;
    std::string goldHeaderSprite, cristalHeaderSprite, skipTicketDescriptionSprite, clocksHeaderSprite;

    void Fields(auto& field) {
        field("shopCoinData", shopCoinData);
        field("shopCristalIds", shopCristalIds);
        field("shopSkipTicketIds", shopSkipTicketIds);
        field("clocksData", clocksData);
        field("goldHeaderSprite", goldHeaderSprite);
        field("cristalHeaderSprite", cristalHeaderSprite);
        field("skipTicketDescriptionSprite", skipTicketDescriptionSprite);
        field("clocksHeaderSprite", clocksHeaderSprite);
    }
};

}  // namespace mapwright
