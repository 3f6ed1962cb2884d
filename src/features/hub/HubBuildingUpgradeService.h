#pragma once
#include "engine/flow/Flow.h"
#include "features/hub/HubBuildingService.h"
#include "features/hub/HubFeature.h"
#include "world/economy/Refusal.h"

namespace mapwright {

class AdsService;
class GuideStatus;
class IntervalTickService;
class SkipTicketFeature;
class WalletService;

// Upgrades the buildings of the village. An upgrade is paid for when it starts, and ends at a fixed time, even while
// the game is closed. Crystals end it at once, and an ad shortens it.
class HubBuildingUpgradeService : public IHubService {
public:
    struct Services {
        HubBuildingService& buildings;
        const HubConfigProvider& config;
        WalletService& wallet;
        SaveService& saves;
        AdsService& ads;
        const SkipTicketFeature& tickets;
        const GuideStatus& guides;
        const TimeService& time;
        IntervalTickService& ticks;
    };
    explicit HubBuildingUpgradeService(const Services& services) : services_(services) {}

    void Open(Scope& open) override;
    bool WasUsed() override;

    // The result includes the price, unless it is NotAvailable. If that is because another building needs a higher
    // level first, TryGetBlockedBuilding says which one.
    Refusal Check(const HubBuilding& building) const;
    bool CanUpgrade(const HubBuilding& building) const { return Check(building).IsDone(); }
    const HubBuildingBlockLevelSettings* TryGetBlockedBuilding(const HubBuilding& building) const;
    bool IsMet(const HubBuildingBlockLevelSettings& requirement) const;
    std::int64_t GetUpgradeTime(const HubBuilding& building) const;  // of its next upgrade; 0 at the top level
    Refusal TryStartUpgrade(HubBuilding& building);

    Amount GetCrystalSkipCount(const HubBuilding& building) const;  // 0 while no upgrade runs
    Refusal TrySkipUpgradeForCrystals(HubBuilding& building);
    // Shortens the upgrade for an ad or a skip ticket; in the lesson that teaches it, ends it for free. The flow
    // continues even if the window that called this closes.
    RunningFlow SkipUpgrade(HubBuilding& building, std::function<void()> onUnavailable) {
        return scope_.Start(Skip(building, std::move(onUnavailable)));
    }
    std::int64_t RewardedSkipTime() const { return services_.config->RewardedSkipTime; }

    void CompleteUpgrade(HubBuilding& building);

    Event<HubBuilding&, std::int64_t> UpgradeTick;  // once a second, with the seconds left
    Event<HubBuilding&> UpgradeStarted, UpgradeCompleted;
    Event<HubBuilding&> BuildingUnlock;  // when the town hall's new level opens a building

private:
    void OnClockTicked();
    Flow<> Skip(HubBuilding& building, std::function<void()> onUnavailable);

    const Services services_;
    Scope scope_;
};

}  // namespace mapwright
