#pragma once
#include <string>

#include "engine/flow/Event.h"
#include "features/rewards/inventory/InventoryItemUpgradeInfo.h"
#include "features/rewards/inventory/InventorySettings.h"
#include "services/core/catalogues/BoosterSettings.h"

namespace mapwright {

// The cards of one item. Only the GlobalInventoryStorage adds and removes them.
class InventoryCardStorage {
public:
    explicit InventoryCardStorage(Amount amount) : amount_(amount) {}
    Amount Count() const { return amount_; }

    Event<Amount> AddedOrRemoved;  // with the change, which `Count` already includes
    Event<Amount> Added;

private:
    friend class GlobalInventoryStorage;
    Amount amount_;
};

// An item or an advisor: its level and its cards. At level 0 the player doesn't own it yet.
class InventoryItem {
public:
    // The table must have at least one level.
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

    // The bonus as the upgrade table lists it. Until the player owns the item, a factor is 1, and a chance or an
    // addition is 0.
    float CurrentMultiplierBonus() const { return MultiplierAt(level_); }
    float NextMultiplierBonus() const { return MultiplierAt(level_ + 1); }
    // The listed bonus minus 1. For the two booster items, the booster's whole multiplier or its duration in seconds.
    float CurrentBonus() const { return BonusAt(level_); }
    float NextBonus() const { return BonusAt(level_ + 1); }
    // The listed bonus. For the two booster items, the booster's whole multiplier or its duration in seconds.
    float CalculateBonusForLevel(int level) const;
    std::string GetBonusText(float value) const;  // "x1.5", "+150%", "10%" or "2m 30s"
    // Returns the level that an offer of cards promises, regardless of the price in stars.
    int CalculateLevelWithExtraCards(Amount cardsHeld, Amount extraCards) const;

    // These neither check nor charge anything: the InventoryUpgradeService does.
    void LevelUp();
    void RemoveFromInventory();

    const InventoryItemSettings& settings;
    const InventoryItemUpgradeInfo upgradeInfo;
    InventoryCardStorage cards;

    Event<InventoryItem&> OnExistsOnlyChanged;
    Event<> OnUpgradeOnly;
    Event<InventoryItem&> OnUpgradeOrExistsChanged;  // after either

private:
    // The watches and the bag of cards add a share to an amount (Addition); a plain item multiplies it.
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
