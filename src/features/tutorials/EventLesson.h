#pragma once
#include "engine/flow/Together.h"
#include "features/guides/Lesson.h"
#include "services/core/lifecycle/Features.h"

namespace mapwright {

// What the lessons of timed events share.

// Keeps the map, its popups and the camera locked while it lives. It also locks the buttons, but only until the
// lesson's first `Tap` ends: from then on, each step locks them itself.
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

// The hand is mirrored, since the event's button is at the right edge of the screen.
inline Flow<bool> TapEventButton(Lesson& lesson, KeptText hudRow) {
    return lesson.Tap(std::string(hudRow), {.hand = {.isMirrored = true}});
}

// Leads the player from the event's button through its welcome and main windows to the rules, which stay open.
template <class WelcomeWindow, class MainWindow, class RuleWindow>
Flow<> LeadToRules(Lesson& lesson, KeptText hudRow, std::string start, std::string info) {
    const auto windows = lesson.LockNavigationStep<WelcomeWindow, MainWindow, RuleWindow>();
    const ButtonsOnly locks(lesson);
    if (!co_await TapEventButton(lesson, hudRow)) co_return;
    if (!co_await lesson.TapIn<WelcomeWindow>(std::move(start))) co_return;
    co_await lesson.TapIn<MainWindow>(std::move(info));
}

// Waits until the event has ended. Its lesson ends with it.
template <class Event>
Flow<> EndOfFeature(RuntimeFeaturesComposer& features) {
    while (features.IsFeatureActive<Event>()) co_await features.FeatureDisable.Next();
}

// Teaches while the event runs, if its button leads to the lesson's first window. If the event ends first, even before
// the first step, the player has learnt nothing: the guide begins again with the next event.
template <class Event>
Flow<> TeachDuring(Lesson& lesson, RuntimeFeaturesComposer& features, bool leadsThere, Flow<> script) {
    if (leadsThere) co_await Any(EndOfFeature<Event>(features), std::move(script));
    lesson.isInVain = !leadsThere || !features.IsFeatureActive<Event>();
}

}  // namespace mapwright
