#include "features/events/battle_pass/ui/BattlePassBoostOfferController.h"

#include "engine/base/Log.h"
#include "features/events/battle_pass/ui/BattlePassBuyWindows.h"
#include "features/events/battle_pass/ui/BattlePassWindow.h"
#include "features/offers/catalogue/VisualOfferSettings.h"
#include "features/offers/controller/OfferController.h"
#include "services/core/session/RuntimeVariables.h"
#include "shell/ui/FreeScreen.h"
#include "shell/ui/LeftHudController.h"

namespace mapwright {

BattlePassBoostOfferController::BattlePassBoostOfferController(BattlePassEvent& event,
                                                               const ActiveBattlePassState& state,
                                                               const CoinBattlePass& coins, const BattlePassInfo& info,
                                                               OfferController& offers, LeftHudController& leftHud,
                                                               Navigator& navigator, FreeScreen& screen,
                                                               RuntimeVariables& runtime, Scope& scene)
    : state_(state),
      coins_(coins),
      info_(info),
      offers_(offers),
      leftHud_(leftHud),
      navigator_(navigator),
      screen_(screen),
      runtime_(runtime) {
    scope_.EndWith(scene);
    scope_.Add(event.StateChange.Connect([this] { AddBoostOfferButton(); }));
    scope_.Add(navigator.WindowClose.Connect([this](Window& window) {
        if (dynamic_cast<BattlePassWindow*>(&window)) scope_.Start(OfferAfterPassWindow());
    }));
    AddBoostOfferButton();
}

void BattlePassBoostOfferController::AddBoostOfferButton() {
    auto& offerId = info_.Settings().boostOfferId;
    if (!IsBoostOnSale() || leftHud_.FindItem(offerId)) return;
    const auto offer = offers_.GetOrCreateOffer(offerId);
    if (!offer) return Log::Error("BattlePassBoostOfferController", "Didn't find booster offer");

    HudOffer item{.id = offerId, .clock = offer->clock, .isLimited = true, .isAdditional = true};
    if (offer->visual && offer->visual->mainScreenOfferSettings) {
        item.icon = offer->visual->mainScreenOfferSettings->icon;
        item.background = offer->visual->mainScreenOfferSettings->background;
    }
    item.click = [this] {
        if (IsBoostOnSale()) scope_.Start(ShowBoostWindow());
    };
    if (leftHud_.TrackOffer(item) != TrackResult::Done)
        Log::Error("BattlePassBoostOfferController", "Couldn't create left hud item");
}

// The first time after a launch it doesn't wait for the pause between offers.
Flow<> BattlePassBoostOfferController::OfferAfterPassWindow() {
    co_await EndOfFrame();  // the window is still on its way out
    if (!IsBoostOnSale() || !offers_.GetOrCreateOffer(info_.Settings().boostOfferId)) co_return;
    if (runtime_.isBattlePassOfferForceShown && !offers_.IsDelayComplete()) co_return;
    if (!screen_.TryTakeTurn(Interruption::Offer)) co_return;
    runtime_.isBattlePassOfferForceShown = true;
    co_await ShowBoostWindow();
}

Flow<> BattlePassBoostOfferController::ShowBoostWindow() {
    co_await navigator_.ShowWindowIfNotOpen<BattlePassBoostBuyWindow>();
}

}  // namespace mapwright
