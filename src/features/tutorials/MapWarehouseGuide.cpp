#include "features/guides/GuideInvoker.h"
#include "features/level_features/investor/InvestorFeature.h"
#include "features/tutorials/MapLesson.h"
#include "services/core/ids/GuideNames.h"
#include "services/core/lifecycle/GuideStatus.h"
#include "shell/ui/Hud.h"
#include "shell/ui/HudNames.h"

namespace mapwright {
namespace {

constexpr int sector = 2;
constexpr Hex warehouse{10, 7}, bakery{12, 7}, mill{10, 9}, field{8, 11}, cityHex{6, 8};
constexpr std::array way{warehouse, Hex(11, 7), bakery, Hex(11, 8), mill, Hex(9, 10), field};

LambdaDisposable LockHud(Hud& hud) {
    hud.Refresh();
    hud.IsLockedByGuide = true;
    return LambdaDisposable([&hud] { hud.IsLockedByGuide = false; });
}

// Has the player build a whole production chain in the new sector, which reaches the city through the warehouse.
Flow<> MapWarehouseGuide(Lesson& lesson, MapLesson& map, Hud& hud, InvestorFeature& investor) {
    const auto windows = lesson.LockNavigationStep<>();
    const auto locks = co_await map.LockAllButMap({field, mill, bakery, warehouse});
    const auto goalsBar = hud.SetButtonActive(HudRows::GOALS_BAR, HudRowState::Hidden);
    const auto noInvestor = investor.KeepAway();
    const auto stillHud = LockHud(hud);

    co_await lesson.ZoomTo({11, 7}, 8.5f);
    {
        const auto camera = lesson.LockCameraMove();
        for (Hex hex : way) co_await lesson.OpenHex(hex);
        co_await lesson.Connect(field, mill);
        co_await lesson.Connect(mill, bakery);
        co_await lesson.Connect(bakery, warehouse);
    }
    co_await lesson.ZoomTo({8, 8}, 12);
    const auto camera = lesson.LockCameraMove();
    co_await lesson.Connect(warehouse, cityHex);
}

void PayHexes(MapLesson& lesson, GameStateDataLayer& state) {
    lesson.GiveHexes(state->isGuideWarehouseGold, sector, 0, way.size());
}

}  // namespace

GuideInvoker MapWarehouseGuideInvoker() {
    return {.name = MAP_WAREHOUSE_GUIDE,
            .invoker = "MapWarehouseGuideInvoker",
            .title = "Warehouse guide",
            .triggers = [](MapSectors& sectors,
                           GuideStatus& guides) { return Triggers(sectors.SectorUnlocked, guides.OnGuideCompleted); },
            .isGuideAllowed = [](MapSectors& sectors) { return sectors.Current() == sector; },
            .script = MapWarehouseGuide,
            .onStart = PayHexes};
}

}  // namespace mapwright
