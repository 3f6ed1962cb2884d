#include "features/level_features/boosters/BoosterFeature.h"

#include "features/rewards/inventory/InventoryItem.h"
#include "services/core/lifecycle/GuideStatus.h"
#include "services/persistence/SaveService.h"
#include "services/wrapper/KwoWrapperGameConfig.h"
#include "world/connections/DragCamera.h"
#include "world/economy/ChangeTransferIntervalCommand.h"
#include "world/map/MapRules.h"

namespace mapwright {
namespace {

float MultiplierOf(const BoosterRules& rules, float withoutItem) {
    return rules.multiplierItem ? rules.multiplierItem->CurrentBonus() : withoutItem;
}

int DurationOf(const BoosterRules& rules, const BoosterSettings& settings) {
    return rules.durationItem ? RoundHalfEven<int>(rules.durationItem->CurrentBonus()) : settings.speedBoostTimeSecond;
}

}  // namespace

BoosterFeature::BoosterFeature(const BoosterRules& rules, const BoosterSettings& settings,
                               const KwoWrapperGameConfig& config, const Map& map, const MapRules& mapRules,
                               Buildings& buildings, EconomyBonuses& bonuses, const GuideStatus& guides,
                               SaveService& saves, const DragCamera* camera)
    : rules_(rules),
      settings_(settings),
      config_(config),
      map_(map),
      mapRules_(mapRules),
      buildings_(buildings),
      bonuses_(bonuses),
      guides_(guides),
      saves_(saves),
      camera_(camera),
      speed_(BoosterKind::Speed, rules.speedBoosterTime, MultiplierOf(rules, settings.speedMultiplier),
             DurationOf(rules, settings), BoosterMaxCount()),
      income_(BoosterKind::Income, rules.incomeBoosterTime, MultiplierOf(rules, settings.extraMoneyMultiplier),
              DurationOf(rules, settings), BoosterMaxCount()) {}

void BoosterFeature::Initialize() {
    if (auto* item = rules_.multiplierItem)
        running_.Add(item->OnUpgradeOrExistsChanged.Connect([this] { TakeMultiplier(); }));
    if (auto* item = rules_.durationItem)
        running_.Add(item->OnUpgradeOrExistsChanged.Connect([this] { TakeDuration(); }));
    bonuses_.incomeBoost = [this](const Building& city) {
        return IsActiveMultiplier() && CanHandleBoost(city) ? income_.Multiplier() : 1;
    };
    bonuses_.resourcesMoveBoost = [this](const Building& sender) -> std::optional<float> {
        if (!IsActiveSpeedBoost() || !CanHandleBoost(sender)) return std::nullopt;
        return settings_.speedResourcesMoveMultiplier;
    };
}

void BoosterFeature::StartLogic() {
    Push();
    running_.Add(buildings_.Advanced.Connect([this](double seconds) {
        const bool isHeldByLesson = guides_.IsAnyGuideStarted() && camera_ && !camera_->IsCameraMoveAvailable();
        if (isHeldByLesson || !second_.IsOver(seconds)) return;
        CountDown(speed_);
        CountDown(income_);
    }));
}

void BoosterFeature::Dispose() {
    running_.End();
    bonuses_.incomeBoost = EconomyBonuses().incomeBoost;
    bonuses_.resourcesMoveBoost = EconomyBonuses().resourcesMoveBoost;
}

int BoosterFeature::BoosterMaxCount() const { return config_.boosterMaxCount; }

bool BoosterFeature::CanHandleBoost(const Building& building) const {
    return mapRules_.IsPlayers(map_.At(building.hex));
}

void BoosterFeature::Activate(Booster& booster) {
    booster.lifeTime_ += static_cast<float>(booster.Duration());
    booster.SetDuration(booster.Duration(), BoosterMaxCount());
    if (&booster == &speed_) Push();
    OnBoosterEnabled.Raise(booster);
    saves_.Commit();
}

void BoosterFeature::DebugSetSpeed(int multiplier) {
    speed_.multiplier_ = static_cast<float>(multiplier);
    Push();
    for (auto& building : buildings_.All())
        building.connectable.transferInterval = Connectable().transferInterval / speed_.multiplier_;
    OnUpdateItems.Raise();
}

void BoosterFeature::CountDown(Booster& booster) {
    if (!booster.IsBoostActive()) return;
    booster.lifeTime_ = std::max(booster.lifeTime_ - 1, 0.f);
    // Among rivals the player may have captured a producer within this second.
    if (&booster == &speed_ && (!IsActiveSpeedBoost() || mapRules_.owners == HexOwners::PlayerAndRivals)) Push();
    CountedDown.Raise(booster);
}

// Producers that are hurried already learn of it with the next push.
void BoosterFeature::TakeMultiplier() {
    speed_.multiplier_ = income_.multiplier_ = rules_.multiplierItem->CurrentBonus();
    bonuses_.speedBoost = speed_.CurrentMultiplier();
    OnUpdateItems.Raise();
}

void BoosterFeature::TakeDuration() {
    for (auto* booster : {&speed_, &income_}) booster->SetDuration(DurationOf(rules_, settings_), BoosterMaxCount());
    Push();
    OnUpdateItems.Raise();
}

void BoosterFeature::Push() {
    const float multiplier = bonuses_.speedBoost = speed_.CurrentMultiplier();
    const bool isChanged = std::exchange(lastMultiplier_, multiplier) != multiplier;
    if (!isChanged && mapRules_.owners == HexOwners::PlayerOnly) return;
    ChangeTransferIntervals(buildings_, bonuses_);
    for (auto& building : buildings_.All())
        if (building.generator && CanHandleBoost(building)) building.generator->speedMultiplier = multiplier;
}

}  // namespace mapwright
