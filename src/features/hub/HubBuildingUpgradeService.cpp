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

void HubBuildingUpgradeService::Open(Scope& open) {
    // Shorten an upgrade that has more time left than its whole length, for example because the clock was wrong when it
    // started. An upgrade that is no longer in the tuned document has been paid for, so it continues.
    for (auto* building : services_.buildings.Buildings)
        if (!building->IsMaxLevel())
            building->data.upgradeEndTime = std::min(building->data.upgradeEndTime,
                                                     services_.time.GetCurrentTimeStamp() + GetUpgradeTime(*building));
    open.Add(services_.ticks.ClockTicked.Connect([this] { OnClockTicked(); }));
}

bool HubBuildingUpgradeService::WasUsed() {
    return From(services_.buildings.Buildings).Any([](auto* building) { return building->WasRaised(); });
}

void HubBuildingUpgradeService::OnClockTicked() {
    for (auto* building : services_.buildings.Buildings) {
        if (!building->data.isUpgrade) continue;
        const auto left = services_.buildings.GetRemainingUpgradeTime(*building);
        UpgradeTick.Raise(*building, left);
        if (left == 0) CompleteUpgrade(*building);
    }
}

// --- Starting

Refusal HubBuildingUpgradeService::Check(const HubBuilding& building) const {
    auto* upgrade = building.NextUpgrade();
    if (!upgrade || building.data.isUpgrade || TryGetBlockedBuilding(building)) return Refusal::NotAvailable;
    return services_.wallet.Check(upgrade->Price());
}

const HubBuildingBlockLevelSettings* HubBuildingUpgradeService::TryGetBlockedBuilding(
    const HubBuilding& building) const {
    auto* upgrade = building.NextUpgrade();
    return upgrade ? From(upgrade->blockBuildings).FirstOrDefault([&](auto& needed) { return !IsMet(needed); })
                   : nullptr;
}

bool HubBuildingUpgradeService::IsMet(const HubBuildingBlockLevelSettings& requirement) const {
    auto* building = services_.buildings.GetBuilding(requirement.buildingGuid);
    return (building ? building->Level() : 0) >= requirement.buildingLevel;
}

std::int64_t HubBuildingUpgradeService::GetUpgradeTime(const HubBuilding& building) const {
    auto* upgrade = building.NextUpgrade();
    return upgrade ? upgrade->upgradeTimeInSeconds : 0;
}

Refusal HubBuildingUpgradeService::TryStartUpgrade(HubBuilding& building) {
    if (auto refusal = services_.wallet.Pay(Check(building), Placements::BUILDING_UPGRADE); refusal.IsRefused())
        return refusal;
    building.StartUpgrade(services_.time.GetCurrentTimeStamp() + GetUpgradeTime(building));
    UpgradeStarted.Raise(building);
    services_.saves.Commit();
    return Refusal::None;
}

// --- Finishing

void HubBuildingUpgradeService::CompleteUpgrade(HubBuilding& building) {
    if (!building.data.isUpgrade) return;
    building.CompleteUpgrade();
    if (building == services_.buildings.townHall) {
        auto isOpened = [&](auto& other) { return other.settings.requiredTownhallLevelToOpen == building.Level(); };
        for (auto* other : services_.buildings.Buildings)
            if (isOpened(*other)) BuildingUnlock.Raise(*other);
    }
    UpgradeCompleted.Raise(building);
    services_.saves.Commit();
}

Amount HubBuildingUpgradeService::GetCrystalSkipCount(const HubBuilding& building) const {
    if (!building.data.isUpgrade) return 0;
    const auto seconds = static_cast<float>(services_.buildings.GetRemainingUpgradeTime(building));
    const auto secondsPerCrystal = static_cast<float>(services_.config->CrystalsToSecondsExchangeRate);
    return std::max<Amount>(RoundHalfEven(seconds / secondsPerCrystal), 1);
}

Refusal HubBuildingUpgradeService::TrySkipUpgradeForCrystals(HubBuilding& building) {
    if (!building.data.isUpgrade) return Refusal::NotAvailable;
    const auto check = services_.wallet.Check({Constants::UserResource::CRYSTAL, GetCrystalSkipCount(building)});
    if (auto refusal = services_.wallet.Pay(check, BUILDING_UPGRADE_SKIP); refusal.IsRefused()) return refusal;
    CompleteUpgrade(building);
    return Refusal::None;
}

Flow<> HubBuildingUpgradeService::Skip(HubBuilding& building, std::function<void()> onUnavailable) {
    if (!building.data.isUpgrade) co_return;
    if (services_.guides.Guide() == HUB_TOWN_HALL_GUIDE) co_return CompleteUpgrade(building);
    const int level = building.Level();
    const auto placement =
        services_.tickets.HasAtLeastOneTicket() ? BUILDING_UPGRADE_SKIP : Placements::BUILDING_UPGRADE_SKIP;
    if (!co_await services_.ads.ShowRewarded(placement, std::move(onUnavailable))) co_return;
    if (!building.data.isUpgrade || building.Level() != level) co_return;  // it ended during the ad
    if (building.data.upgradeEndTime < services_.time.GetCurrentTimeStamp() + RewardedSkipTime())
        CompleteUpgrade(building);
    else
        building.data.upgradeEndTime -= RewardedSkipTime();
    services_.saves.Commit();
}

}  // namespace mapwright
