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

// The catalogue knows these two windows by other names than their classes.
std::string_view CatalogueNameOf(const Window& window) {
    const std::string_view id = window.Row().id;
    if (id == "GoalWindow") return "GoalPopupProvider";
    return id == "OfflineEarningWindow" ? "OfflineEarningsPopup" : id;
}

auto TriggersOf(const OfferInfo& offer, OfferTriggersId id) {
    return From(offer.offerTriggers).Where([id](const OfferTrigger& trigger) { return trigger.id == id; });
}

}  // namespace

OfferTriggerController::OfferTriggerController(OfferController& offers, const OfferSettingsProvider& catalogue,
                                               GuideStatus& guides, const Map& map, Buildings& buildings,
                                               InventoryFeature& inventory, Navigator& navigator,
                                               GameStateDataLayer& gameState, RuntimeVariables& runtime,
                                               Signals& signals, RewardService& rewards, MapSectors& sectors,
                                               Scope& scene)
    : offers_(offers),
      catalogue_(catalogue),
      guides_(guides),
      map_(map),
      buildings_(buildings),
      inventory_(inventory),
      navigator_(navigator),
      gameState_(gameState),
      runtime_(runtime) {
    scope_.EndWith(scene);
    Initialize(signals, rewards, sectors);
}

template <class... Args, class Handler>
void OfferTriggerController::Listen(Event<Args...>& event, Handler handler) {
    scope_.Add(event.Connect([this, handler](const Args&... args) {
        if (!runtime_.areOffersMuted) handler(args...);
    }));
}

void OfferTriggerController::Initialize(Signals& signals, RewardService& rewards, MapSectors& sectors) {
    Listen(signals.Get<InterstitialShowSignal>(), [this](auto& ad) {
        if (ad.result && !runtime_.isDebugBuild && (!interstitialRun_ || interstitialRun_->IsOver()))
            interstitialRun_ = scope_.Start(ProcessInterstitialTriggers());
    });
    Listen(signals.Get<RewardedAdShowSignal>(), [this](auto& ad) {
        if (ad.result) OnRewardShow();
    });
    Listen(signals.Get<UpgradeBuildingSignal>(), [this](auto& upgrade) {
        if (upgrade.building.Type() == BuildingTypes::City)
            ProposeAndCreate(catalogue_.GetOffersWithTrigger(CityUpgradeTrigger));
    });
    Listen(signals.Get<NotEnoughResourceOnUpgradeSignal>(), [this](auto& lack) {
        if (auto* offer = OfferOfItem(lack.itemId, NotEnoughCardsOnUpgradeTrigger)) ProposeAndCreate({offer});
    });
    Listen(rewards.ChestOpened, [this](auto loot) { OnChestOpen(loot); });
    Listen(guides_.OnGuideCompleted, [this](auto guide) { OnGuideComplete(guide); });
    Listen(sectors.SectorUnlocked, [this](int sector) { scope_.Start(ProcessSectorUnlockedTriggers(sector)); });
    Listen(navigator_.WindowClose, [this](const Window& window) { OnWindowClose(window); });
}

void OfferTriggerController::ShowGameStartOffer() {
    if (runtime_.areOffersMuted) return;
    auto* chosen = offers_.SetNextOffer(catalogue_.GetOffersWithTrigger(GameStartTrigger));
    if (offers_.TryCreateSavedOffer() || !chosen || !offers_.FindSavedOffer(chosen->offerId)) return;
    const bool isStarterPackDue = !runtime_.isStarterPackShown && gameState_->canShowStarterPack;
    if (chosen->offerType != OfferType::StarterPack || isStarterPackDue) ShowAgain(*chosen);
}

void OfferTriggerController::ProposeAndCreate(const OfferList& offers) {
    if (offers.empty()) return;
    offers_.SetNextOffer(offers);
    offers_.TryCreateSavedOffer();
}

void OfferTriggerController::ShowAgain(const OfferInfo& offer) {
    offers_.SetNextOffer(&offer);
    offers_.ForceShowSavedOffer();
}

const OfferInfo* OfferTriggerController::OfferOfItem(ResourceId item, OfferTriggersId trigger) const {
    auto* offer = catalogue_.GetOfferByItemID(item);
    return offer && offer->HasTrigger(trigger) ? offer : nullptr;
}

void OfferTriggerController::OnWindowClose(const Window& window) {
    if (!guides_.IsAnyGuideStarted())
        ProposeAndCreate(catalogue_.GetOffersWithTrigger(WindowCloseTrigger, CatalogueNameOf(window)));
}

// The cards for what the new sector makes.
Flow<> OfferTriggerController::ProcessSectorUnlockedTriggers(int sector) {
    co_await Until([this] { return !guides_.IsAnyGuideStarted(); });
    if (!CountOpenedSector()) co_return;
    for (auto hex : map_.GetHexesForSector(sector)) {
        auto* building = buildings_.TryGetBuilding(hex);
        if (!building || !IsProducer(building->Type())) continue;
        auto* item = inventory_.TryGetItemByResource(building->data->producedResource);
        if (auto* offer = item ? OfferOfItem(item->Key(), SectorUnlockedTrigger) : nullptr) ProposeAndCreate({offer});
    }
}

// Every trigger counts the sector, and the last one says whether there have been enough.
bool OfferTriggerController::CountOpenedSector() const {
    bool areEnough = false;
    for (auto& offer : catalogue_.Offers())
        for (auto& trigger : TriggersOf(offer, SectorUnlockedTrigger))
            areEnough = ++trigger.countOpenedSectors >= trigger.count;
    return areEnough;
}

Flow<> OfferTriggerController::ProcessInterstitialTriggers() {
    co_await navigator_.AwaitAllWindowsClose();
    const auto offers = catalogue_.GetOffersWithTrigger(InterstitialTrigger);
    if (std::ranges::count(offers, OfferType::NoAds, &OfferInfo::offerType) == 0) co_return ProposeAndCreate(offers);
    if (runtime_.isNoAdsShown || gameState_->isNoAds) co_return;
    offers_.ForceStartDelay();
    gameState_->isNoAdsButtonAvailable = true;
    co_await navigator_.ShowWindow<INoAdsWindow>();
    runtime_.isNoAdsShown = true;
}

void OfferTriggerController::OnRewardShow() {
    auto offers = catalogue_.GetOffersWithTrigger(RewardTrigger);
    std::erase_if(offers, [](const OfferInfo* offer) {
        return !TriggersOf(*offer, RewardTrigger).Any([](auto& own) { return !own.showOnce || !own.isShowed; });
    });
    auto* chosen = offers_.SetNextOffer(offers);
    if (!chosen || !chosen->HasTrigger(RewardTrigger)) return;
    for (auto& trigger : TriggersOf(*chosen, RewardTrigger)) trigger.isShowed = true;
    if (!offers_.TryCreateSavedOffer() && offers_.FindSavedOffer(chosen->offerId)) ShowAgain(*chosen);
}

void OfferTriggerController::OnGuideComplete(std::string_view guide) {
    const auto offers = catalogue_.GetOffersWithTrigger(AfterGuideTrigger, guide);
    if (offers.empty()) return;
    auto* chosen = offers_.SetNextOffer(offers);
    const bool hasStarted = offers_.TryCreateSavedOffer();
    if (!chosen || chosen->offerType != OfferType::StarterPack) return;
    gameState_->canShowStarterPack = true;
    if (!hasStarted) ShowAgain(*chosen);
}

void OfferTriggerController::OnChestOpen(std::span<const RewardData> loot) {
    CancelAll();
    const int opened = ++gameState_->openChestsCount;
    auto isDue = [opened](const OfferTrigger& trigger) { return trigger.count != 0 && opened % trigger.count == 0; };
    for (auto& offer : catalogue_.Offers())
        if (TriggersOf(offer, EveryNChestsTrigger).Any(isDue) && !offers_.FindSavedOffer(offer.offerId))
            offers_.SetNextOffer(&offer);

    for (auto& cards : CombineItems(loot)) {
        auto* item = inventory_.TryGetItemByKey(cards.Guid);
        const bool isNew = item && item->Level() == 0 && item->cards.Count() == cards.Amount;
        if (isNew) offers_.SetNextOffer(OfferOfItem(cards.Guid, NewItemFromChestTrigger));
    }
    chestWait_.EndWith(scope_);
    chestWait_.Start(CreateWhenWindowsClose());
}

// The chest's own window has closed, and the cards that came with it may not have opened theirs.
Flow<> OfferTriggerController::CreateWhenWindowsClose() {
    co_await AwaitWhatFollows(navigator_);
    offers_.TryCreateSavedOffer();
}

}  // namespace mapwright
