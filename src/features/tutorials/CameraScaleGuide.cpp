#include "features/tutorials/MapLesson.h"
#include "features/tutorials/Tutorials.h"
#include "services/core/ids/GuideNames.h"
#include "services/core/session/GuideStatus.h"

namespace mapwright {
namespace {

// Two fingers zoom.
Flow<> CameraScaleGuide(Lesson& lesson, MapLesson& map) {
    const auto windows = lesson.LockNavigationStep<>();
    const auto locks = co_await map.LockAllButMap({});
    const auto hand = lesson.ShowScaleUpHand();
    co_await lesson.WaitForCameraScale(10);
}

}  // namespace

GuideInvoker CameraScaleGuideInvoker() {
    return {.name = CAMERA_SCALE_GUIDE,
            .invoker = "CameraScaleGuideInvoker",
            .title = "Camera Scale",
            .triggers = [](GuideStatus& guides) { return Triggers(guides.OnGuideCompleted); },
            .isGuideAllowed = [](GuideStatus& guides) { return guides.IsGuideComplete(MAP_WAREHOUSE_GUIDE); },
            .script = CameraScaleGuide};
}

}  // namespace mapwright
