#include "features/hub/HubBuildingUpgradeService.h"

#include "features/hub/HubAnalyticsNames.h"
#include "services/core/ids/GuideNames.h"
#include "services/core/ids/ResourceIds.h"
#include "services/core/lifecycle/GuideStatus.h"
#include "services/core/session/IntervalTickService.h"
#include "services/persistence/SaveService.h"
#include "services/query/Query.h"
#include "world/economy/AdsService.h"
#include "world/economy/SkipTicketFeature.h"
#include "world/economy/WalletService.h"

namespace mapwright {

using namespace Constants::Analytics::Hub;

HubBuildingUpgradeService::HubBuildingUpgradeService(HubBuildingService& buildings, const HubConfigProvider& config,
                                                     WalletService& wallet, SaveService& saves, AdsService& ads,
                                                     const SkipTicketFeature& tickets, const GuideStatus& guides,
                                                     const TimeService& time, IntervalTickService& ticks)
    : buildings_(buildings),
      config_(config),
      wallet_(wallet),
      saves_(saves),
      ads_(ads),
      tickets_(tickets),
      guides_(guides),
      time_(time),
      ticks_(ticks) {}

void HubBuildingUpgradeService::Open(Scope& open) {
    // None has longer to run than its whole length, unless it was started by a clock that was wrong.
    for (auto* building : buildings_.Buildings)
        building->data.upgradeEndTime =
            std::min(building->data.upgradeEndTime, time_.GetCurrentTimeStamp() + GetUpgradeTime(*building));
    open.Add(ticks_.ClockTicked.Connect([this] { OnClockTicked(); }));
}

bool HubBuildingUpgradeService::WasUsed() {
    return From(buildings_.Buildings).Any([](auto* building) { return building->WasRaised(); });
}

void HubBuildingUpgradeService::OnClockTicked() {
    for (auto* building : buildings_.Buildings) {
        if (!building->data.isUpgrade) continue;
        const auto left = buildings_.GetRemainingUpgradeTime(*building);
        UpgradeTick.Raise(*building, left);
        if (left == 0) CompleteUpgrade(*building);
    }
}

// --- Starting

Refusal HubBuildingUpgradeService::Check(const HubBuilding& building) const {
    auto* upgrade = building.NextUpgrade();
    if (!upgrade || building.data.isUpgrade || TryGetBlockedBuilding(building)) return Refusal::NotAvailable;
    return wallet_.Check(upgrade->Price());
}

const HubBuildingBlockLevelSettings* HubBuildingUpgradeService::TryGetBlockedBuilding(
    const HubBuilding& building) const {
    auto* upgrade = building.NextUpgrade();
    return upgrade ? From(upgrade->blockBuildings).FirstOrDefault([&](auto& needed) { return !IsMet(needed); })
                   : nullptr;
}

bool HubBuildingUpgradeService::IsMet(const HubBuildingBlockLevelSettings& requirement) const {
    auto* building = buildings_.GetBuilding(requirement.buildingGuid);
    return (building ? building->Level() : 0) >= requirement.buildingLevel;
}

std::int64_t HubBuildingUpgradeService::GetUpgradeTime(const HubBuilding& building) const {
    auto* upgrade = building.NextUpgrade();
    return upgrade ? upgrade->upgradeTimeInSeconds : 0;
}

Refusal HubBuildingUpgradeService::TryStartUpgrade(HubBuilding& building) {
    if (auto refusal = wallet_.Pay(Check(building), Placements::BUILDING_UPGRADE); refusal.IsRefused()) return refusal;
    building.StartUpgrade(time_.GetCurrentTimeStamp() + GetUpgradeTime(building));
    UpgradeStarted.Raise(building);
    saves_.Commit();
    return Refusal::None;
}

// --- Its end, sooner or later

void HubBuildingUpgradeService::CompleteUpgrade(HubBuilding& building) {
    if (!building.data.isUpgrade) return;
    building.CompleteUpgrade();
    if (building == buildings_.townHall) {
        auto isOpened = [&](auto& other) { return other.settings.requiredTownhallLevelToOpen == building.Level(); };
        for (auto* other : buildings_.Buildings)
            if (isOpened(*other)) BuildingUnlock.Raise(*other);
    }
    UpgradeCompleted.Raise(building);
    saves_.Commit();
}

Amount HubBuildingUpgradeService::GetCrystalSkipCount(const HubBuilding& building) const {
    if (!building.data.isUpgrade) return 0;
    const auto seconds = static_cast<float>(buildings_.GetRemainingUpgradeTime(building));
    return std::max<Amount>(RoundHalfEven(seconds / static_cast<float>(config_->CrystalsToSecondsExchangeRate)), 1);
}

Refusal HubBuildingUpgradeService::TrySkipUpgradeForCrystals(HubBuilding& building) {
    if (!building.data.isUpgrade) return Refusal::NotAvailable;
    const auto check = wallet_.Check({Constants::UserResource::CRYSTAL, GetCrystalSkipCount(building)});
    if (auto refusal = wallet_.Pay(check, BUILDING_UPGRADE_SKIP); refusal.IsRefused()) return refusal;
    CompleteUpgrade(building);
    return Refusal::None;
}

Flow<> HubBuildingUpgradeService::Skip(HubBuilding& building, std::function<void()> tellUnavailable) {
    if (!building.data.isUpgrade) co_return;
    if (guides_.Guide() == HUB_TOWN_HALL_GUIDE) co_return CompleteUpgrade(building);
    const int level = building.Level();
    const auto placement = tickets_.HasAtLeastOneTicket() ? BUILDING_UPGRADE_SKIP : Placements::BUILDING_UPGRADE_SKIP;
    if (!co_await ads_.ShowRewarded(placement, std::move(tellUnavailable))) co_return;
    if (!building.data.isUpgrade || building.Level() != level) co_return;  // it ended during the ad
    if (building.data.upgradeEndTime < time_.GetCurrentTimeStamp() + RewardedSkipTime())
        CompleteUpgrade(building);
    else
        building.data.upgradeEndTime -= RewardedSkipTime();
    saves_.Commit();
}

}  // namespace mapwright
