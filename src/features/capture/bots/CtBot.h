#pragma once
#include "features/capture/bots/CtBotBrain.h"
#include "features/capture/record/CtUserData.h"

namespace mapwright {

class OpenHexCommand;
struct CtRuntimeVariables;

// Upgrades random buildings of a bot by one level.
class CtBotUpgradeBuildingService {
public:
    CtBotUpgradeBuildingService(Buildings& buildings, const CtMapBuildingInfo& owners, std::mt19937_64& chance)
        : buildings_(buildings), owners_(owners), chance_(chance) {}

    void UpgradeResourceBuilding(std::string_view botId, int count, int maxBuildingLevel);
    void UpgradeCity(std::string_view botId);

private:
    template <class Condition>
    void Upgrade(std::string_view botId, int count, Condition condition);

    Buildings& buildings_;
    const CtMapBuildingInfo& owners_;
    std::mt19937_64& chance_;
};

// The services that a bot needs to take its turns.
struct CtBotHands {
    OpenHexCommand& hexes;
    CtBotUpgradeBuildingService& upgrades;
    CtBotBuildingConnectionService& lines;
    const CtRuntimeVariables& thisRun;
};

// A simulated opponent. In each turn it captures a hex, has its lines laid and upgrades its buildings. The time between
// its turns grows, but stays the same during a visit if the number of turns per visit is limited.
class CtBot {
public:
    // How much a bot still has to catch up on after the player's absence.
    struct OfflineActionData {
        int captureCount = 0, cityUpgradeCount = 0;
        bool HasRemainingActions() const { return captureCount + cityUpgradeCount > 0; }
    };

    CtBot(const CtBotGroupConfig& groupConfig, CtBotSaveData data, bool isOnlineBotCaptureLimitEnabled,
          const CtBotView& view, const CtBotHands& hands);

    const CtBotSaveData& Data() const { return data_; }       // as it is saved
    int OnlineTurnCount() const { return onlineTurnCount_; }  // in this visit

    void InitializeNewBot();
    void Tick(float seconds);
    void ActivateBotAction();  // takes a turn at once

    OfflineActionData GetOfflineActionData(std::int64_t seconds) const;
    // Takes one of the missed turns, without laying lines, and subtracts it from `owed`.
    void ReplayTurn(OfflineActionData& owed);

private:
    enum class Watched { Yes, No };

    void TakeAction();
    void CaptureTile();
    void UpgradeBuildings();
    void UpgradeCity();
    void RecalculateTurnData(Watched watched);
    bool IsOnlineLimitReached() const;

    CtBotGroupConfig groupConfig_;
    CtBotSaveData data_;
    bool isOnlineBotCaptureLimitEnabled_;
    CtBotBrain captureTileBrain_;
    CtBotHands hands_;
    int onlineTurnCount_ = 0;
    int cityUpgradeCounter_ = 0;  // turns until the next city upgrade
};

}  // namespace mapwright
