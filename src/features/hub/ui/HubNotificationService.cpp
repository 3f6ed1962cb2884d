#include "features/hub/ui/HubNotificationService.h"

#include "features/hub/HubMarket.h"
#include "features/hub/HubRuntimeVariables.h"
#include "features/hub/advisors/HubMinistryService.h"
#include "features/hub/ui/HubBuildingWindow.h"
#include "features/rewards/inventory/InventoryNotificationService.h"
#include "services/core/ids/ResourceIds.h"
#include "services/persistence/AlarmOfflineClockManager.h"
#include "shell/ui/Navigator.h"
#include "world/economy/WalletService.h"

namespace mapwright {

namespace Resources = Constants::UserResource;

void HubNotificationService::Open(Scope& open) {
    isMarketOffersReset_ = !services_.clocks.TryGetAlarmClock(HubMarket::MARKET_RESET_CLOCK_KEY);
    for (auto currency : {Resources::Hub::HAMMER, Resources::Hub::SUMMONING_CRYSTAL, Resources::CRYSTAL})
        if (auto* storage = services_.wallet.TryGetStorage(currency))
            open.Add(storage->AddedOrRemoved.Connect([this] { update_.Mark(); }));
    for (auto& advisor : services_.advisors.Items())
        open.Add(advisor.cards.AddedOrRemoved.Connect([this, &advisor](Amount change) {
            if (change >= 0 && services_.advisors.Upgrades().IsItemCanBeUpgraded(advisor))
                SetSeen(buildings_.academy, false);
        }));
    open.Add(
        services_.upgrades.UpgradeCompleted.Connect([this](HubBuilding& building) { OnUpgradeCompleted(building); }));
    open.Add(services_.mines.OnStorageUpdated.Connect([this] { update_.Mark(); }));
    open.Add(services_.navigator.WindowOpen.Connect([this](Window& window) { OnWindowOpened(window); }));
    open.Add(services_.navigator.WindowClose.Connect([this] { update_.Mark(); }));
    WaitForMidnight();
    update_.Mark();
}

// --- Finding the news

void HubNotificationService::UpdateNotifications() {
    news_.clear();
    isAnyUpgradeNew_ = false;
    for (auto* building : buildings_.Buildings) {
        if (!buildings_.IsBuildingLocked(*building) && HasNews(*building)) news_.insert(building->Id());
        isAnyUpgradeNew_ |= services_.upgrades.CanUpgrade(*building) && !IsSeen(*building);
    }
    if (services_.wallet.GetAmount(Resources::Hub::SUMMONING_CRYSTAL) >= buildings_.shrine.shrine.x1SummonPrice)
        isHudButtonShrineMarketSeen_ = false;
    OnNotificationsUpdate.Raise();
}

bool HubNotificationService::HasNews(const HubBuilding& building) const {
    if (building == buildings_.townHall) return HasTownHallNews();
    if (building == buildings_.academy) return services_.items.CountUpgradeMarkers(services_.advisors) > 0;
    if (building == buildings_.market) return isMarketOffersReset_ && !IsSeen(building);
    if (building == buildings_.shrine) return CanSummon();
    return IsFull(building);
}

// True if a free advisor would do more in a ministry than its present one, if an advisor is free for an empty ministry
// and the player owns at least as many advisors as there are empty ministries, or if the player hasn't seen yet that
// the town hall can be upgraded.
bool HubNotificationService::HasTownHallNews() const {
    int empty = 0;
    for (auto& ministry : services_.ministries.MinistrySettings.ministrySettingsData) {
        if (!services_.ministries.IsOpen(ministry)) continue;
        auto* advisor = services_.ministries.AdvisorIn(ministry);
        if (advisor && services_.advisors.HasBetterAdvisorForMinistry(*advisor)) return true;
        if (!advisor) ++empty;
    }
    const auto owned = std::ranges::count_if(services_.advisors.Items(), &InventoryItem::Exists);
    return (empty > 0 && owned >= empty && services_.ministries.HasAvailableAdvisor()) ||
           (services_.upgrades.CanUpgrade(buildings_.townHall) && !IsSeen(buildings_.townHall));
}

bool HubNotificationService::CanSummon() const {
    auto& shrine = buildings_.shrine.shrine;
    return services_.wallet.GetAmount(Resources::Hub::SUMMONING_CRYSTAL) >= shrine.x1SummonPrice ||
           services_.wallet.GetAmount(Resources::CRYSTAL) >=
               MultiplySaturated(shrine.x1SummonPrice, shrine.summonCrystalToCrystalExchangeRate);
}

bool HubNotificationService::IsFull(const HubBuilding& building) const {
    auto& mine = building == buildings_.crystalMine ? buildings_.crystalMine : buildings_.elixirMine;
    const auto capacity = services_.mines.GetMineCapacity(mine);
    return capacity > 0 && services_.mines.GetPriceAward(mine).amount >= capacity;
}

bool HubNotificationService::IsBuildingNotificatorVisible() const {
    return std::ranges::any_of(buildings_.Buildings, [this](auto* building) {
        if (*building == buildings_.shrine && isHudButtonShrineMarketSeen_) return false;
        if (*building == buildings_.academy && IsSeen(*building)) return false;
        return IsBuildingNotificatorActive(*building);
    });
}

// --- What the player has seen

bool HubNotificationService::IsSeen(const HubBuilding& building) const {
    return services_.thisRun.hubBuildingNotificatorSeen.contains(building.Id());
}

void HubNotificationService::SetSeen(const HubBuilding& building, bool isSeen) {
    auto& seen = services_.thisRun.hubBuildingNotificatorSeen;
    if (isSeen)
        seen.insert(building.Id());
    else
        seen.erase(building.Id());
}

void HubNotificationService::OnWindowOpened(const Window& window) {
    auto* ofBuilding = dynamic_cast<const HubBuildingWindow*>(&window);
    if (!ofBuilding) return;
    auto& building = ofBuilding->Building();
    SetSeen(building, true);
    if (building == buildings_.shrine) isHudButtonShrineMarketSeen_ = true;
    if (building == buildings_.market) isMarketOffersReset_ = false;
    update_.Mark();
}

// Marks buildings as unseen again if their next upgrade needs the town hall at the level that `upgraded` now has.
void HubNotificationService::OnUpgradeCompleted(const HubBuilding& upgraded) {
    for (auto* building : buildings_.Buildings) {
        auto* next = building->NextUpgrade();
        auto hasWaited = [&](auto& needed) {
            return needed.buildingGuid == buildings_.townHall.Id() && needed.buildingLevel == upgraded.Level();
        };
        if (next && std::ranges::any_of(next->blockBuildings, hasWaited)) SetSeen(*building, false);
    }
    if (!buildings_.townHall.IsMaxLevel() && !services_.upgrades.TryGetBlockedBuilding(buildings_.townHall))
        SetSeen(buildings_.townHall, false);
    update_.Mark();
}

void HubNotificationService::WaitForMidnight() {
    midnight_ = services_.clocks.GetOrCreateMidnightClock()->Completed.Connect([this] {
        isMarketOffersReset_ = true;
        SetSeen(buildings_.market, false);
        update_.Mark();
        WaitForMidnight();
    });
}

}  // namespace mapwright
