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

BoosterFeature::BoosterFeature(const Services& services)
    : services_(services),
      speed_(BoosterKind::Speed, services.rules.speedBoosterTime,
             MultiplierOf(services.rules, services.settings.speedMultiplier),
             DurationOf(services.rules, services.settings), BoosterMaxCount()),
      income_(BoosterKind::Income, services.rules.incomeBoosterTime,
              MultiplierOf(services.rules, services.settings.extraMoneyMultiplier),
              DurationOf(services.rules, services.settings), BoosterMaxCount()) {}

void BoosterFeature::Initialize() {
    if (auto* item = services_.rules.multiplierItem)
        running_.Add(item->OnUpgradeOrExistsChanged.Connect([this] { TakeMultiplier(); }));
    if (auto* item = services_.rules.durationItem)
        running_.Add(item->OnUpgradeOrExistsChanged.Connect([this] { TakeDuration(); }));
    services_.bonuses.incomeBoost = [this](const Building& city) {
        return IsActiveMultiplier() && CanHandleBoost(city) ? income_.Multiplier() : 1;
    };
    services_.bonuses.resourcesMoveBoost = [this](const Building& sender) -> std::optional<float> {
        if (!IsActiveSpeedBoost() || !CanHandleBoost(sender)) return std::nullopt;
        return services_.settings.speedResourcesMoveMultiplier;
    };
}

void BoosterFeature::StartLogic() {
    Push();
    running_.Add(services_.buildings.Advanced.Connect([this](double seconds) {
        if (IsHeldByLesson(seconds) || !second_.IsOver(seconds)) return;
        CountDown(speed_);
        CountDown(income_);
    }));
}

// Boosters keep working while a lesson pauses their countdown, so each lesson pauses it only for a while: players gain
// nothing by lingering in a lesson or coming back to it.
bool BoosterFeature::IsHeldByLesson(double seconds) {
    constexpr double mostSeconds = 20;
    const auto lesson = services_.guides.Guide();
    if (!isNew_ || lesson.empty() || !services_.camera || services_.camera->IsCameraMoveAvailable()) return false;
    if (holder_ != lesson) holder_ = lesson, secondsHeld_ = 0;
    secondsHeld_ += seconds;
    return secondsHeld_ <= mostSeconds;
}

void BoosterFeature::Dispose() {
    running_.End();
    services_.bonuses.incomeBoost = EconomyBonuses().incomeBoost;
    services_.bonuses.resourcesMoveBoost = EconomyBonuses().resourcesMoveBoost;
}

int BoosterFeature::BoosterMaxCount() const { return services_.config.boosterMaxCount; }

bool BoosterFeature::CanHandleBoost(const Building& building) const {
    return services_.mapRules.CountsAsPlayers(services_.map.At(building.hex));
}

void BoosterFeature::Activate(Booster& booster) {
    isNew_ = true;
    booster.lifeTime_ += static_cast<float>(booster.Duration());
    booster.SetDuration(booster.Duration(), BoosterMaxCount());
    if (&booster == &speed_) Push();
    OnBoosterEnabled.Raise(booster);
    services_.saves.Commit();
}

void BoosterFeature::DebugSetSpeed(int multiplier) {
    speed_.multiplier_ = static_cast<float>(multiplier);
    Push();
    for (auto& building : services_.buildings.All())
        building.connectable.transferInterval = Connectable().transferInterval / speed_.multiplier_;
    OnUpdateItems.Raise();
}

void BoosterFeature::CountDown(Booster& booster) {
    if (!booster.IsBoostActive()) return;
    booster.lifeTime_ = std::max(booster.lifeTime_ - 1, 0.f);
    if (&booster == &speed_ && (!IsActiveSpeedBoost() || services_.rules.doProducersChangeHands)) Push();
    CountedDown.Raise(booster);
}

void BoosterFeature::TakeMultiplier() {
    speed_.multiplier_ = income_.multiplier_ = services_.rules.multiplierItem->CurrentBonus();
    Push();
    OnUpdateItems.Raise();
}

void BoosterFeature::TakeDuration() {
    for (auto* booster : {&speed_, &income_})
        booster->SetDuration(DurationOf(services_.rules, services_.settings), BoosterMaxCount());
    Push();
    OnUpdateItems.Raise();
}

void BoosterFeature::Push() {
    const float multiplier = services_.bonuses.speedBoost = speed_.CurrentMultiplier();
    const bool isChanged = std::exchange(lastMultiplier_, multiplier) != multiplier;
    if (!isChanged && !services_.rules.doProducersChangeHands) return;
    ChangeTransferIntervals(services_.buildings, services_.bonuses);
    for (auto& building : services_.buildings.All())
        if (building.generator && CanHandleBoost(building)) building.generator->speedMultiplier = multiplier;
}

}  // namespace mapwright
