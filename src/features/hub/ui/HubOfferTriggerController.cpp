#include "features/hub/ui/HubOfferTriggerController.h"

#include "engine/base/Random.h"
#include "features/hub/HubMarket.h"
#include "features/hub/advisors/HubAdvisorFeature.h"
#include "features/hub/ui/HubWindow.h"
#include "features/offers/controller/OfferController.h"
#include "features/rewards/ui/InventoryWindow.h"
#include "shell/ui/Navigator.h"

namespace mapwright {

namespace {
constexpr auto crystal = Constants::UserResource::Hub::SUMMONING_CRYSTAL;
}

void HubOfferTriggerController::Open(Scope& open) {
    for (auto& advisor : advisors_.Items()) {
        open.Add(advisor.OnUpgradeOrExistsChanged.Connect([this, &advisor] { OnAdvisorUpgrade(advisor); }));
        open.Add(advisor.cards.Added.Connect([this, &advisor] { OnAdvisorUpgrade(advisor); }));
    }
    open.Add(navigator_.WindowClose.Connect([this](Window& window) { OnWindowClosed(window); }));
    open.Add(signals_.Get<HubMarketPurchaseSignal>().Connect([this](const HubMarketPurchaseSignal& purchase) {
        if (purchase.itemGuid == crystal && offers_.IsDelayComplete()) isAdvisorSummoned_ = true;
    }));
    open.Add(
        advisors_.MinistryAdvisorAppointmentService.Appointed.Connect([this](const std::string&, ResourceId advisor) {
            if (auto* appointed = advisors_.TryGetItemByKey(advisor)) OnAdvisorAppointed(*appointed);
        }));
    if (auto* storage = wallet_.TryGetStorage(crystal))
        open.Add(storage->AddedOrRemoved.Connect([this](const StorageChange& change) {
            if (change.amount <= 0 && offers_.IsDelayComplete()) isAdvisorSummoned_ = true;
        }));
}

// Nobody needs cards of an advisor at the top level.
void HubOfferTriggerController::SetCurrentAdvisorOfferItem(const InventoryItem* advisor) {
    if (advisor && !advisor->IsMaxLevel()) currentAdvisorOfferItem_ = advisor;
}

// Prefers the rarest advisor, then the one with the highest level. Between equals, chance decides.
void HubOfferTriggerController::OnAdvisorUpgrade(const InventoryItem& advisor) {
    if (!offers_.IsDelayComplete() || advisor.IsMaxLevel()) return;
    auto rank = [](const InventoryItem& item) { return std::pair(ToWeight(item.settings.itemRarity), item.Level()); };
    auto* current = currentAdvisorOfferItem_;
    if (!current || current->IsMaxLevel() || rank(advisor) > rank(*current) ||
        (rank(advisor) == rank(*current) && Random::Range(0, 2) == 1))
        SetCurrentAdvisorOfferItem(&advisor);
}

// A player who has appointed an advisor to a ministry may want one of the next rarity.
void HubOfferTriggerController::OnAdvisorAppointed(const InventoryItem& advisor) {
    if (!offers_.IsDelayComplete()) return;
    const auto rarity = advisor.settings.itemRarity;
    if (rarity == Rarity::Legendary) return SetCurrentAdvisorOfferItem(&advisor);
    SetCurrentAdvisorOfferItem(advisors_.GetRandomCard(FromWeight(ToWeight(rarity) + 1)));
}

void HubOfferTriggerController::OnWindowClosed(const Window& window) {
    const bool isCheck = dynamic_cast<const HubWindow*>(&window) || dynamic_cast<const InventoryWindow*>(&window);
    if (!isCheck || !offers_.IsDelayComplete()) return;
    TryShowOffer();
    isAdvisorSummoned_ = false;
    currentAdvisorOfferItem_ = nullptr;
}

void HubOfferTriggerController::TryShowOffer() {
    auto& config = hubOffers_.Config();
    if (hubOffers_.CurrentHubOffersCount() >= config.MaxHubOffersCount) return;
    auto tryCreate = [&](ResourceId advisor) {
        auto* offer = From(config.Offers).FirstOrDefault([=](auto& offer) { return offer.Advisor() == advisor; });
        if (!offer || hubOffers_.IsRunning(offer->offerInfo.offerId)) return false;
        hubOffers_.TryCreateOffer(*offer, OfferShowing::AlsoWindow);
        return true;
    };
    const bool isPackCreated = isAdvisorSummoned_ && tryCreate({});
    auto* advisor = currentAdvisorOfferItem_;
    if (!isPackCreated && advisor && !advisor->IsMaxLevel()) tryCreate(advisor->Key());
}

}  // namespace mapwright
