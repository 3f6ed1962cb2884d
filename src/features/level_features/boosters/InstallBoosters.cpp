#include "engine/flow/Commands.h"
#include "features/level_features/boosters/BoosterFeature.h"
#include "features/rewards/inventory/InventoryFeature.h"
#include "services/core/ids/GuideNames.h"
#include "services/core/lifecycle/Lifecycle.h"
#include "world/levels/analytics/AnalyticsDataAggregator.h"

namespace mapwright {
namespace {

struct BoostersData {
    float speedBoosterTime = 0, incomeBoosterTime = 0;

    void Fields(RecordFields& field) {
        field("speedBoosterTime", speedBoosterTime, boosterSeconds);
        field("incomeBoosterTime", incomeBoosterTime, boosterSeconds);
    }
};

struct BoostersDataLayer {
    explicit BoostersDataLayer(SaveService& saves) : data(saves, Constants::Database::BOOSTERS_DATA) {}
    SaveSlot<BoostersData> data;
};

BoosterRules MainMapBoosters(Container& scene) {
    auto& data = scene.Get<BoostersDataLayer>().data;
    auto& inventory = scene.Get<InventoryFeature>();
    return {.speedBoosterTime = data->speedBoosterTime,
            .incomeBoosterTime = data->incomeBoosterTime,
            .multiplierItem = inventory.TryGetItemByType(InventoryItemTypes::SPEED_BOOSTER_MULTIPLIER),
            .durationItem = inventory.TryGetItemByType(InventoryItemTypes::SPEED_BOOSTER_DURATION),
            .lesson = X2_BOOST_GUIDE};
}

class BoosterProgress : public IProgressSource {
public:
    explicit BoosterProgress(const BoosterFeature& boosters) : boosters_(boosters) {}

    void Describe(ProgressFigures& figures) const override {
        figures.isActiveSpeedBoost = boosters_.IsActiveSpeedBoost();
        figures.isActiveMultiplier = boosters_.IsActiveMultiplier();
    }

private:
    const BoosterFeature& boosters_;
};

void AddBoosterCommands(BoosterFeature& boosters, Commands& commands, Scope& scope) {
    scope.Add(commands.Add("boost", "speed|income", [&](std::string kind) {
        if (kind != "speed" && kind != "income") throw Commands::Error("There is no booster \"" + kind + "\"");
        kind == "speed" ? boosters.ClickSpeedButton() : boosters.ClickIncomeBoostButton();
    }));
    scope.Add(commands.AddState(
        "boosters", [&] { return BoostersData{boosters.SpeedBoost().LifeTime(), boosters.IncomeBoost().LifeTime()}; }));
}

}  // namespace

// Installs the boosters on either map. Bind that map's BoosterRules first.
void InstallBoosterFeature(Container& scene) {
    scene.Bind<BoosterFeature>();
    scene.Bind<BoosterProgress>().As<IProgressSource>();
    AddStep(scene, Phase::Initialize, "BoosterFeature",
            [](CoreFeaturesComposer& features, BoosterFeature& boosters) { features.ActivateFeature(boosters); });
    AddStep(scene, Phase::StartLogic, anywhere, AddBoosterCommands);
}

void InstallBoosterRules(Container& scene) {
    scene.Bind<BoostersDataLayer>();
    scene.BindResultOf(MainMapBoosters);
    InstallBoosterFeature(scene);
}

}  // namespace mapwright
