#pragma once
#include <cstdint>
#include <functional>
#include <optional>
#include <string>

#include "engine/data/Json.h"
#include "services/core/ids/ResourceId.h"

namespace mapwright {

class Buildings;
class GameStateDataLayer;
class GpmService;
class MainLevelRepository;
class Map;
class WalletService;
struct LevelData;
struct MapRules;

// What the features report about the player's progress. The values here are those of a player who has none of these
// features.
struct ProgressFigures {
    int boughtSoftUpgrades = 0;
    int items = 0;     // on the main map
    int advisors = 0;  // on the event's map
    int completedGoals = 0;
    int totalGoals = 0;
    bool isActiveSpeedBoost = false;
    bool isActiveMultiplier = false;
    // The type of the item that belongs to a product: empty without an item. Returning nothing reports "-".
    std::function<std::optional<std::string>(ResourceId)> productionType = [](ResourceId) { return ""; };
    // These matter only on the event's map.
    bool areGoalsCycled = false;
    std::int64_t capturedEnemyHexes = 0;
    std::int64_t capturedHexes = 0;
};

// A feature binds a class as this interface, to fill in its own figures whenever a snapshot is taken.
class IProgressSource {
public:
    virtual ~IProgressSource() = default;
    virtual void Describe(ProgressFigures& figures) const = 0;
};

// Takes snapshots of the player's progress on either map.
class AnalyticsDataAggregator {
public:
    struct Services {
        const Map& map;
        const MapRules& rules;
        const Buildings& buildings;
        const LevelData& level;
        MainLevelRepository* mainLevels;
        const GpmService& gpm;
        const WalletService& wallet;
        GameStateDataLayer& gameState;
        std::vector<IProgressSource*> sources;
    };
    explicit AnalyticsDataAggregator(const Services& services) : services_(services) {}

    Json GetLevelData() const;
    std::string GetLevelDataJson() const { return GetLevelData().Write(); }

private:
    Json BuildingGroups(const ProgressFigures& figures) const;
    Json Currencies() const;
    bool IsEventMap() const;

    const Services services_;
};

}  // namespace mapwright
