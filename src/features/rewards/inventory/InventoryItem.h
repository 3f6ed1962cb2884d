#pragma once
#include <string>

#include "engine/flow/Event.h"
#include "features/rewards/inventory/InventoryItemUpgradeInfo.h"
#include "features/rewards/inventory/InventorySettings.h"
#include "services/core/catalogues/BoosterSettings.h"

namespace mapwright {

// The cards of one item. They come and go through the GlobalInventoryStorage.
class InventoryCardStorage {
public:
    explicit InventoryCardStorage(Amount amount) : amount_(amount) {}
    Amount Count() const { return amount_; }

    Event<Amount> AddedOrRemoved;  // with the change; the stack holds the new count
    Event<Amount> Added;

private:
    friend class GlobalInventoryStorage;
    Amount amount_;
};

// An item or an advisor: its level and its cards. At level 0 the player doesn't own it yet.
class InventoryItem {
public:
    // The table has at least one level.
    InventoryItem(const InventoryItemSettings& settings, InventoryItemUpgradeInfo table, int level, Amount cardCount,
                  const BoosterSettings& boosters = {});

    ResourceId Key() const { return settings.guid; }
    int Level() const { return level_; }
    bool Exists() const { return level_ > 0; }
    bool IsReceived() const { return Exists() || cards.Count() > 0; }
    int MaxLevel() const { return upgradeInfo.MaxLevel(); }
    bool IsMaxLevel() const { return upgradeInfo.IsMaxLevel(level_); }
    int LevelUpPrice() const { return upgradeInfo.StepFrom(level_).starsCount; }
    int CardLevelUpPrice() const { return upgradeInfo.StepFrom(level_).cardCount; }

    // The number in the table: a factor, 1 without the item, or a chance or an addition, 0 without it.
    float CurrentMultiplierBonus() const { return MultiplierAt(level_); }
    float NextMultiplierBonus() const { return MultiplierAt(level_ + 1); }
    // That number less 1. The two booster items give the booster's whole multiplier, or its seconds.
    float CurrentBonus() const { return BonusAt(level_); }
    float NextBonus() const { return BonusAt(level_ + 1); }
    // The number in the table; of the booster items their multiplier or seconds.
    float CalculateBonusForLevel(int level) const;
    std::string GetBonusText(float value) const;  // "x1.5", "+150%", "10%" or "2m 30s"
    // The level that an offer of cards promises; stars don't count.
    int CalculateLevelWithExtraCards(Amount cardsHeld, Amount extraCards) const;

    // These check and take nothing; the InventoryUpgradeService does.
    void LevelUp();
    void RemoveFromInventory();

    const InventoryItemSettings& settings;
    const InventoryItemUpgradeInfo upgradeInfo;
    InventoryCardStorage cards;

    Event<InventoryItem&> OnExistsOnlyChanged;
    Event<> OnUpgradeOnly;
    Event<InventoryItem&> OnUpgradeOrExistsChanged;  // after either

private:
    // The watches and the bag of cards add their part to what there is; the factor of a plain item is of the whole.
    enum class Kind { Plain, Addition, InvestorCrystalChance, BoosterMultiplier, BoosterDuration };

    bool IsBooster() const { return kind_ == Kind::BoosterMultiplier || kind_ == Kind::BoosterDuration; }
    float MultiplierAt(int level) const;
    float BonusAt(int level) const;
    float Scaled(float base, int level) const;

    int level_;
    Kind kind_ = Kind::Plain;
    float base_ = 1;
};

}  // namespace mapwright
