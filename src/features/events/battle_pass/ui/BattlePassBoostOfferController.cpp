#include "features/events/battle_pass/ui/BattlePassBoostOfferController.h"

#include "engine/base/Log.h"
#include "features/events/battle_pass/ui/BattlePassBuyWindows.h"
#include "features/events/battle_pass/ui/BattlePassWindow.h"
#include "features/offers/catalogue/VisualOfferSettings.h"
#include "features/offers/controller/OfferController.h"
#include "services/core/session/RuntimeVariables.h"
#include "shell/ui/FreeScreen.h"
#include "shell/ui/LeftHudController.h"
#include "shell/ui/SecondTaps.h"

namespace mapwright {

BattlePassBoostOfferController::BattlePassBoostOfferController(const Services& services) : services_(services) {
    scope_.EndWith(services.scene);
    scope_.Add(services.event.StateChange.Connect([this] { AddBoostOfferButton(); }));
    scope_.Add(services.navigator.WindowClose.Connect([this](Window& window) {
        if (dynamic_cast<BattlePassWindow*>(&window)) scope_.Start(OfferAfterPassWindow());
    }));
    AddBoostOfferButton();
}

void BattlePassBoostOfferController::AddBoostOfferButton() {
    auto& offerId = services_.info.Settings().boostOfferId;
    if (!IsBoostOnSale() || services_.leftHud.FindItem(offerId)) return;
    const auto offer = services_.offers.GetOrCreateOffer(offerId);
    if (!offer) return Log::Error("BattlePassBoostOfferController", "Didn't find booster offer");

    HudOffer item{.id = offerId, .clock = offer->clock, .isLimited = true, .isAdditional = true};
    if (offer->visual && offer->visual->mainScreenOfferSettings) {
        item.icon = offer->visual->mainScreenOfferSettings->icon;
        item.background = offer->visual->mainScreenOfferSettings->background;
    }
    item.click = [this] {
        if (IsBoostOnSale()) scope_.Start(ShowBoostWindow());
    };
    if (services_.leftHud.TrackOffer(item) != TrackResult::Done)
        Log::Error("BattlePassBoostOfferController", "Couldn't create left hud item");
}

// The first time after the game was started, this ignores the pause between offers.
Flow<> BattlePassBoostOfferController::OfferAfterPassWindow() {
    co_await EndOfFrame();  // the window is still closing
    const auto isDue = [this] {
        const auto offer = services_.offers.GetOrCreateOffer(services_.info.Settings().boostOfferId);
        return IsBoostOnSale() && offer && services_.offers.MayOpenByItself(offer->info) &&
               (!services_.runtime.isBattlePassOfferForceShown || services_.offers.IsDelayComplete());
    };
    if (!co_await services_.screen.TakeTurnAtRest(Interruption::Offer, isDue)) co_return;
    services_.runtime.isBattlePassOfferForceShown = true;
    const auto window = co_await services_.navigator.ShowWindow<BattlePassBoostBuyWindow>();
    auto& price = window->node.Find("Buy");
    price.ActiveScope().Start(IgnoreHastyTaps(price, 1));  // it comes unasked
}

Flow<> BattlePassBoostOfferController::ShowBoostWindow() {
    co_await services_.navigator.ShowWindowIfNotOpen<BattlePassBoostBuyWindow>();
}

}  // namespace mapwright
