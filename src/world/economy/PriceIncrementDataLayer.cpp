#include "world/economy/PriceIncrementDataLayer.h"

#include <algorithm>
#include <cmath>

#include "engine/data/Record.h"
#include "services/wrapper/ReadTunedOrShipped.h"

namespace mapwright {
namespace {

constexpr float PriceIncrementData::* exponents[] = {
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

float Grown(int levels, float exponent) {
    return std::max(1.f, std::pow(static_cast<float>(levels), exponent) * 0.9f + 0.3f);
}

}  // namespace

float PriceIncrementDataLayer::FactorOf(Exponent item, Exponent advisor, LevelProgress progress) {
    item.firstLevel = std::max(item.firstLevel, 0);
    advisor.firstLevel = std::max(advisor.firstLevel, 0);
    auto grownSince = [&](Exponent exponent, int levels) {
        return progress.finishedLevels < exponent.firstLevel ? 1 : Grown(levels, exponent.value);
    };
    const int total = progress.finishedLevels, completed = progress.completedLevelsCountAfterHubVersion;
    // If the player had finished levels before the hub was added, only levels since then count.
    const int ofAdvisor = completed == total ? total - advisor.firstLevel : completed;
    return grownSince(item, total - item.firstLevel + 1) * grownSince(advisor, ofAdvisor + 1);
}

PriceIncrementDataLayer::PriceIncrementDataLayer(const KwoWrapperGameConfig& config, const Files& files,
                                                 LevelProgress progress) {
    // Exponents of 0 would distort all prices, so an empty document isn't accepted.
    auto read = [&](std::string_view name) {
        return ReadTunedOrShipped<PriceIncrementData>(config, files, name,
                                                      [](auto& data) { return data != PriceIncrementData(); });
    };
    auto item = read("priceIncrementItemData");
    auto advisor = read("priceIncrementAdvisorData");
    for (auto exponent : exponents)
        factors_.*exponent = FactorOf({item.*exponent, item.levelIndexParametersStartWorking},
                                      {advisor.*exponent, advisor.levelIndexParametersStartWorking}, progress);

    auto sectors = ReadTunedOrShipped<SectorIndexPriceMultiplierData>(config, files, "sectorIndexPriceMultiplierData",
                                                                      [](auto& data) { return data.coeff >= 0; });
    if (sectors.isEnable == 1 && progress.finishedLevels >= sectors.levelStart) sectorCoefficient_ = sectors.coeff;
}

}  // namespace mapwright
