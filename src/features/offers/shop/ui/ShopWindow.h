#pragma once
#include "features/offers/shop/ui/ShopCells.h"
#include "shell/ui/FeedbackService.h"
#include "shell/ui/ShopData.h"
#include "shell/ui/Window.h"

namespace mapwright {

class AnalyticsManager;
class FlyResourceController;
class HintPopupService;
class IAnalyticsService;
class Input;
class Navigator;
class OfferPurchaseService;
class ScrollView;
class ShopChestInfoProvider;
class Signals;

// The shop: one page, drawn anew when it gets the focus and when an offer starts, stops or is taken. It stays where the
// player has scrolled it.
class ShopWindow : public Window, public IShopWindow, public IDisableBuildingSound {
public:
    ShopWindow(Node& view, const ShopPage& page, OfferPurchaseService& purchases, const ShopChestInfoProvider& chests,
               Navigator& navigator, FlyResourceController& flights, HintPopupService& hints, Haptics& haptics,
               Input& input, IAnalyticsService& analytics, AnalyticsManager& events, Signals& signals);

    void SetData(const ShopData& data) override { openParameter_ = data; }
    static ShopData Sample() { return {"MainWindow"}; }

    // Without a position to the top. A finger anywhere ends it, and so does a window that opens above.
    void ScrollToPosition(std::optional<ShopPosition> position) override;

private:
    void OnCreate() override;
    void OnShow() override;
    void OnFocus() override;
    void OnBlur() override { scrolling_.End(); }
    void OnHide() override { openParameter_ = {}; }

    void ReportOpening();
    void ReportSeen(std::string_view productId);
    void Redraw();
    Flow<> ScrollAfterOpening();
    Flow<> Scroll(std::optional<ShopPosition> position);
    Vec2 MiddleOf(ShopPosition position);
    bool IsScrolledPastPacks();
    Flow<> ProcessOfferPurchase(ShopOnClickInfo click);
    ScrollView& Scroller();

    const ShopPage& page_;
    OfferPurchaseService& purchases_;
    const ShopChestInfoProvider& chests_;
    Navigator& navigator_;
    FlyResourceController& flights_;
    HintPopupService& hints_;
    Haptics& haptics_;
    Input& input_;
    IAnalyticsService& analytics_;
    AnalyticsManager& events_;
    Signals& signals_;

    ShopData openParameter_;
    ShopCells cells_{haptics_};
    ShopRows rows_;
    Refresh redraw_{[this] { Redraw(); }};
    Scope scrolling_, calming_;
};

}  // namespace mapwright
