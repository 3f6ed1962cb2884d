#include "features/guides/GuideInvoker.h"
#include "features/tutorials/MapLesson.h"
#include "features/windows/RocketWindow.h"

namespace mapwright {
namespace {

constexpr int sector = 3;
constexpr Hex treeHex{8, 6}, rocketHex{10, 5};
constexpr std::array way{Hex(9, 6), Hex(9, 5), rocketHex};

// Leads the player to the rocket, its window and the line that brings it its first goods.
Flow<> RocketGuide(Lesson& lesson, MapLesson& map, Navigator& navigator) {
    const auto windows = lesson.LockNavigationStep<RocketWindow>();
    const auto locks = co_await map.LockAllButMap({treeHex, rocketHex});

    co_await lesson.ZoomTo(rocketHex, 8);
    const auto camera = lesson.LockCameraMove();
    for (Hex hex : way) co_await lesson.OpenHex(hex);

    const auto window = navigator.TryGetControllerInHistory<RocketWindow>();
    auto onlyWindow = lesson.LockUiStep(window ? Handle(window->node) : nullptr);
    co_await lesson.WaitForAllWindowsClosedStep();
    onlyWindow.blackout.End();
    co_await lesson.Connect(treeHex, rocketHex);
}

void PayHexes(MapLesson& lesson, GameStateDataLayer& state) {
    lesson.GiveHexes(state->isGuideRocketGoldKey, sector, 0, way.size());
}

}  // namespace

GuideInvoker RocketGuideInvoker() {
    return {.name = "RocketGuide",
            .invoker = "RocketGuideInvoker",
            .title = "Rocket guide",
            .triggers = [](MapSectors& sectors) { return Triggers(sectors.SectorUnlocked); },
            .isGuideAllowed = [](MapSectors& sectors) { return sectors.Current() == sector; },
            .script = RocketGuide,
            .onStart = PayHexes};
}

}  // namespace mapwright
