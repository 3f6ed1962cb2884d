#pragma once
#include "engine/nodes/Node.h"
#include "features/offers/shop/ShopPage.h"

namespace mapwright {

class Haptics;

struct ShopOnClickInfo {
    SharedOffer offer;
    // Points on the stage, since the page may be redrawn before the purchase is over.
    Vec2 flyResourcesOrigin, hintPosition;
};

// Makes the shop's cells. They show their records, keep the amounts up to date and report taps, but never buy an offer.
class ShopCells {
public:
    explicit ShopCells(Haptics& haptics) : haptics_(haptics) {}

    void Build(Node& parent, const ShopScrollData& record);

    Event<const ShopOnClickInfo&> BuyClicked;
    Event<const SharedOffer&> InfoClicked;

private:
    void Show(Node& parent, const FooterCellData&);
    void Show(Node& parent, const HeaderData& header);
    void Show(Node& parent, const SkipTicketHeaderData& header);
    void Show(Node& parent, const DescriptionCellData& description);
    void Show(Node& parent, const CurrencyCellsData& row);
    void Show(Node& parent, const ChestCellData&);
    void Show(Node& parent, const PackCellData& pack);
    void Show(Node& parent, const ClockCellData& clocks);
    void ShowPack(Node& cell, const CurrencyCellData& pack);
    void ShowClock(Node& cell, const SharedOffer& offer);
    void ListenToBuy(Node& cell, const SharedOffer& offer, Node& flyOrigin);
    void ListenToInfo(Node& cell, const SharedOffer& offer);

    Haptics& haptics_;
};

}  // namespace mapwright
