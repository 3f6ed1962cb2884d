#include "engine/flow/Together.h"
#include "features/capture/event/CaptureTerritoriesEvent.h"
#include "features/capture/record/CtDataLayer.h"
#include "features/capture/ui/CtInfoWindow.h"
#include "features/capture/ui/CtRunWindows.h"
#include "features/guides/GuideInvoker.h"
#include "features/tutorials/EventLesson.h"
#include "services/core/ids/GuideNames.h"
#include "shell/ui/HudNames.h"

namespace mapwright {
namespace {

// Leads the player through the rules, which they can read in peace, to the event's own map. Opening the window was the
// first step, even if the player did that on their own.
Flow<> LeadThroughInfoWindow(Lesson& lesson) {
    lesson.nextStep = 2;
    if (!co_await lesson.TapIn<CtInfoWindow>("ct_info_rules")) co_return;
    co_await NextFrame();
    co_await lesson.WaitUntilRead<CtRuleWindow>();
    if (co_await lesson.Top<CtInfoWindow>()) co_await lesson.Tap("ct_info_go");
}

Flow<> LeadIntoEvent(Lesson& lesson, Navigator& navigator) {
    if (navigator.IsControllerActiveInHistory<CtInfoWindow>()) co_return co_await LeadThroughInfoWindow(lesson);
    co_await lesson.WaitForAllWindowsClosedStep();
    co_await lesson.WaitForCameraAvailable();
    const auto windows = lesson.LockNavigationStep<CtInfoWindow, CtRuleWindow>();
    const auto map = lesson.LockMapInput(MapUserInput::nowhere);
    const auto popups = lesson.LockPopupsStep();
    const auto camera = lesson.LockCameraMove();
    if (co_await lesson.Tap(std::string(HudRows::CAPTURE_TERRITORIES))) co_await LeadThroughInfoWindow(lesson);
}

// If the event ends during the lesson, the lesson counts as complete.
Flow<> CtGuide(Lesson& lesson, Navigator& navigator, RuntimeFeaturesComposer& features) {
    co_await Any(EndOfFeature<CaptureTerritoriesEvent>(features), LeadIntoEvent(lesson, navigator));
}

Triggers EventMayRun(RuntimeFeaturesComposer& features) { return Triggers(features.FeatureEnable); }

bool IsEventRunning(RuntimeFeaturesComposer& features) { return features.IsFeatureActive<CaptureTerritoriesEvent>(); }

}  // namespace

GuideInvoker CtGuideInvoker() {
    return {
        .name = CT_GUIDE,
        .invoker = "CtGuideInvoker",
        .title = CT_GUIDE,
        .triggers = EventMayRun,
        .isGuideAllowed = IsEventRunning,
        .turn = GuideTurn::AsAGreeting,
        .isFoundMeanwhile = [](CaptureTerritoriesEvent& event) { return event.DataLayer()->run.hasClickedGoButton; },
        .opening = GuideOpening::AtOnce,
        .script = CtGuide};
}

}  // namespace mapwright
