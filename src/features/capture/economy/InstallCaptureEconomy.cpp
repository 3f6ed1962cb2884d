#include "engine/base/Log.h"
#include "engine/data/AuthoredFile.h"
#include "features/capture/CaptureAnalyticsNames.h"
#include "features/capture/economy/CtMapCoins.h"
#include "features/capture/economy/CtShopPackManager.h"
#include "features/capture/economy/CtSoftUpgradesRecord.h"
#include "features/capture/record/CtConfigProvider.h"
#include "features/capture/record/CtDataLayer.h"
#include "features/level_features/LevelFeaturesAnalyticsNames.h"
#include "features/level_features/boosters/BoosterFeature.h"
#include "features/level_features/investor/InvestorFeature.h"
#include "features/level_features/soft_upgrades/SoftUpgradesService.h"
#include "features/offers/controller/OfferController.h"
#include "features/rewards/inventory/InventoryItem.h"
#include "features/rewards/inventory/InventoryRepository.h"
#include "features/rewards/names/RewardsAnalyticsNames.h"
#include "services/core/ids/ContentNames.h"
#include "services/core/lifecycle/Lifecycle.h"
#include "world/economy/GpmService.h"
#include "world/economy/OpenHexCommand.h"
#include "world/economy/PriceIncrementDataLayer.h"
#include "world/economy/WalletService.h"

namespace mapwright {
namespace {

BoosterRules BoostersOfEvent(Container& scene) {
    auto& event = scene.Get<CtDataLayer>();
    return {.speedBoosterTime = event->speedBoosterTime,
            .incomeBoosterTime = event->incomeBoosterTime,
            .doProducersChangeHands = true};
}

// The event's investor brings only coins, so entries for anything else are left out.
InvestorRules InvestorOfEvent(Container& scene) {
    auto info = scene.Get<CtConfigProvider>().Config().investorConfig;
    std::erase_if(info.rewardInfo, [](auto& entry) {
        const bool isCoin = Constants::UserResource::IsCoin(entry.Currency());
        if (!isCoin) Log::Warning("CtInvestor", "The event's investor can't bring {}", entry.Currency());
        return !isCoin;
    });
    auto makeOffer = [least = static_cast<float>(info.minCoinAmount), &wallet = scene.Get<WalletService>(),
                      &income = scene.Get<IGpmService>(),
                      &increments = scene.Get<PriceIncrementDataLayer>()](const InvestorRewardInfo& entry) {
        const Amount raw = RoundHalfEven(entry.value * static_cast<float>(income.Gpm()));
        const Amount amount = Truncate(std::max(static_cast<float>(raw), increments.GetInvestorMinValue() * least));
        return InvestorRewardData{.RewardInfo = entry, .ActiveRewardsWithBonus = {{wallet.Coin().Resource(), amount}}};
    };
    return {.info = std::move(info),
            .source = CtConstants::AnalyticsPlacements::INVESTOR,
            .makeOffer = makeOffer,
            .adPlacement = CtConstants::AnalyticsPlacements::EventAd(Constants::AdsPlacements::INVESTOR_REWARDED),
            .isTakenAtOnce = true};
}

SoftUpgradeCatalogue UpgradesOfEvent(Container& scene) {
    const auto& level = scene.Get<LevelData>().name;
    return SoftUpgradeCatalogue::Load({.levelName = level,
                                       .tuned = scene.Get<CtConfigProvider>().Config().softUpgradesConfig.Write(),
                                       .address = Constants::Path::CtSoftUpgradeRelativePath(level),
                                       .currency = CtConstants::Resource::BOOK},
                                      scene.Get<Files>());
}

// A pack of tools is offered only while a building on the map can use one of them.
bool HelpsAnybody(const OfferInfo& offer, const InventoryRepository& inventory, const Buildings& buildings,
                  const ResourceSettingsProvider& resources) {
    if (offer.offerType != OfferType::UniversalPack) return true;
    return std::ranges::any_of(buildings.All(), [&](const Building& building) {
        auto* product =
            IsProducer(building.Type()) ? resources.TryGetResourceType(building.data->producedResource) : nullptr;
        return product && std::ranges::any_of(offer.AllCardIds(), [&](ResourceId card) {
                   auto* item = inventory.TryGetItemByKey(card);
                   return item && item->settings.BoostsBuildings() &&
                          item->settings.resourceProductionTypeBlock == product->productionType;
               });
    });
}

// In the event, packs of tools have clocks of their own; all other offers share theirs with the main map.
OfferRules OffersOfEvent(Container& scene) {
    auto clockId = [](const OfferInfo& offer) {
        return offer.offerType == OfferType::UniversalPack
                   ? CtConstants::AnalyticsPlacements::EventPlacement(offer.offerId)
                   : offer.offerId;
    };
    auto isOfUse = [&inventory = scene.Get<InventoryRepository>(), &buildings = scene.Get<Buildings>(),
                    &resources = scene.Get<ResourceSettingsProvider>()](const OfferInfo& offer) {
        return HelpsAnybody(offer, inventory, buildings, resources);
    };
    return {.clockId = clockId, .isOfUse = isOfUse};
}

// Updates the bonuses after each capture, since upgrades only speed up the player's own buildings.
void FollowOwners(SoftUpgradesService& upgrades, Signals& signals, Scope& scope) {
    scope.Add(signals.Get<CtMapOpenTileSignal>().Connect([&upgrades] { upgrades.ApplyToProducers(); }));
}

}  // namespace

// Installs the main map's economy with the event's data, without the interface.
void InstallCaptureEconomyRules(Container& scene) {
    scene.BindResultOf(BoostersOfEvent);
    FEATURE(InstallBoosterFeature)(scene);

    scene.BindResultOf(InvestorOfEvent);
    FEATURE(InstallInvestorFeature)(scene);

    scene.Keep(ReadAuthoredFile<CtMapCoinSettings>(scene.Get<Files>(), "Assets/Settings/CtMapCoins.json", "CtMapCoins"))
        .As<MapCoinsSettings>();
    scene.Bind<CtMapCoinRules>().As<IMapCoinRules>();
    FEATURE(InstallMapCoinsFeature)(scene);
    scene.Bind<CtMapCoinThieves>();
    AddStep(scene, Phase::Tick, anywhere, &CtMapCoinThieves::Tick);

    scene.BindResultOf(UpgradesOfEvent);
    scene.Bind<CtSoftUpgradesRecord>().As<ISoftUpgradesRecord>();
    FEATURE(InstallSoftUpgradeFeature)(scene);
    AddStep(scene, Phase::Initialize, "SoftUpgradesService", &SoftUpgradesService::Restore);
    AddStep(scene, Phase::StartLogic, "SoftUpgradesService", FollowOwners);
}

void InstallCaptureEconomy(Container& scene) {
    InstallCaptureEconomyRules(scene);
    FEATURE(InstallBoosterUi)(scene);
    FEATURE(InstallInvestorButton)(scene);
    FEATURE(InstallMapCoinUi)(scene);

    FEATURE(InstallOfflineIncomeFeature)(scene);
    FEATURE(InstallMainBonusTime)(scene);

    scene.BindResultOf(OffersOfEvent);

    AddStep(scene, Phase::Initialize, "CtShopPackManager", &CtShopPackManager::Initialize);
}

}  // namespace mapwright
