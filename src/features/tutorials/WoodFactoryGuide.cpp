#include "features/guides/GuideInvoker.h"
#include "features/tutorials/MapLesson.h"
#include "world/connections/ConnectionsService.h"

namespace mapwright {
namespace {

constexpr Hex woodFactoryHex{8, 9}, cityHex{6, 8}, sawmillHex{6, 6}, sawmillConnectionHex{6, 7}, middle{7, 7};
constexpr std::array requiredHexes{Hex(7, 9), Hex(8, 8), Hex(7, 8), Hex(7, 7), Hex(7, 6)};  // beginning at the factory
constexpr Ease connectStepEase = Ease::InOutQuad;
constexpr float cameraSize = 8.5f;

// Has the player redirect the sawmill's boards to the wood factory, and bring the factory's goods to the city.
Flow<> WoodFactoryGuide(Lesson& lesson, MapLesson& map, Buildings& buildings, ConnectionsService& connections) {
    const auto windows = lesson.LockNavigationStep<>();
    const auto locks = co_await map.LockAllButMap({woodFactoryHex, sawmillHex});

    co_await lesson.ZoomTo(sawmillConnectionHex, cameraSize);
    const auto *sawmill = buildings.TryGetBuilding(sawmillHex), *city = buildings.TryGetBuilding(cityHex);
    if (sawmill && city && connections.HasConnection(*sawmill, *city)) {
        const auto camera = lesson.LockCameraMove();
        co_await lesson.BreakConnection(sawmillConnectionHex);
    }
    lesson.nextStep = 3;
    co_await lesson.ZoomTo(middle, cameraSize);

    const auto camera = lesson.LockCameraMove();
    for (Hex hex : requiredHexes) {
        lesson.nextStep = 4;
        co_await lesson.OpenHex(hex);
    }
    co_await lesson.Connect(sawmillHex, woodFactoryHex, connectStepEase);
    co_await lesson.Connect(woodFactoryHex, cityHex, connectStepEase);
}

void PayMissingHexes(MapLesson& lesson, GameStateDataLayer& state, Map& map) {
    const auto missing =
        std::ranges::count_if(requiredHexes, [&](Hex hex) { return map.Find(hex) && !map.At(hex).open; });
    lesson.GiveHexes(state->isGuidWoodFactoryGold, 1, map.OpenCount(), static_cast<int>(missing));
}

bool IsFactoryOpen(Buildings& buildings) {
    const auto* factory = buildings.TryGetBuilding(woodFactoryHex);
    return factory && factory->open;
}

}  // namespace

GuideInvoker WoodFactoryGuideInvoker() {
    return {.name = "WoodFactoryGuide",
            .invoker = "WoodFactoryGuideInvoker",
            .title = "Wood factory guide",
            .triggers = [](Map& map) { return Triggers(map.Opened); },
            .isGuideAllowed = IsFactoryOpen,
            .script = WoodFactoryGuide,
            .onStart = PayMissingHexes};
}

}  // namespace mapwright
