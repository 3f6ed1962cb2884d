#include "shell/ui/LeftHudController.h"

#include "engine/base/Log.h"
#include "shell/ui/ShopData.h"
#include "shell/ui/StateView.h"
#include "shell/ui/WindowKit.h"

namespace mapwright {

LeftHudController::LeftHudController(UiHierarchyProvider& interface, const Hud& hud, Navigator& navigator,
                                     const KwoWrapperGameConfig& config)
    : countOffersOnMainScreen(config.countOffersInMainScreen),
      column_(interface.hud.Find("OfferColumn")),
      hud_(hud),
      navigator_(navigator) {}

TrackResult LeftHudController::TryTrackOffer(const HudOffer& offer) {
    const bool isOver = !offer.isStarterPack && (!offer.clock || offer.clock->SecondsLeft() == 0);
    return isOver || FindItem(offer.id) ? TrackResult::Done : TrackOffer(offer);
}

TrackResult LeftHudController::TrackOffer(const HudOffer& offer) {
    if (offer.icon.empty()) {
        Log::Error("LeftHudController", "Didn't find visual settings in offer data: {}", offer.id);
        return TrackResult::NoVisuals;
    }
    const int additional = Count(&HudOffer::isAdditional);
    if (Count(&HudOffer::isLimited) >= countOffersOnMainScreen + (offer.isAdditional ? 1 : 0) + additional)
        return TrackResult::ColumnFull;

    auto& view = column_.GetStage().layouts.Build(offer.layout, column_);
    if (!offer.isAdditional) view.SetIndex(view.Index() - additional);
    items_.push_back({offer, &view});
    column_.SetActive(true);
    StartShow(view, offer);
    return TrackResult::Done;
}

void LeftHudController::RemoveOfferItem(std::string_view offerId) {
    auto* view = FindItem(offerId);
    if (!view) return;
    std::erase_if(items_, [view](const Item& item) { return item.view == view; });
    view->Remove();
    column_.SetActive(!items_.empty());
}

std::vector<std::string> LeftHudController::AllOffers() const {
    std::vector<std::string> ids;
    for (bool isLimited : {true, false})
        for (auto& item : items_)
            if (item.offer.isLimited == isLimited) ids.push_back(item.offer.id);
    return ids;
}

Node* LeftHudController::FindItem(std::string_view offerId) const {
    auto item = std::ranges::find_if(items_, [&](const Item& own) { return own.offer.id == offerId; });
    return item == items_.end() ? nullptr : item->view;
}

int LeftHudController::Count(bool HudOffer::* kind) const {
    return static_cast<int>(std::ranges::count_if(items_, [kind](const Item& item) { return item.offer.*kind; }));
}

void LeftHudController::StartShow(Node& view, const HudOffer& offer) {
    view.Find<Image>("Background").Set(offer.background);
    view.Find<Image>("Icon").Set(offer.icon);
    const bool isTimed = offer.clock && !offer.isStarterPack;
    view.Get<StateView>().SetCurrent(isTimed ? "Timed" : "New");
    if (isTimed) view.Find<Countdown>("Timer").SetEndTime(offer.clock->UnixTargetSeconds());
    auto& button = view.Get<Button>();
    if (offer.click)
        view.LifeScope().Add(button.Clicked.Connect(offer.click));
    else
        StartOnClick(view.LifeScope(), {&button}, [this, id = offer.id] { return ShowOfferPopup(id); });
    hud_.PlayArrival(view);
}

Flow<> LeftHudController::ShowOfferPopup(std::string offerId) {
    OfferPackData data{std::move(offerId), "MainWindow", true};
    co_await navigator_.ShowWindow<IOfferPackWindow>(data);
}

}  // namespace mapwright
