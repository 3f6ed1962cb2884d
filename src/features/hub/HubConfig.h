#pragma once
#include <array>

#include "features/offers/catalogue/OfferInfo.h"
#include "features/rewards/inventory/ResourceExchange.h"
#include "services/core/resources/PriceAward.h"

// The document `hubConfigJson`, as tuned or as shipped: buildings, advisors and offers of the hub village. Its readable
// ids become resource ids when it is read. `tools/content/hub_config.py` writes the shipped document.
namespace mapwright {

class Files;
class Sieve;
struct KwoWrapperGameConfig;

struct HubBuildingBlockLevelSettings {
    std::string buildingGuid;
    int buildingLevel = 0;

    void Fields(RecordFields& field);
};

// The upgrade that takes a building to `nextLevel` from the level below.
struct HubBuildngLevelSettings {
    int nextLevel = 0;
    ResourceId currency;
    int amount = 0;
    std::int64_t upgradeTimeInSeconds = 0;
    std::vector<HubBuildingBlockLevelSettings> blockBuildings;  // levels that other buildings must reach first

    PriceAward Price() const { return {currency, amount}; }
    void Fields(RecordFields& field);
};

struct HubBuildingSettingsData {
    std::string guid;
    int startLevel = 0;
    std::vector<HubBuildngLevelSettings> upgrades;
    int requiredTownhallLevelToOpen = 0;

    // Both return nullptr if there is no such upgrade. Without a next one, the building is at its top level.
    const HubBuildngLevelSettings* TryGetNextUpgrade(int currentLevel) const {
        return TryGetUpgradesData(currentLevel + 1);
    }
    const HubBuildngLevelSettings* TryGetUpgradesData(int level) const;
    int MaxLevel() const;

    void Fields(RecordFields& field);
};

struct HubMineBuildingSettingsData {
    ResourceId currency;
    std::vector<std::int64_t> capacity;  // by level, level 1 first
    std::vector<float> productionSpeed;  // units per second

    void Fields(RecordFields& field);
};

struct HubShrineBuildingSettingsData {
    std::int64_t x1SummonPrice = 10, x10SummonPrice = 95;
    std::int64_t summonCrystalToCrystalExchangeRate = 2;
    int guaranteedLegendaryAdvisorOpenCount = 30;
    std::vector<RewardData> hubAdvisorsDropSequence;
    std::vector<float> uncommonDropRate, rareDropRate, epicDropRate, legendaryDropRate;  // percent, by level

    void Fields(RecordFields& field);
};

struct HubMarkerOffer {
    int id = 0;
    ResourceId guid;
    Amount amount = 0;
    int dailyPurchaseLimit = 0;
    int marketLevel = 0;
    float salePercent = 0;  // a part of 1
    PriceAward price;

    int NormalizedSalePercent() const { return static_cast<int>(salePercent * 100.f); }
    PriceAward PriceWithSale() const;

    void Fields(RecordFields& field);
};

struct HubMarketBuildingSettingsData {
    std::vector<std::vector<HubMarkerOffer>> hubMarketOffers;  // a set for each day, in turn

    void Fields(RecordFields& field);
};

struct HubAcademyBuildingSettingsData {
    std::vector<int> maxAdvisorsLevel;  // by level

    void Fields(RecordFields& field);
};

struct HubMineBuildingSetting {
    HubBuildingSettingsData buildingSettingsData;
    HubMineBuildingSettingsData mineData;

    bool IsUsable() const;
    void Fields(RecordFields& field);
};

struct HubShrineBuildingSetting {
    HubBuildingSettingsData buildingSettingsData;
    HubShrineBuildingSettingsData shrineData;

    bool IsUsable() const;
    void Fields(RecordFields& field);
};

struct HubShopBuildingSetting {
    HubBuildingSettingsData buildingSettingsData;
    HubMarketBuildingSettingsData marketData;

    bool IsUsable() const;
    void Fields(RecordFields& field);
};

struct HubAcademyBuildingSetting {
    HubBuildingSettingsData buildingSettingsData;
    HubAcademyBuildingSettingsData academyData;

    bool IsUsable() const;
    void Fields(RecordFields& field);
};

// A level of an advisor, and what it costs to reach it.
struct HubAdvisorItemLevelSettings {
    int id = 0;
    float bonus = 1;
    int elixirCount = 0, cardCount = 0;

    void Fields(RecordFields& field);
};

struct MinistryBonusLevel {
    int id = 0;
    float bonus = 1;

    void Fields(RecordFields& field);
};

struct HubAdvisorItemUpgradeInfo {
    ResourceId id;
    std::string ministryId;                               // empty if the advisor has no ministry of their own
    std::vector<HubAdvisorItemLevelSettings> levels;      // level 1 first
    std::vector<MinistryBonusLevel> ministryBonusLevels;  // if there is a ministry; the last also for higher levels

    bool HasMinistryBonus() const { return !ministryId.empty(); }
    bool IsUsable() const;
    void Fields(RecordFields& field);
};

struct HubAdvisorConfig {
    std::vector<HubAdvisorItemUpgradeInfo> advisors;  // windows sort them; this order only decides between equals
    ResourceExchange advisorsExchangeInfo;

    bool Has(ResourceId advisor) const;
    void Fields(RecordFields& field);
};

struct HubOfferReward {
    std::vector<CardOffer> Cards;
    std::vector<ResourceOffer> Resources;
    float Multiplier = 1;  // of what an advisor's next level costs

    std::vector<RewardData> AllRewards() const;
    void Fields(RecordFields& field);
};

struct HubOfferInfo {
    OfferInfo offerInfo;
    HubOfferReward offerRewards;

    // The advisor that the offer is about; an empty id for a pack of resources.
    ResourceId Advisor() const { return offerRewards.Cards.empty() ? ResourceId() : offerRewards.Cards.front().cardId; }

    void Fields(RecordFields& field);
};

struct HubOfferConfig {
    int MaxHubOffersCount = 0;
    std::vector<HubOfferInfo> Offers;

    const HubOfferInfo* TryGetOfferInfo(std::string_view offerId) const;  // or nullptr
    void Fields(RecordFields& field);
};

struct HubConfig {
    bool IsFeatureActive = false;
    int CountSectorToActivate = 0;  // how many sectors the player must have opened, over all levels
    std::int64_t RewardedSkipTime = 0;
    std::int64_t CrystalsToSecondsExchangeRate = 0;  // seconds that a crystal buys
    mapwright::HubAdvisorConfig HubAdvisorConfig;
    mapwright::HubOfferConfig HubOfferConfig;
    HubBuildingSettingsData TownhallBuildingData;
    HubMineBuildingSetting CrystalMineBuildingData, ElixirMineBuildingData;
    HubShrineBuildingSetting ShrineBuildingData;
    HubShopBuildingSetting MarketBuildingData;
    HubAcademyBuildingSetting AcademyBuildingData;

    std::array<const HubBuildingSettingsData*, 6> GetAllBuildings() const;
    void Sift(const Sieve& sieve);
    // Whether the game can run with it: no table is too short, and nothing that the game divides by is 0.
    bool IsUsable() const;
    void Fields(RecordFields& field);
};

// The tuned settings of the village, read once per scene. If even the shipped document is unusable, the constructor
// throws and the map doesn't start.
class HubConfigProvider {
public:
    HubConfigProvider(const KwoWrapperGameConfig& config, const Files& files);

    const HubConfig* operator->() const { return &config_; }
    const HubConfig& operator*() const { return config_; }

private:
    const HubConfig config_;
};

}  // namespace mapwright
