#include "features/rewards/inventory/InventoryItem.h"

#include <fmt/format.h>

#include <algorithm>
#include <array>

#include "services/core/texts/NumberText.h"

namespace mapwright {
namespace {

std::string WithUpToTwoDecimals(float value) {
    constexpr int digitsOfAFloat = 7;
    return ToDecimalText(std::round(value * 100) / 100, digitsOfAFloat);
}

}  // namespace

InventoryItem::InventoryItem(const InventoryItemSettings& settings, InventoryItemUpgradeInfo table, int level,
                             Amount cardCount, const BoosterSettings& boosters)
    : settings(settings),
      upgradeInfo(std::move(table)),
      cards(std::max<Amount>(cardCount, 0)),
      level_(std::max(level, 0)) {
    constexpr std::array additions{InventoryItemTypes::COIN_WATCH, InventoryItemTypes::STAR_WATCH,
                                   InventoryItemTypes::BAG_WITH_CARDS};
    if (std::ranges::count(additions, settings.itemType) > 0) kind_ = Kind::Addition;
    if (settings.itemType == InventoryItemTypes::INVESTOR_CRYSTAL_CHANCE) kind_ = Kind::InvestorCrystalChance;
    if (settings.itemType == InventoryItemTypes::SPEED_BOOSTER_MULTIPLIER) {
        kind_ = Kind::BoosterMultiplier;
        base_ = boosters.speedMultiplier;
    }
    if (settings.itemType == InventoryItemTypes::SPEED_BOOSTER_DURATION) {
        kind_ = Kind::BoosterDuration;
        base_ = static_cast<float>(boosters.speedBoostTimeSecond);
    }
}

float InventoryItem::Scaled(float base, int level) const {
    const int beyond = std::max(level - MaxLevel(), 0);
    return base * upgradeInfo.levels[std::clamp(level, 1, MaxLevel()) - 1].bonus +
           static_cast<float>(upgradeInfo.infiniteBonusPerLevelIncrement * beyond);
}

float InventoryItem::MultiplierAt(int level) const {
    if (level > 0) return Scaled(1, level);
    return kind_ == Kind::InvestorCrystalChance || kind_ == Kind::Addition ? 0 : 1;
}

float InventoryItem::CalculateBonusForLevel(int level) const {
    if (!IsBooster()) return MultiplierAt(level);
    return level < 1 && !Exists() ? base_ : Scaled(base_, level);
}

float InventoryItem::BonusAt(int level) const { return CalculateBonusForLevel(level) - (IsBooster() ? 0.f : 1.f); }

std::string InventoryItem::GetBonusText(float value) const {
    if (kind_ == Kind::BoosterDuration) return ToTimeWithWords(Truncate(value));
    if (kind_ == Kind::InvestorCrystalChance) return WithUpToTwoDecimals(value * 100) + "%";
    if (kind_ == Kind::Addition) return fmt::format("+{}%", WithUpToTwoDecimals(value * 100));
    return "x" + WithUpToTwoDecimals(value);
}

int InventoryItem::CalculateLevelWithExtraCards(Amount cardsHeld, Amount extraCards) const {
    Amount left = AddSaturated(cardsHeld, extraCards);
    int level = level_;
    auto price = [&] { return upgradeInfo.StepFrom(level).cardCount; };
    for (; level < MaxLevel() && price() < left; ++level) left -= price();
    if (!upgradeInfo.isInfinite || level < MaxLevel()) return std::max(level, level_ + 1);
    for (; left > 0 && price() > 0; ++level) left -= price();
    return level;
}

void InventoryItem::LevelUp() {
    if (level_++ == 0)
        OnExistsOnlyChanged.Raise(*this);
    else
        OnUpgradeOnly.Raise();
    OnUpgradeOrExistsChanged.Raise(*this);
}

void InventoryItem::RemoveFromInventory() {
    level_ = 0;
    OnExistsOnlyChanged.Raise(*this);
    OnUpgradeOrExistsChanged.Raise(*this);
}

}  // namespace mapwright
