#include "features/guides/GuideInvoker.h"
#include "features/tutorials/MapLesson.h"
#include "services/wrapper/KwoWrapperGameConfig.h"

namespace mapwright {
namespace {

constexpr Hex forest{4, 8}, between{5, 8}, city{6, 8}, sawmill{6, 6};
constexpr std::array wayToSawmill{Hex(5, 7), Hex(6, 7), sawmill};
constexpr Ease connectStepEase = Ease::InOutQuad;
constexpr float cameraSize = 5;

// Teaches the three basic actions on the map: opening a hex, drawing a line and breaking one.
Flow<> MainGuide(Lesson& lesson, MapLesson& map) {
    const auto windows = lesson.LockNavigationStep<>();
    const auto locks = co_await map.LockAllButMap({forest, sawmill});
    const auto camera = lesson.LockCameraMove();

    co_await lesson.OpenHex(between);
    const bool hasFirstLine = co_await lesson.Connect(forest, city, connectStepEase);
    for (Hex hex : wayToSawmill) co_await lesson.OpenHex(hex);
    co_await lesson.Connect(forest, sawmill, connectStepEase);
    co_await lesson.Connect(sawmill, city, connectStepEase);
    if (hasFirstLine) co_await lesson.BreakConnection(between);
}

void PayAndZoomIn(MapLesson& lesson, GameStateDataLayer& state, Map& map, DragCamera& camera,
                  const KwoWrapperGameConfig& config) {
    lesson.GiveHexes(state->isGuidMainGold, 1, map.OpenCount(), 4);
    if (config.isCameraMoveOnMainGuideEnabled == 1) camera.SetCameraSize(camera.SizeForScreen(cameraSize));
    camera.MoveCameraToHex(between);
}

void ResetCamera(DragCamera& camera, const KwoWrapperGameConfig& config) {
    if (config.isCameraMoveOnMainGuideEnabled == 1) camera.SetCameraSizeTween(camera.BaseOrthographicSize(), 1);
    ShowFirstRegion(camera);
}

}  // namespace

GuideInvoker MainGuideInvoker() {
    return {.name = "MainGuide",
            .invoker = "MainGuideInvoker",
            .title = "Main guide",
            .script = MainGuide,
            .onStart = PayAndZoomIn,
            .onEnd = ResetCamera};
}

}  // namespace mapwright
