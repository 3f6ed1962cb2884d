#include "features/capture/bots/CtBot.h"

#include <algorithm>

#include "features/capture/record/CtRuntimeVariables.h"
#include "world/economy/OpenHexCommand.h"

namespace mapwright {

// --- Growth

template <class Condition>
void CtBotUpgradeBuildingService::Upgrade(std::string_view botId, int count, Condition condition) {
    std::vector<Building*> able;
    std::ranges::copy_if(owners_.BuildingsOf(botId), std::back_inserter(able), [&](const Building* building) {
        return !building->IsMaxLevelReached() && condition(*building);
    });
    for (; count > 0 && !able.empty(); --count) {
        auto& chosen = Random::Pick(able, chance_);
        buildings_.LevelUp(*chosen);
        std::swap(chosen, able.back());
        able.pop_back();
    }
}

void CtBotUpgradeBuildingService::UpgradeResourceBuilding(std::string_view botId, int count, int maxBuildingLevel) {
    Upgrade(botId, count,
            [=](const Building& building) { return IsProducer(building.Type()) && building.level < maxBuildingLevel; });
}

void CtBotUpgradeBuildingService::UpgradeCity(std::string_view botId) {
    Upgrade(botId, 1, [](const Building& building) { return building.Type() == BuildingTypes::City; });
}

// --- Turns

CtBot::CtBot(const CtBotGroupConfig& groupConfig, CtBotSaveData data, bool isOnlineBotCaptureLimitEnabled,
             const CtBotView& view, const CtBotHands& hands)
    : groupConfig_(groupConfig),
      data_(std::move(data)),
      isOnlineBotCaptureLimitEnabled_(isOnlineBotCaptureLimitEnabled),
      captureTileBrain_(data_.botId, groupConfig.attackConfig.value(), view),
      hands_(hands) {}

void CtBot::InitializeNewBot() {
    const bool isWatched = isOnlineBotCaptureLimitEnabled_ && hands_.thisRun.HasPlayerEnteredTheEvent;
    data_.currentTurnTime =
        static_cast<float>(isWatched ? groupConfig_.onlineEnemyTurnStep : groupConfig_.eventEnemyTurnStep);
}

bool CtBot::IsOnlineLimitReached() const {
    return isOnlineBotCaptureLimitEnabled_ && onlineTurnCount_ >= groupConfig_.onlineCaptureTileLimit;
}

void CtBot::Tick(float seconds) {
    const int step =
        isOnlineBotCaptureLimitEnabled_ ? groupConfig_.onlineEnemyTurnStep : groupConfig_.eventEnemyTurnStep;
    if (step <= 0 || IsOnlineLimitReached()) return;
    data_.currentTurnTime -= seconds;
    if (data_.currentTurnTime < 0) ActivateBotAction();
}

void CtBot::ActivateBotAction() {
    TakeAction();
    RecalculateTurnData(Watched::Yes);
}

void CtBot::TakeAction() {
    if (hands_.thisRun.HasPlayerEnteredTheEvent && IsOnlineLimitReached()) return;
    CaptureTile();
    hands_.lines.RecalculateBotConnections(data_.botId, BotLines::Laid);
    UpgradeBuildings();
    if (--cityUpgradeCounter_ <= 0) UpgradeCity();
}

void CtBot::CaptureTile() {
    if (auto* tile = captureTileBrain_.FindAction()) hands_.hexes.Capture(tile->hex, data_.botId);
}

void CtBot::UpgradeBuildings() {
    hands_.upgrades.UpgradeResourceBuilding(data_.botId, groupConfig_.upgradeConfig->buildingUpgradeCount,
                                            groupConfig_.maxBuildingLevel);
}

void CtBot::UpgradeCity() {
    hands_.upgrades.UpgradeCity(data_.botId);
    cityUpgradeCounter_ = groupConfig_.upgradeConfig->neededTurnsToUpgradeCity;
}

void CtBot::RecalculateTurnData(Watched watched) {
    if (watched == Watched::Yes) {
        if (IsOnlineLimitReached()) return;
        ++onlineTurnCount_;
    }
    ++data_.turnCount;
    data_.currentTurnTime = isOnlineBotCaptureLimitEnabled_
                                ? static_cast<float>(groupConfig_.onlineEnemyTurnStep)
                                : static_cast<float>(std::int64_t{groupConfig_.eventEnemyTurnStep} * data_.turnCount);
}

// --- Catching up after an absence

CtBot::OfflineActionData CtBot::GetOfflineActionData(std::int64_t seconds) const {
    OfflineActionData owed;
    const std::int64_t step = groupConfig_.eventEnemyTurnStep;
    if (step <= 0 || static_cast<float>(seconds) < data_.currentTurnTime) return owed;
    for (std::int64_t passed = step * (data_.turnCount + 1); passed <= seconds;
         passed += step * (data_.turnCount + owed.captureCount + 1))
        ++owed.captureCount;
    if (const int turns = groupConfig_.upgradeConfig->neededTurnsToUpgradeCity; turns > 0)
        owed.cityUpgradeCount = owed.captureCount / turns;
    return owed;
}

void CtBot::ReplayTurn(OfflineActionData& owed) {
    if (owed.captureCount > 0) {
        --owed.captureCount;
        CaptureTile();
        UpgradeBuildings();
        RecalculateTurnData(Watched::No);
        hands_.lines.RecalculateBotConnections(data_.botId, BotLines::Broken);
    }
    if (owed.cityUpgradeCount > 0) {
        --owed.cityUpgradeCount;
        UpgradeCity();
    }
}

}  // namespace mapwright
