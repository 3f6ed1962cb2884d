#pragma once
#include <string>
#include <vector>

#include "engine/math/Geometry.h"
#include "services/core/catalogues/Catalogue.h"
#include "services/core/ids/ResourceId.h"
#include "services/core/resources/Amount.h"

namespace mapwright {

// Names the production chain that a resource belongs to.
using ProductionType = Id<struct ProductionTypeKind>;

namespace ResourceProductionTypes {
inline constexpr std::string_view NONE = "None";  // belongs to no chain
inline constexpr std::string_view FOREST = "Forest";
inline constexpr std::string_view IRON = "Iron";
inline constexpr std::string_view WHEAT = "Wheat";
inline constexpr std::string_view WOOL = "Wool";
inline constexpr std::string_view FISH = "Fish";
inline constexpr std::string_view GOLD = "Gold";
inline constexpr std::string_view OIL = "Oil";
inline constexpr std::string_view CLAY = "Clay";
inline constexpr std::string_view COCOA = "Cocoa";
inline constexpr std::string_view EMERALD = "Emerald";
inline constexpr std::string_view ARMCHAIR = "Armchair";
inline constexpr std::string_view CAR = "Car";
inline constexpr std::string_view DISH = "Dish";
inline constexpr std::string_view BISCUIT = "Biscuit";
inline constexpr std::string_view NECKLACE = "Necklace";
inline constexpr std::string_view BOOK = "Book";
inline constexpr std::string_view INK = "Ink";
inline constexpr std::string_view PAPER = "Paper";
inline constexpr std::string_view MILK = "Milk";
inline constexpr std::string_view SAND = "Sand";
inline constexpr std::string_view SUGARCANE = "Sugarcane";
inline constexpr std::string_view PIZZA = "Pizza";
inline constexpr std::string_view COCKTAIL = "Cocktail";
}  // namespace ResourceProductionTypes

// Describes a currency, a raw material or a product.
struct ResourceType {
    std::string title;
    ResourceId guid;
    bool isFontIconExists = false;  // whether texts can show its picture
    std::string fontIcon;           // the name of that picture; if empty, the title
    Amount citySellAmount = 0;      // coins that a city pays for one unit
    std::string icon;               // address of its picture
    Color color;                    // of its tokens on the map and of the lines that carry it
    float trailTime = 0;            // part of the format, but unused
    ProductionType productionType = ResourceProductionTypes::NONE;
    std::string localizationNameKey;

    const std::string& FontIcon() const { return fontIcon.empty() ? title : fontIcon; }
    // Returns what stands for the resource in a text: its picture, or its title if it has none.
    std::string FontIconText() const { return isFontIconExists ? "<sprite name=" + FontIcon() + ">" : title; }

    friend bool operator==(const ResourceType& a, const ResourceType& b) { return a.guid == b.guid; }
    void Fields(auto& field) {
        field("title", title);
        field("guid", guid);
        field("isFontIconExists", isFontIconExists);
        field("fontIcon", fontIcon);
        field("citySellAmount", citySellAmount);
        field("icon", icon);
        field("color", color);
        field("trailTime", trailTime);
        field("productionType", productionType);
        field("localizationNameKey", localizationNameKey);
    }
};

using ResourcesSettings = Catalogue<ResourceType>;

}  // namespace mapwright
