#pragma once
#include <optional>
#include <vector>

#include "engine/flow/Flow.h"
#include "services/core/catalogues/LevelsSettings.h"
#include "services/core/resources/PriceAward.h"
#include "world/economy/LevelSectorInfo.h"
#include "world/map/Map.h"

namespace mapwright {

// What the next hex costs. Each open hex makes it more expensive. The map keeps count of open hexes, so asking for a
// price is cheap.
class ITilePriceCalculationService {
public:
    virtual ~ITilePriceCalculationService() = default;
    virtual PriceAward CalculateNextTilePrice(const HexTile& tile) = 0;
    // The price of a hex in this sector when `step` hexes are open.
    virtual PriceAward CalculateCloseTilePrice(int sector, int step) = 0;

    Event<> OnTilePriceChanged;
};

// The cheapest hex that can be opened now; nullptr if there is none.
const HexTile* FindCheapestHex(const Map& map, ITilePriceCalculationService& prices);

// On the main map, the price depends on the open hexes of the same sector.
class TilePriceCalculationPriceService final : public ITilePriceCalculationService {
public:
    TilePriceCalculationPriceService(Map& map, const LevelSectorInfoProvider& sectors,
                                     PriceIncrementDataLayer& increments, const KwoWrapperGameConfig& config);
    PriceAward CalculateNextTilePrice(const HexTile& tile) override;
    PriceAward CalculateCloseTilePrice(int sector, int step) override;

private:
    const Map& map_;
    const LevelSectorInfoProvider& sectors_;
    PriceIncrementDataLayer& increments_;
    const KwoWrapperGameConfig& config_;
    Connection opened_;
};

// On the event's map, the price depends on how many hexes the player has, and a rival's hex costs more.
class CtPriceCalculationPriceService final : public ITilePriceCalculationService {
public:
    CtPriceCalculationPriceService(Map& map, const LevelData& level, const CtSectorInfo& info,
                                   PriceIncrementDataLayer& increments, const KwoWrapperGameConfig& config);
    PriceAward CalculateNextTilePrice(const HexTile& tile) override;
    PriceAward CalculateCloseTilePrice(int sector, int step) override;

private:
    PriceAward CalculateTilePrice(int step, float enemyCoefficient);
    float CalculateTilePriceNew(int step);
    float GetCountTileCoefficient(int step) const;

    const Map& map_;
    const LevelData& level_;
    CtSectorInfo info_;
    PriceIncrementDataLayer& increments_;
    const KwoWrapperGameConfig& config_;
    std::optional<int> startingOpenTileCount_;  // hexes of the player's home, counted when a price is first needed
    std::vector<float> newFormulaPriceCache_;   // by number of hexes beyond the initial ones
    Connection opened_;
};

}  // namespace mapwright
