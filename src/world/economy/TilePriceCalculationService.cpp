#include "world/economy/TilePriceCalculationService.h"

#include <algorithm>
#include <cmath>

#include "engine/base/Log.h"
#include "services/core/ids/ContentNames.h"
#include "services/core/ids/ResourceIds.h"
#include "services/wrapper/KwoWrapperGameConfig.h"
#include "world/economy/PriceIncrementDataLayer.h"

namespace mapwright {
namespace {

float Power(float base, float exponent) {
    return static_cast<float>(std::pow(static_cast<double>(base), static_cast<double>(exponent)));
}

}  // namespace

const HexTile* FindCheapestHex(const Map& map, ITilePriceCalculationService& prices) {
    const HexTile* cheapest = nullptr;
    Amount least = 0;
    for (auto& tile : map.Tiles()) {
        if (!tile.allowOpen) continue;
        const Amount price = prices.CalculateNextTilePrice(tile).amount;
        if (!cheapest || price < least) cheapest = &tile, least = price;
    }
    return cheapest;
}

TilePriceCalculationPriceService::TilePriceCalculationPriceService(Map& map, const LevelSectorInfoProvider& sectors,
                                                                   PriceIncrementDataLayer& increments,
                                                                   const KwoWrapperGameConfig& config)
    : map_(map), sectors_(sectors), increments_(increments), config_(config) {
    opened_ = map.Opened.Connect([this](Hex) { OnTilePriceChanged.Raise(); });
}

PriceAward TilePriceCalculationPriceService::CalculateNextTilePrice(const HexTile& tile) {
    return CalculateCloseTilePrice(tile.sector, map_.OpenCount(tile.sector));
}

PriceAward TilePriceCalculationPriceService::CalculateCloseTilePrice(int sector, int step) {
    const SectorInfo& row = sectors_.CurrentLevelSectorInfo().ForSector(sector);
    float base = config_.tilesStartPriceCoef * static_cast<float>(row.tileBasePrice);
    float steps = static_cast<float>(step) * row.tilePriceIncrease * config_.tilesStepPriceCoef;
    float price =
        increments_.GetTilePriceIncrement() * (increments_.GetSectorIndexPriceMultiplier(sector) * (base + steps));
    return {Constants::UserResource::COIN, RoundDown(price)};
}

CtPriceCalculationPriceService::CtPriceCalculationPriceService(Map& map, const LevelData& level,
                                                               const CtSectorInfo& info,
                                                               PriceIncrementDataLayer& increments,
                                                               const KwoWrapperGameConfig& config)
    : map_(map), level_(level), info_(info), increments_(increments), config_(config) {
    newFormulaPriceCache_.push_back(static_cast<float>(info_.tileBasePrice));
    opened_ = map.Opened.Connect([this](Hex) { OnTilePriceChanged.Raise(); });
}

PriceAward CtPriceCalculationPriceService::CalculateNextTilePrice(const HexTile& tile) {
    return CalculateTilePrice(map_.OwnedCount(CtConstants::Global::PLAYER_ID),
                              tile.IsRivals() ? info_.enemyTileCaptureCoeff : 1);
}

PriceAward CtPriceCalculationPriceService::CalculateCloseTilePrice(int, int step) {
    return CalculateTilePrice(step, 1);
}

PriceAward CtPriceCalculationPriceService::CalculateTilePrice(int step, float enemyCoefficient) {
    float price = 0;
    if (config_.isNewCtHexPriceFormulaEnabled == 1) {
        price = CalculateTilePriceNew(step);
    } else {
        float growth = Power(info_.tilePriceIncrease + 1, static_cast<float>(step));
        price = GetCountTileCoefficient(step) * (growth * static_cast<float>(info_.tileBasePrice));
    }
    return {CtConstants::Resource::COIN, RoundDown(price * enemyCoefficient * increments_.GetTilePriceIncrement())};
}

float CtPriceCalculationPriceService::CalculateTilePriceNew(int step) {
    if (!startingOpenTileCount_)
        startingOpenTileCount_ = static_cast<int>(std::ranges::count_if(
            map_.Tiles(), [](auto& tile) { return tile.isHome && tile.owner == CtConstants::Global::PLAYER_ID; }));
    int beyondStart = std::max(step - *startingOpenTileCount_, 0);
    for (int i = static_cast<int>(newFormulaPriceCache_.size()); i <= beyondStart; ++i) {
        float divisor = Power(info_.formulaX2 + 1 + static_cast<float>(i), info_.formulaX3);
        if (divisor == 0 || !std::isfinite(divisor)) {
            Log::Error("CtPriceCalculationPriceService", "Calculated power is NaN! Ct Level: {}", level_.name);
            divisor = 1;
        }
        newFormulaPriceCache_.push_back(newFormulaPriceCache_.back() * (info_.formulaX1 / divisor + 1));
    }
    return newFormulaPriceCache_[beyondStart];
}

float CtPriceCalculationPriceService::GetCountTileCoefficient(int step) const {
    if (info_.tileIncreaseCount == 0) {
        Log::Error("CtPriceCalculationPriceService", "Деление на ноль невозможно.");
        return 1;
    }
    return std::max(1.0f, Power(info_.tileIncreaseCoefficient, static_cast<float>(step / info_.tileIncreaseCount)));
}

}  // namespace mapwright
