#include "world/economy/PriceIncrementDataLayer.h"

#include <algorithm>
#include <cmath>

#include "engine/data/Record.h"
#include "services/wrapper/KwoWrapperGameConfig.h"

namespace mapwright {
namespace {

constexpr float PriceIncrementData::*exponents[] = {
    &PriceIncrementData::buildingUpgradePriceIncrementForCompletedLevels,
    &PriceIncrementData::softUpgradePriceIncrementForCompletedLevels,
    &PriceIncrementData::tilePriceIncrementForCompletedLevels,
    &PriceIncrementData::startingTilesPriceIncrementForCompletedLevels,
    &PriceIncrementData::sectorPriceIncrementForCompletedLevels,
    &PriceIncrementData::cityPriceIncrementForCompletedLevels,
    &PriceIncrementData::investorMinValue,
    &PriceIncrementData::startLevelCoins,
    &PriceIncrementData::coinPackMinValue,
    &PriceIncrementData::goalCoinRewardForCompletedLevels,
    &PriceIncrementData::goalCollectCoinTaskForCompletedLevels,
    &PriceIncrementData::eventCollectCoinTaskForCompletedLevels,
};

// Never below 1.
float Grown(int levels, float exponent) {
    return std::max(1.f, std::pow(static_cast<float>(levels), exponent) * 0.9f + 0.3f);
}

float ItemFactor(const PriceIncrementData& data, float exponent, LevelProgress progress) {
    int start = data.levelIndexParametersStartWorking;
    return progress.totalIndex < start ? 1 : Grown(progress.totalIndex - start + 1, exponent);
}

// Whoever had levels behind him when the hub came grows from there on.
float AdvisorFactor(const PriceIncrementData& data, float exponent, LevelProgress progress) {
    int completed = progress.completedLevelsCountAfterHubVersion;
    if (completed == progress.totalIndex) return ItemFactor(data, exponent, progress);
    return progress.totalIndex < data.levelIndexParametersStartWorking ? 1 : Grown(completed + 1, exponent);
}

}  // namespace

PriceIncrementDataLayer::PriceIncrementDataLayer(const KwoWrapperGameConfig& config, LevelProgress progress) {
    auto item = ReadJson<PriceIncrementData>(config.priceIncrementItemData);
    auto advisor = ReadJson<PriceIncrementData>(config.priceIncrementAdvisorData);
    for (auto exponent : exponents)
        factors_.*exponent =
            ItemFactor(item, item.*exponent, progress) * AdvisorFactor(advisor, advisor.*exponent, progress);

    auto sectors = ReadJson<SectorIndexPriceMultiplierData>(config.sectorIndexPriceMultiplierData);
    if (sectors.isEnable == 1 && progress.totalIndex >= sectors.levelStart) sectorCoefficient_ = sectors.coeff;
}

}  // namespace mapwright
