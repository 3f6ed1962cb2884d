#pragma once
#include "engine/widgets/Buttons.h"
#include "features/offers/catalogue/InGameInAppInfoProvider.h"
#include "features/offers/catalogue/VisualOfferSettings.h"
#include "services/core/resources/RewardData.h"

namespace mapwright {

class Offer;

struct OfferCardData {
    const ShopOfferCellSettings* look = nullptr;  // without one the card is plain
    std::vector<RewardData> rewards;              // there is room for four
    OfferPriceData price;
    int profitPercent = 0;                // no tag if this is 0
    std::optional<std::int64_t> endTime;  // if set, the card counts down to it
    bool hasInfo = true;
    bool hasGlow = true;
    // The colour of the description's marked words. Without it, they are in capitals and in the look's own colour.
    std::optional<Color> textColor;
};

// Everything that the offer itself provides for a card, in one of its looks.
OfferCardData CardDataOf(const Offer& offer, const ShopOfferCellSettings* look);

// The card that shows an offer, in the shop, in its window, in the hub and in events. It takes the width that it is
// given, from 860 to 960, and buys nothing by itself. A window whose own header shows the name switches "Name" off.
// Anything else that a window has to show goes into "Extra", below the description.
//
//     {"name": "Card", "use": "OfferCard"}
//     auto& card = node.Find<OfferCard>("Card");
//     card.Show({.look = &*visual.popupSettings, .rewards = rewards, .price = price});
//     StartOnClick(shown, {&card.Buy()}, [this] { return Buy(); });
class OfferCard : public Component {
public:
    using Component::Component;
    void Fields(RecordFields&) {}

    void Show(const OfferCardData& data);
    void SetRewards(std::span<const RewardData> rewards);

    Button& Buy() { return node.Find<Button>("Buy"); }
    Button& Info() { return node.Find<Button>("Info"); }

private:
    void Dress(const ShopOfferCellSettings& look, std::optional<Color> textColor);
};

}  // namespace mapwright
