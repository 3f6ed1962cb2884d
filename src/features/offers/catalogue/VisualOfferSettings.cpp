#include "features/offers/catalogue/VisualOfferSettings.h"

#include "engine/data/AuthoredFile.h"
#include "engine/data/Localization.h"
#include "services/query/Query.h"

namespace mapwright {

std::string ShopOfferCellSettings::LocalisedHeader() const { return Localized(headerNameKey); }

void ShopOfferCellSettings::Fields(RecordFields& field) {
    field("background", background);
    field("wordColor", wordColor);
    field("headerNameKey", headerNameKey);
    field("descriptionKey", descriptionKey);
    field("mainImage", mainImage);
    field("mainImageRect", mainImageRect);
    field("mainImagePosition", mainImagePosition);
    field("mainBackImageRect", mainBackImageRect);
    field("mainImageBackPosition", mainImageBackPosition);
}

void MainScreenOfferSettings::Fields(RecordFields& field) {
    field("background", background);
    field("icon", icon);
}

void OfferVisual::Fields(RecordFields& field) {
    bool hasPopup = false;
    field("id", id);
    field("shopSettings", shopSettings);
    field("popupSettings", popupSettings);
    field("hasPopup", hasPopup);
    field("mainScreenOfferSettings", mainScreenOfferSettings);
    field("rarity", rarity);
    if (hasPopup && !popupSettings) popupSettings = shopSettings;
}

VisualOfferSettings VisualOfferSettings::Load(const Files& files) {
    return ReadAuthoredFile<VisualOfferSettings>(files, "Assets/Settings/OfferVisuals.json", "VisualOfferSettings");
}

const OfferVisual* VisualOfferSettings::GetVisualData(std::string_view offerId) const {
    return From(offerData).FirstOrDefault([=](auto& visual) { return visual.id == offerId; });
}

void VisualOfferSettings::Fields(RecordFields& field) { field("offerData", offerData); }

}  // namespace mapwright
