#pragma once
#include "engine/flow/Loop.h"
#include "features/hub/HubMineGeneratorService.h"

namespace mapwright {

class AlarmOfflineClockManager;
class HubAdvisorFeature;
class HubMinistryService;
class InventoryNotificationService;
class Navigator;
class Window;
struct HubRuntimeVariables;

// Knows which buildings of the village have something for the player, and whether any can be upgraded. Opening a
// building's window clears most of its markers until there is something new. Everything is updated at most once per
// frame.
class HubNotificationService : public IHubService {
public:
    struct Services {
        const HubBuildingService& buildings;
        HubBuildingUpgradeService& upgrades;
        HubMineGeneratorService& mines;
        HubAdvisorFeature& advisors;
        const HubMinistryService& ministries;
        InventoryNotificationService& items;
        WalletService& wallet;
        AlarmOfflineClockManager& clocks;
        Navigator& navigator;
        HubRuntimeVariables& thisRun;
    };
    explicit HubNotificationService(const Services& services) : services_(services), buildings_(services.buildings) {}

    void Open(Scope& open) override;

    bool IsBuildingNotificatorActive(const HubBuilding& building) const { return news_.contains(building.Id()); }
    // For the button that leads to the village.
    bool IsBuildingNotificatorVisible() const;
    bool IsUpgradeNotificatorVisible() const { return isAnyUpgradeNew_; }

    Event<> OnNotificationsUpdate;

private:
    void UpdateNotifications();
    bool HasNews(const HubBuilding& building) const;
    bool HasTownHallNews() const;
    bool CanSummon() const;
    bool IsFull(const HubBuilding& mine) const;
    bool IsSeen(const HubBuilding& building) const;
    void SetSeen(const HubBuilding& building, bool isSeen);

    void OnUpgradeCompleted(const HubBuilding& upgraded);
    void OnWindowOpened(const Window& window);
    void WaitForMidnight();

    const Services services_;
    const HubBuildingService& buildings_;
    std::set<std::string, std::less<>> news_;  // ids of the buildings
    bool isAnyUpgradeNew_ = false;
    bool isMarketOffersReset_ = false;  // the player hasn't seen today's yet
    bool isHudButtonShrineMarketSeen_ = false;
    Refresh update_{[this] { UpdateNotifications(); }};
    Connection midnight_;
};

}  // namespace mapwright
