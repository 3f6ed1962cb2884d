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
    const auto lines = lesson.LockLines();  // the hands lie over the newest one
    const auto hand = lesson.ShowScaleUpHand();
    co_await lesson.WaitForCameraScale(10);
}

// In a save from before the lessons, the player may have left the warehouse's sector behind. The upgrades, which the
// level's goals ask for, open only after this lesson.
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
