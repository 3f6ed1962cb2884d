#include "features/offers/ui/OfferCommands.h"

#include "engine/flow/Commands.h"
#include "features/offers/controller/OfferController.h"
#include "features/offers/controller/OfferPurchaseService.h"
#include "features/offers/ui/OfferWindowController.h"
#include "services/core/session/RuntimeVariables.h"
#include "services/query/Query.h"
#include "world/economy/ExpectDone.h"

namespace mapwright {
namespace {

const OfferInfo& OfferOf(const OfferController& offers, const std::string& name) {
    auto* offer = From(offers.Offers()).FirstOrDefault([&](auto& own) { return own.offerId.ends_with(name); });
    if (!offer || name.empty()) throw Commands::Error(fmt::format("No offer is called \"{}\"", name));
    return *offer;
}

Flow<> Buy(OfferPurchaseService& purchases, std::string offerId) { co_await purchases.TryBuyOffer(offerId, "cheat"); }

Flow<> ShowAny(OfferWindowController& windows) { co_await windows.TryShowRandomOffer("cheat", true); }

// The live offers by id, each with the seconds left, or null if it has no clock.
Json LiveOffers(const OfferController& offers) {
    Json::Members live;
    for (auto& offer : offers.SavedOffersBetweenSession())
        live.emplace_back(offer->Id(), offer->clock ? Json(offer->clock->SecondsLeft()) : Json());
    return Json::Object(std::move(live));
}

}  // namespace

void AddOfferCommands(Scope& scope, Commands& commands, OfferController& offers, OfferPurchaseService& purchases,
                      OfferWindowController& windows, RuntimeVariables& runtime) {
    scope.Add(commands.Add("offer", "ID", [&](const std::string& name) {
        auto& offer = OfferOf(offers, name);
        if (offers.SetNextOffer(OfferList{&offer}) != &offer)
            throw Commands::Error("It never starts, or the player has no inventory yet");
        offers.ForceShowSavedOffer();
    }));
    scope.Add(commands.Add("buy_offer", "ID", [&](const std::string& name) {
        auto& offer = OfferOf(offers, name);
        ExpectDone(offers.Check(offer));
        scope.Start(Buy(purchases, offer.offerId));
    }));
    scope.Add(commands.Add("stop_offer", "ID",
                           [&](const std::string& name) { offers.StopOffer(OfferOf(offers, name).offerId); }));
    scope.Add(commands.Add("show_offer", "", [&] { scope.Start(ShowAny(windows)); }));
    scope.Add(commands.Add("mute_offers", "0|1", [&](int isMuted) { runtime.areOffersMuted = isMuted != 0; }));
    scope.Add(commands.AddState("offers", [&] { return LiveOffers(offers); }));
}

}  // namespace mapwright
