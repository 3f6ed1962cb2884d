#include "features/capture/economy/CtPriceIncrementDataLayer.h"

#include "features/capture/record/CtDataLayer.h"
#include "services/wrapper/ReadTunedOrShipped.h"

namespace mapwright {
namespace {

struct CtPriceIncrementData {
    std::int32_t levelIndexParametersStartWorking = 0;
    float ctRoyalMachineMinValue = 0;
    float ctStartLevelCoins = 0;
    float ctCityPriceIncrementForCompletedLevels = 0;
    float ctTilePriceIncrementForCompletedLevels = 0;
    float ctBuildingUpgradePriceIncrementForCompletedLevels = 0;
    float ctInvestorMinValue = 0;
    float ctBattlePassStageProgress = 0;
    float ctGoalCoinRewardForCompletedLevels = 0;
    float ctGoalCollectCoinTaskForCompletedLevels = 0;
    float ctEventCollectCoinTaskForCompletedLevels = 0;

    void Fields(RecordFields& field) {
        field("levelIndexParametersStartWorking", levelIndexParametersStartWorking);
        field("ctRoyalMachineMinValue", ctRoyalMachineMinValue);
        field("ctStartLevelCoins", ctStartLevelCoins);
        field("ctCityPriceIncrementForCompletedLevels", ctCityPriceIncrementForCompletedLevels);
        field("ctTilePriceIncrementForCompletedLevels", ctTilePriceIncrementForCompletedLevels);
        field("ctBuildingUpgradePriceIncrementForCompletedLevels", ctBuildingUpgradePriceIncrementForCompletedLevels);
        field("ctInvestorMinValue", ctInvestorMinValue);
        field("ctBattlePassStageProgress", ctBattlePassStageProgress);
        field("ctGoalCoinRewardForCompletedLevels", ctGoalCoinRewardForCompletedLevels);
        field("ctGoalCollectCoinTaskForCompletedLevels", ctGoalCollectCoinTaskForCompletedLevels);
        field("ctEventCollectCoinTaskForCompletedLevels", ctEventCollectCoinTaskForCompletedLevels);
    }
    bool operator==(const CtPriceIncrementData&) const = default;
};

}  // namespace

CtPriceIncrementDataLayer::CtPriceIncrementDataLayer(const KwoWrapperGameConfig& config, const Files& files,
                                                     const CtDataLayer& event)
    : CtPriceIncrementDataLayer(Calculate(config, files, event)) {}

CtPriceIncrementDataLayer::Factors CtPriceIncrementDataLayer::Calculate(const KwoWrapperGameConfig& config,
                                                                        const Files& files, const CtDataLayer& event) {
    using Data = CtPriceIncrementData;
    auto read = [&](std::string_view name) {
        return ReadTunedOrShipped<Data>(config, files, name, [](auto& data) { return data != Data(); });
    };
    const Data item = read("ctPriceIncrementItemData");
    const Data advisor = read("ctPriceIncrementAdvisorData");
    const LevelProgress progress{event->run.completeLevelAtStartEvent, event->run.completedLevelsCountAfterHubVersion};
    auto factorOf = [&](float Data::* exponent) {
        return FactorOf({item.*exponent, item.levelIndexParametersStartWorking},
                        {advisor.*exponent, advisor.levelIndexParametersStartWorking}, progress);
    };
    return {
        .shared = {.buildingUpgradePriceIncrementForCompletedLevels =
                       factorOf(&Data::ctBuildingUpgradePriceIncrementForCompletedLevels),
                   .softUpgradePriceIncrementForCompletedLevels = 1,
                   .tilePriceIncrementForCompletedLevels = factorOf(&Data::ctTilePriceIncrementForCompletedLevels),
                   .startingTilesPriceIncrementForCompletedLevels = 1,
                   .sectorPriceIncrementForCompletedLevels = 1,
                   .cityPriceIncrementForCompletedLevels = factorOf(&Data::ctCityPriceIncrementForCompletedLevels),
                   .investorMinValue = factorOf(&Data::ctInvestorMinValue),
                   .startLevelCoins = factorOf(&Data::ctStartLevelCoins),
                   .coinPackMinValue = 1,
                   .goalCoinRewardForCompletedLevels = factorOf(&Data::ctGoalCoinRewardForCompletedLevels),
                   .goalCollectCoinTaskForCompletedLevels = factorOf(&Data::ctGoalCollectCoinTaskForCompletedLevels),
                   .eventCollectCoinTaskForCompletedLevels = factorOf(&Data::ctEventCollectCoinTaskForCompletedLevels)},
        .royalMachineMinValue = factorOf(&Data::ctRoyalMachineMinValue),
        .battlePassStageProgress = factorOf(&Data::ctBattlePassStageProgress)};
}

}  // namespace mapwright
