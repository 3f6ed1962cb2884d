#include "engine/data/AuthoredFile.h"
#include "engine/flow/Commands.h"
#include "features/level_features/map_coins/MainMapCoinRules.h"
#include "features/level_features/map_coins/ui/MapCoinsView.h"
#include "services/core/lifecycle/Lifecycle.h"

namespace mapwright {
namespace {

void AddCommands(MapCoinsFeature& coins, Signals& signals, Commands& commands, Scope& scope) {
    scope.Add(commands.AddState("mapCoins", [&] {
        auto list = Json::Array();
        for (auto& [hex, award] : coins.MapCoins())
            list.Append(Json::Object({{"q", hex.q}, {"r", hex.r}, {"award", award.amount}}));
        return list;
    }));
    scope.Add(commands.Add("map_coin", "", [&] { signals.Get<DebugCreateMapCoinSignal>().Raise({}); }));
}

}  // namespace

// Installs the coins on either map. Bind that map's MapCoinsSettings and IMapCoinRules first.
void InstallMapCoinsFeature(Container& scene) {
    scene.Bind<MapCoinsFeature>().As<IMapPickups>();
    AddStep(scene, Phase::Initialize, "MapCoinsFeature",
            [](RuntimeFeaturesComposer& features, MapCoinsFeature& coins) { features.ActivateFeature(coins); });
    AddStep(scene, Phase::StartLogic, anywhere, AddCommands);
}

void InstallMapCoinRules(Container& scene) {
    scene.Keep(ReadAuthoredFile<MapCoinsSettings>(scene.Get<Files>(), "Assets/Settings/MapCoins.json", "MapCoins"));
    scene.Bind<MainMapCoinRules>().As<IMapCoinRules>();
    InstallMapCoinsFeature(scene);
}

void InstallMapCoinUi(Container& scene) {
    scene.Bind<MapCoinsView>().As<IMapLayer>();
    AddStep(scene, Phase::Initialize, "MapCoinsFeature", Make<MapCoinsView>);
}

}  // namespace mapwright
