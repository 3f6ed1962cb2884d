#include "features/hub/HubConfig.h"

#include <algorithm>

#include "services/core/ids/ContentNames.h"
#include "services/core/resources/KnownResources.h"
#include "services/query/Query.h"
#include "services/wrapper/KwoWrapperGameConfig.h"
#include "services/wrapper/ReadDocument.h"

namespace mapwright {
namespace {

constexpr Limits seconds = countable;

bool IsUsableBuilding(const HubBuildingSettingsData& building, std::string_view guid) {
    auto isUsable = [](const HubBuildngLevelSettings& upgrade) {
        return upgrade.nextLevel > 0 && upgrade.upgradeTimeInSeconds > 0 &&
               Constants::UserResource::IsGlobalResource(upgrade.currency);
    };
    return building.guid == guid && !building.upgrades.empty() && std::ranges::all_of(building.upgrades, isUsable);
}

// A table by levels needs an entry for each that the building can reach.
template <class Entry>
bool Covers(const std::vector<Entry>& table, const HubBuildingSettingsData& building) {
    return std::ssize(table) >= std::max(building.MaxLevel(), 1);
}

bool IsUsableReward(ResourceId id, Amount amount) { return KindOf(id) != ResourceKind::Unknown && amount > 0; }

bool IsUsableMarketOffer(const HubMarkerOffer& offer) {
    return IsUsableReward(offer.guid, offer.amount) &&
           Constants::UserResource::IsGlobalResource(offer.price.currency) && offer.price.amount > 0 &&
           offer.salePercent >= 0 && offer.salePercent < 1;
}

}  // namespace

// --- What its parts are

void HubBuildingBlockLevelSettings::Fields(RecordFields& field) {
    field("buildingGuid", buildingGuid);
    field("buildingLevel", buildingLevel, countable);
}

void HubBuildngLevelSettings::Fields(RecordFields& field) {
    field("nextLevel", nextLevel, countable);
    field("currency", currency);
    field("amount", amount, countable);
    field("upgradeTimeInSeconds", upgradeTimeInSeconds, seconds);
    field("blockBuildings", blockBuildings);
}

void HubBuildingSettingsData::Fields(RecordFields& field) {
    field("guid", guid);
    field("startLevel", startLevel, countable);
    field("requiredTownhallLevelToOpen", requiredTownhallLevelToOpen, countable);
    field("upgrades", upgrades);
}

const HubBuildngLevelSettings* HubBuildingSettingsData::TryGetUpgradesData(int level) const {
    return From(upgrades).FirstOrDefault([=](auto& upgrade) { return upgrade.nextLevel == level; });
}

int HubBuildingSettingsData::MaxLevel() const {
    int level = startLevel;
    while (TryGetNextUpgrade(level)) ++level;
    return level;
}

void HubMineBuildingSettingsData::Fields(RecordFields& field) {
    field("currency", currency);
    field("capacity", capacity);
    field("productionSpeed", productionSpeed);
}

void HubShrineBuildingSettingsData::Fields(RecordFields& field) {
    field("x1SummonPrice", x1SummonPrice, countable);
    field("x10SummonPrice", x10SummonPrice, countable);
    field("summonCrystalToCrystalExchangeRate", summonCrystalToCrystalExchangeRate, countable);
    field("guaranteedLegendaryAdvisorOpenCount", guaranteedLegendaryAdvisorOpenCount, countable);
    field("uncommonDropRate", uncommonDropRate);
    field("rareDropRate", rareDropRate);
    field("epicDropRate", epicDropRate);
    field("legendaryDropRate", legendaryDropRate);
    field("hubAdvisorsDropSequence", hubAdvisorsDropSequence);
}

PriceAward HubMarkerOffer::PriceWithSale() const {
    const auto full = static_cast<float>(price.amount);
    return {price.currency, RoundHalfEven(full - salePercent * full)};
}

void HubMarkerOffer::Fields(RecordFields& field) {
    field("id", id);
    field("guid", guid);
    field("amount", amount, countable);
    field("dailyPurchaseLimit", dailyPurchaseLimit, countable);
    field("marketLevel", marketLevel, countable);
    field("salePercent", salePercent);
    field("price", price);
}

void HubMarketBuildingSettingsData::Fields(RecordFields& field) { field("hubMarketOffers", hubMarketOffers); }
void HubAcademyBuildingSettingsData::Fields(RecordFields& field) { field("maxAdvisorsLevel", maxAdvisorsLevel); }

// --- Buildings

void HubMineBuildingSetting::Fields(RecordFields& field) {
    field("buildingSettingsData", buildingSettingsData);
    field("mineData", mineData);
}

bool HubMineBuildingSetting::IsUsable() const {
    return Covers(mineData.capacity, buildingSettingsData) && Covers(mineData.productionSpeed, buildingSettingsData) &&
           Constants::UserResource::IsGlobalResource(mineData.currency) &&
           std::ranges::all_of(mineData.capacity, [](auto capacity) { return capacity > 0; }) &&
           std::ranges::all_of(mineData.productionSpeed, [](float speed) { return speed >= 0; });
}

void HubShrineBuildingSetting::Fields(RecordFields& field) {
    field("buildingSettingsData", buildingSettingsData);
    field("shrineData", shrineData);
}

// What an unknown entry of the sequence would give can't be granted, and the player has paid for it.
bool HubShrineBuildingSetting::IsUsable() const {
    auto& shrine = shrineData;
    auto covers = [&](auto* rates) { return Covers(*rates, buildingSettingsData); };
    return std::ranges::all_of(std::array{&shrine.uncommonDropRate, &shrine.rareDropRate, &shrine.epicDropRate,
                                          &shrine.legendaryDropRate},
                               covers) &&
           shrine.x1SummonPrice > 0 && shrine.x10SummonPrice > 0 && shrine.summonCrystalToCrystalExchangeRate > 0 &&
           shrine.guaranteedLegendaryAdvisorOpenCount > 0 && !shrine.hubAdvisorsDropSequence.empty() &&
           std::ranges::all_of(shrine.hubAdvisorsDropSequence,
                               [](auto& drop) { return IsUsableReward(drop.Guid, drop.Amount); });
}

void HubShopBuildingSetting::Fields(RecordFields& field) {
    field("buildingSettingsData", buildingSettingsData);
    field("marketData", marketData);
}

bool HubShopBuildingSetting::IsUsable() const {
    auto& sets = marketData.hubMarketOffers;
    return !sets.empty() && std::ranges::all_of(sets, [](auto& set) {
        return !set.empty() && std::ranges::all_of(set, IsUsableMarketOffer);
    });
}

void HubAcademyBuildingSetting::Fields(RecordFields& field) {
    field("buildingSettingsData", buildingSettingsData);
    field("academyData", academyData);
}

bool HubAcademyBuildingSetting::IsUsable() const {
    return Covers(academyData.maxAdvisorsLevel, buildingSettingsData) &&
           std::ranges::all_of(academyData.maxAdvisorsLevel, [](int level) { return level > 0; });
}

// --- Advisors

void HubAdvisorItemLevelSettings::Fields(RecordFields& field) {
    field("id", id);
    field("bonus", bonus);
    field("elixirCount", elixirCount, countable);
    field("cardCount", cardCount, countable);
}

void MinistryBonusLevel::Fields(RecordFields& field) {
    field("id", id);
    field("bonus", bonus);
}

void HubAdvisorItemUpgradeInfo::Fields(RecordFields& field) {
    field("id", id);
    field("ministryId", ministryId);
    field("levels", levels);
    field("ministryBonusLevels", ministryBonusLevels);
    if (Json derived; field.Reading()) field("HasMinistryBonus", derived);
}

bool HubAdvisorItemUpgradeInfo::IsUsable() const {
    return KindOf(id) == ResourceKind::Advisor && !levels.empty() &&
           (!HasMinistryBonus() || ministryBonusLevels.size() >= levels.size());
}

void HubAdvisorConfig::Fields(RecordFields& field) {
    field("advisors", advisors);
    field("advisorsExchangeInfo", advisorsExchangeInfo);
}

bool HubAdvisorConfig::IsUsable() const {
    std::vector<ResourceId> ids;
    for (auto& advisor : advisors) ids.push_back(advisor.id);
    std::ranges::sort(ids);
    return !advisors.empty() && std::ranges::adjacent_find(ids) == ids.end() &&
           std::ranges::all_of(advisors, &HubAdvisorItemUpgradeInfo::IsUsable);
}

// --- Offers

std::vector<RewardData> HubOfferReward::AllRewards() const {
    std::vector<RewardData> rewards;
    for (auto& resource : Resources)
        if (resource.count > 0) rewards.push_back({resource.resourcesId, resource.count + resource.extraCount});
    for (auto& card : Cards)
        if (card.count > 0) rewards.push_back({card.cardId, card.count});
    return rewards;
}

void HubOfferReward::Fields(RecordFields& field) {
    field("Cards", Cards);
    field("Resources", Resources);
    field("Multiplier", Multiplier);
}

void HubOfferInfo::Fields(RecordFields& field) {
    field("offerInfo", offerInfo);
    field("offerRewards", offerRewards);
}

const HubOfferInfo* HubOfferConfig::TryGetOfferInfo(std::string_view offerId) const {
    return From(Offers).FirstOrDefault([=](auto& offer) { return offer.offerInfo.offerId == offerId; });
}

bool HubOfferConfig::IsUsable() const {
    return std::ranges::all_of(Offers, [](auto& offer) {
        auto& info = offer.offerInfo;
        return !info.offerId.empty() && info.offerDurationSeconds > 0 && info.offerBuyType != OfferBuyType::None;
    });
}

void HubOfferConfig::Fields(RecordFields& field) {
    field("MaxHubOffersCount", MaxHubOffersCount, countable);
    field("Offers", Offers);
}

// --- The document

void HubConfig::Fields(RecordFields& field) {
    field("IsFeatureActive", IsFeatureActive);
    field("CountSectorToActivate", CountSectorToActivate, countable);
    field("RewardedSkipTime", RewardedSkipTime, seconds);
    field("CrystalsToSecondsExchangeRate", CrystalsToSecondsExchangeRate, seconds);
    field("TownHallBuildingData", TownhallBuildingData);
    field("CrystalMineBuildingData", CrystalMineBuildingData);
    field("ElixirMineBuildingData", ElixirMineBuildingData);
    field("ShrineBuildingData", ShrineBuildingData);
    field("MarketBuildingData", MarketBuildingData);
    field("AcademyBuildingData", AcademyBuildingData);
    field("HubOfferConfig", HubOfferConfig);
    field("HubAdvisorConfig", HubAdvisorConfig);
}

std::array<const HubBuildingSettingsData*, 6> HubConfig::GetAllBuildings() const {
    return {&TownhallBuildingData,
            &CrystalMineBuildingData.buildingSettingsData,
            &ElixirMineBuildingData.buildingSettingsData,
            &ShrineBuildingData.buildingSettingsData,
            &MarketBuildingData.buildingSettingsData,
            &AcademyBuildingData.buildingSettingsData};
}

bool HubConfig::IsUsable() const {
    using namespace Constants::Hub;
    constexpr std::array ids{TOWN_HALL_ID, CRYSTAL_MINE_ID, ELIXIR_MINE_ID, SHRINE_ID, MARKET_ID, ACADEMY_ID};
    auto isUsable = [](auto* building, auto id) { return IsUsableBuilding(*building, id); };
    return std::ranges::equal(GetAllBuildings(), ids, isUsable) && CrystalsToSecondsExchangeRate > 0 &&
           CrystalMineBuildingData.IsUsable() && ElixirMineBuildingData.IsUsable() && ShrineBuildingData.IsUsable() &&
           MarketBuildingData.IsUsable() && AcademyBuildingData.IsUsable() && HubAdvisorConfig.IsUsable() &&
           HubOfferConfig.IsUsable();
}

HubConfigProvider::HubConfigProvider(const KwoWrapperGameConfig& config, const Files& files)
    : config_(ReadTunedOrShipped<HubConfig>(config.hubConfigJson, files, "hubConfigJson", &HubConfig::IsUsable)) {}

}  // namespace mapwright
