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

// The shop: one page, redrawn when it gets the focus and when an offer starts, stops or is taken. It stays where the
// player has scrolled it.
class ShopWindow : public Window, public IShopWindow, public IDisableBuildingSound {
public:
    struct Services {
        const ShopPage& page;
        OfferPurchaseService& purchases;
        const ShopChestInfoProvider& chests;
        Navigator& navigator;
        FlyResourceController& flights;
        HintPopupService& hints;
        Haptics& haptics;
        Input& input;
        IAnalyticsService& analytics;
        AnalyticsManager& events;
        Signals& signals;
    };
    ShopWindow(Node& view, const Services& services) : Window(view), services(services) {}

    void SetData(const ShopData& data) override { openParameter_ = data; }
    static ShopData Sample() { return {"MainWindow"}; }

    // Without a position, scrolls to the top. A touch anywhere stops the scrolling, and so does a window opening above.
    void ScrollToPosition(std::optional<ShopPosition> position) override;

protected:
    void OnShow() override;
    void OnFocus() override { Redraw(); }
    virtual void Redraw();
    virtual void ReportChests();
    // Called before each purchase, for example to show the ad that it costs. To cancel the purchase, tells the player
    // why and returns false.
    virtual Flow<bool> Prepare(const ShopOnClickInfo&) { co_return true; }
    virtual std::string Placement() const { return Row().id; }

    const Services services;
    float scrollSpeed = 4000;
    Refresh redraw{[this] { Redraw(); }};

private:
    void OnCreate() override;
    void OnBlur() override { scrolling_.End(); }
    void OnHide() override { openParameter_ = {}; }

    void ReportOpening();
    void ReportSeen(std::string_view productId);
    Flow<> ScrollAfterOpening();
    Flow<> Scroll(std::optional<ShopPosition> position);
    Vec2 MiddleOf(ShopPosition position);
    bool IsScrolledPastPacks();
    Flow<> ProcessOfferPurchase(ShopOnClickInfo click);
    ScrollView& Scroller();

    ShopData openParameter_;
    ShopCells cells_{services.haptics};
    ShopRows rows_;
    Scope scrolling_, calming_;
};

}  // namespace mapwright
