#include "features/hub/HubConfig.h"

#include <algorithm>
#include <set>

#include "services/core/ids/ContentNames.h"
#include "services/core/resources/KnownResources.h"
#include "services/query/Query.h"
#include "services/wrapper/KwoWrapperGameConfig.h"
#include "services/wrapper/ReadTunedOrShipped.h"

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

// The ids of buildings are listed only in the code, so they are checked here.
void ReadBuildingId(RecordFields& field, std::string_view name, std::string& id) {
    field(name, id);
    if (field.Reading() && std::ranges::count(Constants::Hub::allHubBuildingsId, id) == 0) Slips::NoteUnknown(id);
}

// A table by level needs an entry for each level that the building can reach.
template <class Entry>
bool Covers(const std::vector<Entry>& table, const HubBuildingSettingsData& building) {
    return std::ssize(table) >= std::max(building.MaxLevel(), 1);
}

// A price of 0 is valid: the offer is then a gift.
bool HasUsablePrice(const HubMarkerOffer& offer) {
    return Constants::UserResource::IsGlobalResource(offer.price.currency) && offer.price.amount >= 0 &&
           offer.salePercent >= 0 && offer.salePercent <= 1;
}

}  // namespace

// --- Parts of the document

void HubBuildingBlockLevelSettings::Fields(RecordFields& field) {
    ReadBuildingId(field, "buildingGuid", buildingGuid);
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
    ReadBuildingId(field, "guid", guid);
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

bool HubShrineBuildingSetting::IsUsable() const {
    auto& shrine = shrineData;
    auto covers = [&](auto* rates) { return Covers(*rates, buildingSettingsData); };
    return std::ranges::all_of(std::array{&shrine.uncommonDropRate, &shrine.rareDropRate, &shrine.epicDropRate,
                                          &shrine.legendaryDropRate},
                               covers) &&
           shrine.x1SummonPrice > 0 && shrine.x10SummonPrice > 0 && shrine.summonCrystalToCrystalExchangeRate > 0 &&
           shrine.guaranteedLegendaryAdvisorOpenCount > 0 && !shrine.hubAdvisorsDropSequence.empty();
}

void HubShopBuildingSetting::Fields(RecordFields& field) {
    field("buildingSettingsData", buildingSettingsData);
    field("marketData", marketData);
}

bool HubShopBuildingSetting::IsUsable() const { return !marketData.hubMarketOffers.empty(); }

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

bool HubAdvisorItemUpgradeInfo::IsUsable() const { return KindOf(id) == ResourceKind::Advisor && !levels.empty(); }

void HubAdvisorConfig::Fields(RecordFields& field) {
    field("advisors", advisors);
    field("advisorsExchangeInfo", advisorsExchangeInfo);
}

bool HubAdvisorConfig::Has(ResourceId advisor) const {
    return From(advisors).Any([=](auto& info) { return info.id == advisor; });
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

void HubConfig::Sift(const Sieve& sieve) {
    std::set<ResourceId> ids;
    sieve.Keep("HubAdvisorConfig.advisors", HubAdvisorConfig.advisors,
               [&](auto& advisor) { return advisor.IsUsable() && ids.insert(advisor.id).second; });

    // The player pays for these things, so each must be something that can be granted.
    auto isGranted = [&](ResourceId id) {
        const auto kind = KindOf(id);
        return kind == ResourceKind::Advisor ? HubAdvisorConfig.Has(id) : kind != ResourceKind::Unknown;
    };
    sieve.Keep("hubAdvisorsDropSequence", ShrineBuildingData.shrineData.hubAdvisorsDropSequence,
               [&](auto& drop) { return isGranted(drop.Guid) && drop.Amount > 0; });
    auto& sets = MarketBuildingData.marketData.hubMarketOffers;
    for (auto& set : sets)
        sieve.Keep("hubMarketOffers", set,
                   [&](auto& offer) { return isGranted(offer.guid) && offer.amount > 0 && HasUsablePrice(offer); });
    sieve.Keep("hubMarketOffers", sets, [](auto& set) { return !set.empty(); });
    sieve.Keep("HubOfferConfig.Offers", HubOfferConfig.Offers, [&](auto& offer) {
        auto& [info, rewards] = offer;
        // An advisor's pack needs no amounts if it grows with the price of the next level.
        const bool growsWithLevel = !rewards.Cards.empty() && rewards.Multiplier > 0;
        return !info.offerId.empty() && info.offerDurationSeconds > 0 && info.offerBuyType != OfferBuyType::None &&
               (growsWithLevel || !rewards.AllRewards().empty()) &&
               std::ranges::all_of(rewards.Cards, isGranted, &CardOffer::cardId) &&
               std::ranges::all_of(rewards.Resources, isGranted, &ResourceOffer::resourcesId);
    });
}

bool HubConfig::IsUsable() const {
    using namespace Constants::Hub;
    constexpr std::array ids{TOWN_HALL_ID, CRYSTAL_MINE_ID, ELIXIR_MINE_ID, SHRINE_ID, MARKET_ID, ACADEMY_ID};
    auto isUsable = [](auto* building, auto id) { return IsUsableBuilding(*building, id); };
    return std::ranges::equal(GetAllBuildings(), ids, isUsable) && CrystalsToSecondsExchangeRate > 0 &&
           CrystalMineBuildingData.IsUsable() && ElixirMineBuildingData.IsUsable() && ShrineBuildingData.IsUsable() &&
           MarketBuildingData.IsUsable() && AcademyBuildingData.IsUsable() && !HubAdvisorConfig.advisors.empty() &&
           !HubAdvisorConfig.advisorsExchangeInfo.cardToCrystal.rates.empty();  // or surplus cards would be lost
}

HubConfigProvider::HubConfigProvider(const KwoWrapperGameConfig& config, const Files& files)
    : config_(ReadTunedOrShipped<HubConfig>(config, files, "hubConfigJson", &HubConfig::IsUsable)) {}

}  // namespace mapwright
