#include "features/offers/ui/OfferTriggerController.h"

#include "features/rewards/RewardService.h"
#include "features/rewards/inventory/InventoryFeature.h"
#include "services/core/lifecycle/GuideStatus.h"
#include "services/core/session/RuntimeVariables.h"
#include "services/persistence/GameStateDataLayer.h"
#include "shell/ui/FreeScreen.h"
#include "shell/ui/ShopData.h"
#include "shell/ui/WindowTable.h"
#include "world/economy/AdsService.h"
#include "world/economy/Buildings.h"
#include "world/economy/GameplaySignals.h"
#include "world/map/MapSectors.h"

namespace mapwright {
namespace {

using enum OfferTriggersId;

auto TriggersOf(const OfferInfo& offer, OfferTriggersId id) {
    return From(offer.offerTriggers).Where([id](const OfferTrigger& trigger) { return trigger.id == id; });
}

}  // namespace

OfferTriggerController::OfferTriggerController(const Services& services) : services_(services) {
    scope_.EndWith(services.scene);
    auto& signals = services.signals;
    Listen(signals.Get<InterstitialShowSignal>(), [this](auto& ad) {
        if (ad.result && !services_.runtime.isDebugBuild && interstitialRun_.IsOver())
            interstitialRun_ = scope_.Start(ProcessInterstitialTriggers());
    });
    Listen(signals.Get<RewardedAdShowSignal>(), [this](auto& ad) {
        if (ad.result) OnRewardShow();
    });
    Listen(signals.Get<UpgradeBuildingSignal>(), [this](auto& upgrade) {
        if (upgrade.building.Type() == BuildingTypes::City)
            ProposeAndCreate(services_.catalogue.GetOffersWithTrigger(CityUpgradeTrigger));
    });
    Listen(signals.Get<NotEnoughResourceOnUpgradeSignal>(), [this](auto& lack) {
        if (auto* offer = OfferOfItem(lack.itemId, NotEnoughCardsOnUpgradeTrigger)) ProposeAndCreate({offer});
    });
    Listen(services.rewards.ChestOpened, [this](auto loot) { OnChestOpen(loot); });
    Listen(services.guides.OnGuideCompleted, [this](auto guide) { OnGuideComplete(guide); });
    Listen(services.sectors.SectorUnlocked,
           [this](int sector) { scope_.Start(ProcessSectorUnlockedTriggers(sector)); });
    Listen(services.navigator.WindowClose, [this](const Window& window) { OnWindowClose(window); });
}

template <class... Args, class Handler>
void OfferTriggerController::Listen(Event<Args...>& event, Handler handler) {
    scope_.Add(event.Connect([this, handler](const Args&... args) {
        if (!services_.runtime.areOffersMuted) handler(args...);
    }));
}

void OfferTriggerController::ShowGameStartOffer() {
    if (services_.runtime.areOffersMuted) return;
    auto* chosen = services_.offers.SetNextOffer(services_.catalogue.GetOffersWithTrigger(GameStartTrigger));
    if (services_.offers.TryCreateSavedOffer() || !chosen || !services_.offers.FindSavedOffer(chosen->offerId)) return;
    const bool isStarterPackDue = !services_.runtime.isStarterPackShown && services_.gameState->canShowStarterPack;
    if (chosen->offerType != OfferType::StarterPack || isStarterPackDue) ShowAgain(*chosen);
}

void OfferTriggerController::ProposeAndCreate(const OfferList& offers) {
    if (offers.empty()) return;
    services_.offers.SetNextOffer(offers);
    services_.offers.TryCreateSavedOffer();
}

void OfferTriggerController::ShowAgain(const OfferInfo& offer) {
    services_.offers.SetNextOffer(&offer);
    services_.offers.ForceShowSavedOffer();
}

const OfferInfo* OfferTriggerController::OfferOfItem(ResourceId item, OfferTriggersId trigger) const {
    auto* offer = services_.catalogue.GetOfferByItemID(item);
    return offer && offer->HasTrigger(trigger) ? offer : nullptr;
}

void OfferTriggerController::OnWindowClose(const Window& window) {
    if (!services_.guides.IsAnyGuideStarted())
        ProposeAndCreate(services_.catalogue.GetOffersWithTrigger(WindowCloseTrigger, window.Row().catalogueName));
}

// Proposes cards for what the new sector makes.
Flow<> OfferTriggerController::ProcessSectorUnlockedTriggers(int sector) {
    co_await Until([this] { return !services_.guides.IsAnyGuideStarted(); });
    if (!CountOpenedSector()) co_return;
    for (auto hex : services_.map.GetHexesForSector(sector)) {
        auto* building = services_.buildings.TryGetBuilding(hex);
        if (!building || !IsProducer(building->Type())) continue;
        auto* item = services_.inventory.TryGetItemByResource(building->data->producedResource);
        if (auto* offer = item ? OfferOfItem(item->Key(), SectorUnlockedTrigger) : nullptr) ProposeAndCreate({offer});
    }
}

// Every trigger counts the sector, and the last one decides whether enough have been unlocked.
bool OfferTriggerController::CountOpenedSector() const {
    bool areEnough = false;
    for (auto& offer : services_.catalogue.Offers())
        for (auto& trigger : TriggersOf(offer, SectorUnlockedTrigger))
            areEnough = ++trigger.countOpenedSectors >= trigger.count;
    return areEnough;
}

Flow<> OfferTriggerController::ProcessInterstitialTriggers() {
    co_await services_.navigator.AwaitAllWindowsClose();
    const auto offers = services_.catalogue.GetOffersWithTrigger(InterstitialTrigger);
    if (std::ranges::count(offers, OfferType::NoAds, &OfferInfo::offerType) == 0) co_return ProposeAndCreate(offers);
    const auto isDue = [this] { return !services_.runtime.isNoAdsShown && !services_.gameState->isNoAds; };
    if (!isDue()) co_return;
    services_.offers.ForceStartDelay();
    services_.gameState->isNoAdsButtonAvailable = true;
    if (!co_await services_.screen.AwaitTurn(Interruption::NoAdsOffer, isDue)) co_return;
    co_await services_.navigator.ShowWindow<INoAdsWindow>();
    services_.runtime.isNoAdsShown = true;
}

void OfferTriggerController::OnRewardShow() {
    auto offers = services_.catalogue.GetOffersWithTrigger(RewardTrigger);
    std::erase_if(offers, [](const OfferInfo* offer) {
        return !TriggersOf(*offer, RewardTrigger).Any([](auto& own) { return !own.showOnce || !own.isShowed; });
    });
    auto* chosen = services_.offers.SetNextOffer(offers);
    if (!chosen || !chosen->HasTrigger(RewardTrigger)) return;
    for (auto& trigger : TriggersOf(*chosen, RewardTrigger)) trigger.isShowed = true;
    if (!services_.offers.TryCreateSavedOffer() && services_.offers.FindSavedOffer(chosen->offerId)) ShowAgain(*chosen);
}

void OfferTriggerController::OnGuideComplete(std::string_view guide) {
    const auto offers = services_.catalogue.GetOffersWithTrigger(AfterGuideTrigger, guide);
    if (offers.empty()) return;
    auto* chosen = services_.offers.SetNextOffer(offers);
    const bool hasStarted = services_.offers.TryCreateSavedOffer();
    if (!chosen || chosen->offerType != OfferType::StarterPack) return;
    services_.gameState->canShowStarterPack = true;
    if (!hasStarted) ShowAgain(*chosen);
}

void OfferTriggerController::OnChestOpen(std::span<const RewardData> loot) {
    CancelAll();
    const int opened = ++services_.gameState->openChestsCount;
    auto isDue = [opened](const OfferTrigger& trigger) { return trigger.count != 0 && opened % trigger.count == 0; };
    for (auto& offer : services_.catalogue.Offers())
        if (TriggersOf(offer, EveryNChestsTrigger).Any(isDue) && !services_.offers.FindSavedOffer(offer.offerId))
            services_.offers.SetNextOffer(&offer);

    for (auto& cards : CombineItems(loot)) {
        auto* item = services_.inventory.TryGetItemByKey(cards.Guid);
        const bool isNew = item && item->Level() == 0 && item->cards.Count() == cards.Amount;
        if (isNew) services_.offers.SetNextOffer(OfferOfItem(cards.Guid, NewItemFromChestTrigger));
    }
    chestWait_.EndWith(scope_);
    chestWait_.Start(CreateWhenWindowsClose());
}

// The chest's window has closed, but the window for cards that were granted with it may not be open yet.
Flow<> OfferTriggerController::CreateWhenWindowsClose() {
    co_await AwaitWhatFollows(services_.navigator);
    services_.offers.TryCreateSavedOffer();
}

}  // namespace mapwright
