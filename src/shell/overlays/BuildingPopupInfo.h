#pragma once
#include <optional>
#include <string>
#include <vector>

#include "shell/overlays/BuildingLabel.h"
#include "world/economy/IProductItems.h"
#include "world/economy/MapQuestsFeature.h"
#include "world/economy/ResourcePriceCalculator.h"

namespace mapwright {

// The contents of a building's popup, without the sections that its kind doesn't have. Like a label, they depend only
// on the state of the game.
struct BuildingPopupInfo {
    struct Production {
        float seconds = 0;            // of one cycle
        std::optional<float> change;  // that the next level brings
        ResourceId product;
        int amount = 1;
        Amount price = 0;  // of one unit
        friend bool operator==(const Production&, const Production&) = default;
    };
    struct Goods {
        ResourceId resource;
        Amount count = 0;
        Amount needed = 0;  // for the next cycle or the whole quest; 0 where they are only kept
        friend bool operator==(const Goods&, const Goods&) = default;
    };
    struct City {
        float trade = 1;              // what its sales are multiplied by
        std::optional<float> change;  // that the next level brings
        Amount earned = 0, target = 0;
        friend bool operator==(const City&, const City&) = default;
    };
    struct Upgrade {
        Refusal check;  // a city's has no price: it has earned its upgrade
        bool isFreeForAd = false;
        bool isBlockedByItem = false;
        bool leadsToItem = false;  // if blocked, the button leads to the item once the player has an inventory
        friend bool operator==(const Upgrade&, const Upgrade&) = default;
    };

    std::string nameKey;
    std::string_view adviceKey;  // says which line is missing, or that a quest has received everything
    int level = 1;
    LevelStars stars;
    std::optional<Production> production;
    std::vector<Goods> inputs;
    std::optional<std::vector<Goods>> storage;
    std::optional<City> city;
    std::optional<Upgrade> upgrade;

    friend bool operator==(const BuildingPopupInfo&, const BuildingPopupInfo&) = default;
};

struct PopupEconomy {
    PopupEconomy(const MapEconomy& map, const ResourcePriceCalculator& prices, const KwoWrapperGameConfig& config,
                 const MapQuestsFeature* quests, const IProductItems* items)
        : map(map), prices(prices), config(config), quests(quests), items(items) {}
    const MapEconomy& map;
    const ResourcePriceCalculator& prices;
    const KwoWrapperGameConfig& config;
    const MapQuestsFeature* quests;  // nullptr on a map without quests
    const IProductItems* items;
};

// Returns nothing for buildings other than mines, factories, warehouses, cities and quests.
std::optional<BuildingPopupInfo> PopupInfoOf(const Building& building, const PopupEconomy& economy);

}  // namespace mapwright
