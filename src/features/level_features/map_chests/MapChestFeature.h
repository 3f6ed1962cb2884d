#pragma once
#include <vector>

#include "services/core/lifecycle/Features.h"
#include "services/persistence/PlayStateData.h"
#include "world/connections/IMapInputHandler.h"
#include "world/economy/Refusal.h"

namespace mapwright {

class ConnectionsService;
class Files;
class GameStateDataLayer;
class GpmService;
class GuideStatus;
class InventoryFeature;
class Map;
class MapComposer;
class SaveService;
class TryUnlockSectorCommand;
class WalletService;
struct KwoWrapperGameConfig;

struct MapChestJsonData {
    MapChestType chestType = MapChestType::Free;
    float coinsMultiplier = 0;  // minutes of income
    std::int32_t crystalsCount = 0;

    void Fields(auto& field) {
        field("ChestType", chestType);
        field("CoinsMultiplier", coinsMultiplier, notNegative);
        field("CrystalsCount", crystalsCount, notNegative);
    }
};

struct MapChestFeatureInfo {
    float instantiationInterval = 10;  // seconds
    float maxCount = 10;               // with so many on the map, only new sectors bring more
    std::int32_t countAvailableHexToStart = 4;
    std::vector<MapChestJsonData> rewards;  // one after another, over all levels

    void Fields(auto& field) {
        field("instantiationInterval", instantiationInterval);
        field("maxCount", maxCount);
        field("countAvailableHexToStart", countAvailableHexToStart);
        field("rewards", rewards);
    }
};

// What the player decided about a chest. A free chest pays either way, a chest with an offer never.
enum class ChestChoice { Declined, Claimed };

// Chests that appear on the main map: now and then on open land, and with each new sector on closed land.
class MapChestFeature : public IGameplayFeature, public IMapPickups {
public:
    // How long a chest stays visible and keeps its hex after the player's decision. Only a chest that pays opens.
    static constexpr float secondsToOpen = 0.6f, secondsToShrink = 0.5f;

    struct Services {
        const KwoWrapperGameConfig& config;
        const Files& files;
        Map& map;
        MapComposer& level;
        TryUnlockSectorCommand& sectors;
        const ConnectionsService& connections;
        const GpmService& gpm;
        WalletService& wallet;
        GameStateDataLayer& gameState;
        const InventoryFeature& inventory;
        const GuideStatus& guides;
        SaveService& saves;
    };
    explicit MapChestFeature(const Services& services) : services_(services) {}

    bool CanBeEnabled() const;
    void Initialize() override;
    void Tick() override;
    void Dispose() override { sectorUnlocked_ = {}; }

    const std::vector<MapChestData>& Chests() const { return mapChests_; }
    const MapChestData* Find(Hex hex) const;  // or nullptr
    // Places the next chest of the cycle on the hex, which has to be free.
    void CreateChest(Hex hex);
    // Removes the chest, pays out its contents if they are due, and commits. Refuses if the chest isn't there any more.
    Refusal ProcessMapChest(MapChestData chest, ChestChoice choice);

    Event<const MapChestData&> ChestPlaced;  // a new one, or a saved one
    Event<const MapChestData&> ChestClicked;
    Event<const MapChestData&, bool> ChestProcessed;  // and whether it has paid

    PickupKind Kind() const override { return {MapInputPlace::Chest, TakenBy::Tap}; }
    // False during a lesson, because the line that the lesson wants tapped may lie under a chest.
    bool Contains(Hex hex) const override;
    void Take(Hex hex) override;

private:
    struct Leaving {
        Hex hex;
        float seconds;
    };

    const MapChestJsonData* GetChestData();
    void Place(const MapChestData& chest);
    void OnSectorUnlocked(int sector);
    void ReturnCells();

    const Services services_;
    MapChestFeatureInfo info_;
    std::vector<MapChestData> mapChests_;
    std::vector<Leaving> leaving_;
    double timer_ = 0;
    Connection sectorUnlocked_;
};

}  // namespace mapwright
