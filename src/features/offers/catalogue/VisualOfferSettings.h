#pragma once
#include <optional>
#include <string>
#include <vector>

#include "engine/math/Geometry.h"
#include "services/core/resources/Rarity.h"

namespace mapwright {

class Files;

// How an offer looks on its card, in the shop or in its window. Pictures are named by address.
struct ShopOfferCellSettings {
    std::string background;
    Color wordColor = Color::FromHex(0x258439);
    std::string headerNameKey;
    std::string descriptionKey;  // its text marks the words that stand out as {1}these{2}
    std::string mainImage;
    // The sizes of the picture and of the light behind it, and their positions from the middle of the card's showcase.
    Vec2 mainImageRect{420, 420}, mainImagePosition;
    Vec2 mainBackImageRect{480, 480}, mainImageBackPosition;

    std::string LocalisedHeader() const;
    void Fields(RecordFields& field);
};

// How an offer looks in the HUD's left column.
struct MainScreenOfferSettings {
    std::string background, icon;

    void Fields(RecordFields& field);
};

// How an offer looks in each place. It is shown only where it has a look.
struct OfferVisual {
    std::string id;
    std::optional<ShopOfferCellSettings> shopSettings, popupSettings;
    std::optional<MainScreenOfferSettings> mainScreenOfferSettings;
    Rarity rarity = Rarity::Common;

    // In the file, `"hasPopup": true` gives the window the look of the shop.
    void Fields(RecordFields& field);
};

// The looks of all offers, including those of the hub and of events: Assets/Settings/OfferVisuals.json.
struct VisualOfferSettings {
    std::vector<OfferVisual> offerData;

    static VisualOfferSettings Load(const Files& files);
    const OfferVisual* GetVisualData(std::string_view offerId) const;  // the first of that id, or nullptr
    void Fields(RecordFields& field);
};

}  // namespace mapwright
