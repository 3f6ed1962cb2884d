#pragma once
#include <vector>

#include "engine/flow/Signals.h"
#include "services/core/lifecycle/Features.h"
#include "services/core/resources/PriceAward.h"
#include "services/persistence/LevelSlot.h"
#include "world/connections/IMapInputHandler.h"

namespace mapwright {

class ConnectionsService;
class GpmService;
class Map;
class SaveService;
class WalletService;

struct MapCoinsSettings {
    float instantiationInterval = 10;  // seconds
    ResourceId awardCurrency;
    std::int32_t countAvailableHexToStart = 4;  // with fewer free open hexes no coin comes

    void Fields(auto& field) {
        field("instantiationInterval", instantiationInterval);
        field("awardCurrency", awardCurrency);
        field("countAvailableHexToStart", countAvailableHexToStart);
    }
};

// What differs between the coins of the two maps.
class IMapCoinRules {
public:
    virtual ~IMapCoinRules() = default;
    // True if coins only ever come at full intervals: after a failed attempt, the next waits for a whole interval.
    virtual bool AreOnTime() const { return false; }
    // Groups the free hexes, of which there is at least one. One hex of each group gets a coin.
    virtual std::vector<std::vector<Hex>> GroupHexes(const std::vector<Hex>& free) = 0;
    virtual float CalculateAward(float gpm) = 0;
};

struct MapCoin {
    Hex hex;
    PriceAward award;  // fixed when it is laid
};

// Unlike the coins, the time to the next one is saved, so that many short visits bring as many coins as a long one.
struct MapCoinsData {
    std::string currentLevelName;
    double secondsToNext = 0;

    void Fields(auto& field) {
        field("currentLevelName", currentLevelName);
        field("secondsToNext", secondsToNext);
    }
};

// Asks for a coin now.
struct DebugCreateMapCoinSignal {};

// Coins that appear on free open hexes while the cities earn, and wait to be touched. They avoid lines, which players
// touch too. They aren't saved, but the time to the next one is. CoinRegisterUISignal announces each new coin.
class MapCoinsFeature : public IGameplayFeature, public IMapPickups {
public:
    struct Services {
        const MapCoinsSettings& settings;
        IMapCoinRules& rules;
        Map& map;
        const ConnectionsService& connections;
        const GpmService& gpm;
        WalletService& wallet;
        SaveService& saves;
        PlayedLevel& level;
        Signals& signals;
    };
    explicit MapCoinsFeature(const Services& services)
        : services_(services), data_(services.saves, services.level, "mapCoinsData") {}

    void Initialize() override;
    void Tick() override;
    void Dispose() override { debugSignal_ = {}; }

    const std::vector<MapCoin>& MapCoins() const { return mapCoins_; }  // the oldest first
    bool ContainCoin(Hex hex) const;
    void CollectCoin(Hex hex);
    // Removes a coin that somebody else has taken. If `thief` is given, the map shows that name, for testers.
    void LoseCoin(Hex hex, std::string_view thief = {});
    // The multiplier of the coins that are laid from now on. It starts at 1 and never falls below that.
    void AddGlobalMultiplier(int multiplier) { globalMultiplier_ += multiplier; }
    void RemoveGlobalMultiplier(int multiplier) { globalMultiplier_ = std::max(1, globalMultiplier_ - multiplier); }

    Event<> CreationAttempted;                        // after each attempt, even if there was no room
    Event<const MapCoin&, std::string_view> Removed;  // whoever got it; with the thief's name if it is to be shown
    Event<Hex> Collected;                             // by the player; it is paid and gone

    PickupKind Kind() const override { return {MapInputPlace::Coin, TakenBy::Touch}; }
    bool Contains(Hex hex) const override { return ContainCoin(hex); }
    void Take(Hex hex) override { CollectCoin(hex); }

private:
    void TryCreateCoin();
    void LayCoins();
    void RemoveCoinFromMap(MapCoin coin, std::string_view thief = {});

    const Services services_;
    std::vector<MapCoin> mapCoins_;
    LevelSlot<MapCoinsData> data_;
    int globalMultiplier_ = 1;
    Connection debugSignal_;
};

}  // namespace mapwright
