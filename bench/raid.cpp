// What raids cost per frame at their height, all on one screen: the fight, its figures, spears and bullets, and the
// highest fire, up to the list that the renderer gets. Each raid has 5 raiders and 7 defenders, the most that the
// shipped document allows, and nobody falls.
#include <benchmark/benchmark.h>

#include "CountedAllocations.h"
#include "HeadlessApplication.h"
#include "app/StartGame.h"
#include "features/enemies/VillageLevel.h"
#include "features/enemies/ui/BuildingFireProvider.h"
#include "features/enemies/ui/EnemiesSounds.h"
#include "features/enemies/ui/RaidView.h"
#include "features/guides/OnlyGuides.h"
#include "world/connections/DragCamera.h"

namespace mapwright {
namespace {

// A row for each raid: a city, a forest and a village.
struct RaidedLand : SmallLevel {
    explicit RaidedLand(int raids) {
        config.isEnemiesFeatureEnabled = 1;
        VillageLevel::GiveOnly(*this, VillageRewardType::Enemy, 5);
        VillageLevel::Tune(*this, [](auto& info) {
            info.enemyHp = countable.most;
            info.defenderForLevelAmount = {7};
        });
        for (auto& tile : map.tiles) {
            tile.sector = tile.At() == Hex() ? 1 : 2;
            tile.open = tile.sector == 1;
        }
        std::vector<Hex> villages;
        for (int row = 0; row < raids; ++row) {
            const Hex middle(1 - row, 3 * row - 3);
            Place("City", middle + Hex(-3, 0));
            Place("Forest", middle + Hex(1, 0));
            Place("Village", villages.emplace_back(middle + Hex(3, 0)));
        }

        StartGame(application, {.gameplay = {[this](Container& services) { Install(services); }, OnlyGuides({})}});
        if (!ReachMap(application)) throw std::runtime_error("The map doesn't start");
        scene = &application.scenes.Active()->container;
        VillageLevel::OpenAllButVillages(*this);
        for (Hex village : villages) Get<OpenHexCommand>().OpenHexForFree(village);
        application.input.Press(0, {540, 100});
        application.loop.Run(200);
    }

    template <class Service>
    Service& Get() {
        return scene->Get<Service>();
    }
    Building& At(Hex hex) { return *Get<Buildings>().TryGetBuilding(hex); }

    HeadlessApplication application;
    Container* scene;
};

void Frame(benchmark::State& state) {
    RaidedLand land(static_cast<int>(state.range()));
    auto& camera = land.Get<DragCamera>();
    camera.SetClampEnabled(false);
    camera.SetCameraSize(16);
    camera.MoveCameraToHex(Hex());
    auto& feature = land.Get<MapEnemiesFeature>();
    auto& buildings = land.Get<Buildings>();
    auto& sounds = land.Get<EnemiesSounds>();
    IMapLayer* const layers[] = {&land.Get<RaidView>(), &land.Get<BuildingFireProvider>(), &land.Get<MapEffects>()};
    auto& painter = land.application.painter;
    WorldBatch batch;
    auto frame = [&] {
        buildings.now += Loop::stepSeconds;
        feature.Tick();
        sounds.Tick();
        painter.Begin({1080, 1920}, 1);
        batch.Clear();
        for (auto* layer : layers) {
            WorldSprite sprite;
            for (auto& building : buildings.All()) layer->ChangeSprite(building, sprite);
            layer->AddTo({batch, camera.MainCamera(), buildings.now});
        }
        batch.Draw(painter, camera.MainCamera());
    };
    for (int i = 0; i < 3000; ++i) frame();
    CountedAllocations allocations(state);
    for (auto _ : state) frame();
    for (auto& gang : land.Get<Raids>().Gangs()) state.counters["raiders"] += static_cast<double>(gang->members.size());
    for (auto& gang : land.Get<VillageDefenderController>().Gangs())
        state.counters["defenders"] += static_cast<double>(gang.members.size());
    state.counters["triangles"] = static_cast<double>(std::as_const(painter).List().Indices().size()) / 3;
}
BENCHMARK(Frame)->ArgName("raids")->Arg(1)->Arg(3)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace mapwright
