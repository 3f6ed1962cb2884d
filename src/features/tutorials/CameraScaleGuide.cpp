#include "features/guides/GuideInvoker.h"
#include "features/tutorials/MapLesson.h"
#include "services/core/ids/GuideNames.h"
#include "services/core/lifecycle/GuideStatus.h"

namespace mapwright {
namespace {

// Teaches zooming with two fingers.
Flow<> CameraScaleGuide(Lesson& lesson, MapLesson& map) {
    const auto windows = lesson.LockNavigationStep<>();
    const auto locks = co_await map.LockAllButMap({});
    const auto lines = lesson.LockLines();  // touches at the hands would hit the newest line
    const auto hand = lesson.ShowScaleUpHand();
    co_await lesson.WaitForCameraScale(10);
}

// In a save from a version without lessons, the player may already be beyond the warehouse's sector. They still need
// this lesson, since it unlocks the upgrades that the level's goals ask for.
bool IsWarehouseBehind(GuideStatus& guides, MapSectors& sectors) {
    constexpr int warehouseSector = 2;
    return guides.IsGuideComplete(MAP_WAREHOUSE_GUIDE) || sectors.Current() > warehouseSector;
}

}  // namespace

GuideInvoker CameraScaleGuideInvoker() {
    return {.name = CAMERA_SCALE_GUIDE,
            .invoker = "CameraScaleGuideInvoker",
            .title = "Camera Scale",
            .triggers = [](GuideStatus& guides) { return Triggers(guides.OnGuideCompleted); },
            .isGuideAllowed = IsWarehouseBehind,
            .script = CameraScaleGuide};
}

}  // namespace mapwright
