#pragma once
#include "engine/flow/Together.h"
#include "features/guides/Lesson.h"
#include "services/core/lifecycle/Features.h"

namespace mapwright {

// What the lessons of timed events share.

// While it lives, neither the map nor its popups answer, and of the buttons only those that the lesson asks for.
struct ButtonsOnly {
    explicit ButtonsOnly(Lesson& lesson)
        : map(lesson.LockMapInput(MapUserInput::nowhere)),
          interface(lesson.LockUiStep()),
          popups(lesson.LockPopupsStep()),
          camera(lesson.LockCameraMove()) {}

    LambdaDisposable map;
    Lesson::UiLock interface;
    LambdaDisposable popups, camera;
};

// The event's button stands at the right edge of the screen.
inline Flow<bool> TapEventButton(Lesson& lesson, KeptText hudRow) {
    return lesson.Tap(std::string(hudRow), {.hand = {.isMirrored = true}});
}

// From the event's button over its welcome into its window, and on to the rules, which stay open.
template <class WelcomeWindow, class MainWindow, class RuleWindow>
Flow<> LeadToRules(Lesson& lesson, KeptText hudRow, std::string start, std::string info) {
    const auto windows = lesson.LockNavigationStep<WelcomeWindow, MainWindow, RuleWindow>();
    const ButtonsOnly locks(lesson);
    if (!co_await TapEventButton(lesson, hudRow)) co_return;
    if (!co_await lesson.TapIn<WelcomeWindow>(std::move(start))) co_return;
    co_await lesson.TapIn<MainWindow>(std::move(info));
}

// Goes on when the event has ended, with which its lesson ends too.
template <class Event>
Flow<> EndOfFeature(RuntimeFeaturesComposer& features) {
    while (features.IsFeatureActive<Event>()) co_await features.FeatureDisable.Next();
}

// Teaches as long as the event runs and its button leads there. Whom its end surprises, also before the first step, has
// learnt nothing: the guide begins anew with the next event.
template <class Event>
Flow<> TeachDuring(Lesson& lesson, RuntimeFeaturesComposer& features, bool leadsThere, Flow<> script) {
    if (leadsThere) co_await Any(EndOfFeature<Event>(features), std::move(script));
    lesson.isInVain = !leadsThere || !features.IsFeatureActive<Event>();
}

}  // namespace mapwright
