#pragma once
#include <string>

#include "core/Amount.h"
#include "core/ResourceId.h"

namespace mapwright {

// Describes a currency, a raw material or a product.
struct ResourceType {
    std::string title;
    ResourceId guid;
    bool isFontIconExists = false;  // whether texts can show its picture
    std::string fontIcon;           // the name of that picture; the title serves when it is empty
    Amount citySellAmount = 0;      // coins that a city pays for one unit
    std::string icon;               // address of its picture
    std::string productionType;     // the production chain that it belongs to
    std::string localizationNameKey;

    void Fields(auto& field) {
        field("title", title);
        field("guid", guid);
        field("isFontIconExists", isFontIconExists);
        field("fontIcon", fontIcon);
        field("citySellAmount", citySellAmount);
        field("icon", icon);
        field("productionType", productionType);
        field("localizationNameKey", localizationNameKey);
    }
};

}  // namespace mapwright
