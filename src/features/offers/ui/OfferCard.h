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
    int profitPercent = 0;                // 0 has no tag
    std::optional<std::int64_t> endTime;  // with one the card counts down
    bool hasInfo = true;
    bool hasGlow = true;
    // Of the description's marked words. Without it they are capitals in the look's own colour.
    std::optional<Color> textColor;
};

// All that the offer itself says, in one of its looks.
OfferCardData CardDataOf(const Offer& offer, const ShopOfferCellSettings* look);

// The one face of an offer, in the shop, in its window, in the hub and in events. It takes the width that it is given,
// from 860 to 960, and buys nothing by itself. A window that has the name in its own head switches "Name" off; what
// more it has to show goes into "Extra", below the description.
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
