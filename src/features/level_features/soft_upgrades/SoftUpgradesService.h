#pragma once
#include <ranges>
#include <unordered_map>

#include "engine/flow/Event.h"
#include "features/level_features/soft_upgrades/SoftUpgradeItem.h"
#include "world/economy/Refusal.h"
#include "world/levels/analytics/AnalyticsDataAggregator.h"

namespace mapwright {

class ISoftUpgradesRecord;
class SaveService;
struct EconomyBonuses;

// The upgrades that the player buys for one level, stage by stage, and their effects on its economy. Each of the two
// maps provides its own catalogue and record.
class SoftUpgradesService : public IProgressSource {
public:
    struct Services {
        const SoftUpgradeCatalogue& catalogue;
        ISoftUpgradesRecord& record;
        WalletService& wallet;
        SaveService& saves;
        const Map& map;
        const MapRules& rules;
        Buildings& buildings;
        EconomyBonuses& bonuses;
    };
    explicit SoftUpgradesService(const Services& services);
    ~SoftUpgradesService() override;

    void Restore();     // reads what is bought from the record
    void StartLogic();  // applies what is bought

    // These follow the order of the catalogue. An item counts as bought when all its stages are.
    const std::vector<SoftUpgradeItem>& AllUpgrades() const { return items_; }
    auto GetBoughtUpgrades() const { return items_ | std::views::filter(&SoftUpgradeItem::IsBought); }
    auto GetNotBoughtUpgrades() const { return items_ | std::views::filter(std::not_fn(&SoftUpgradeItem::IsBought)); }
    int LevelSoftUpgradesCount() const;  // of stages
    int BoughtCount() const;             // of stages
    bool CanAnyUpgradeBeBought() const;

    bool IsItemFree(int id) const;
    bool CanPurchase(const SoftUpgradeItem& item) const { return Check(item).IsDone(); }
    Refusal Check(const SoftUpgradeItem& item) const;
    // Pays for the next stage of one of the items above, applies it and commits.
    Refusal TryBuyItem(const SoftUpgradeItem& item);
    // Makes the next `amount` stages free, except those that cost crystals. The caller commits.
    void SetNextItemsFree(int amount);

    // The total bonuses of what is bought, in percent.
    int GetTradeBonusAll() const { return Sum(UpgradeType::TradeBonusAll); }
    int GetTradeBonusForResource(ResourceId resource) const { return Sum(UpgradeType::TradeBonusResource, resource); }
    int GetMapCoinsBonus() const { return Sum(UpgradeType::MapCoin); }
    int InvestorBonus() const { return Sum(UpgradeType::Investor); }
    int GetMaxTradeBonusForResource(ResourceId resource) const;  // with the next stage of every item

    // Applies speed upgrades to the player's producers, and removes them from all others. Call this when a producer
    // changes hands.
    void ApplyToProducers();

    void Describe(ProgressFigures& figures) const override {
        figures.boughtSoftUpgrades = static_cast<int>(std::ranges::distance(GetBoughtUpgrades()));
    }

    Event<const SoftUpgradeItem&> Buy;  // a stage is bought, but not all of its effects apply yet
    Event<> UpgradeApplied;             // after that; and at the start for each item with a bought stage
    Event<int> FreeUpgradeAdded;        // with the number that was asked for

private:
    int Sum(UpgradeType type, ResourceId resource = {}) const;
    void AddUp();
    void Apply();

    const Services services_;
    std::vector<SoftUpgradeItem> items_;
    std::unordered_map<ResourceId, int> sums_[NamesOf(UpgradeType{}).size()];  // every sale asks for one
};

}  // namespace mapwright
