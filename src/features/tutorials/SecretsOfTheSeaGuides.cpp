#include "features/events/secrets_of_the_sea/ui/SecretsOfTheSeaEventWindows.h"
#include "features/events/secrets_of_the_sea/ui/SecretsOfTheSeaGoalWindow.h"
#include "features/events/secrets_of_the_sea/ui/SecretsOfTheSeaWindow.h"
#include "features/guides/GuideInvoker.h"
#include "features/tutorials/EventLesson.h"
#include "services/core/lifecycle/GuideStatus.h"
#include "shell/ui/HudNames.h"

namespace mapwright {
namespace {

// While rewards of an earlier run are unclaimed, the button leads to those instead.
bool LeadsToChart(RuntimeFeaturesComposer& features, SecretsOfTheSeaEvent& event) {
    return features.IsFeatureActive(event) && !event.HasForgottenRewards();
}

// Leads the player from the event's button to the chart and then to its rules, which stay open.
Flow<> LeadToChartRules(Lesson& lesson) {
    const auto windows = lesson.LockNavigationStep<SecretsOfTheSeaWindow, SecretsOfTheSeaRuleWindow>();
    const ButtonsOnly locks(lesson);
    if (!co_await TapEventButton(lesson, HudRows::SECRETS_OF_THE_SEA)) co_return;
    co_await lesson.TapIn<SecretsOfTheSeaWindow>("secrets_of_the_sea_info");
}

Flow<> SecretsOfTheSeaGuide(Lesson& lesson, RuntimeFeaturesComposer& features, SecretsOfTheSeaEvent& event) {
    return TeachDuring<SecretsOfTheSeaEvent>(lesson, features, LeadsToChart(features, event), LeadToChartRules(lesson));
}

// Leads the player to the first chest that can be claimed. If the chart isn't open, opening it is the first step.
Flow<> ClaimFirstChest(Lesson& lesson, SecretsOfTheSeaEvent& event, Navigator& navigator) {
    const bool isAtChart = navigator.TryGetTopScreen<SecretsOfTheSeaWindow>() != nullptr ||
                           navigator.TryGetTopScreen<SecretsOfTheSeaGoalWindow>() != nullptr;
    if (!isAtChart) {
        co_await lesson.WaitForAllWindowsClosedStep();
        co_await lesson.WaitForCameraAvailable();
    }
    const auto windows = lesson.LockNavigationStep<SecretsOfTheSeaWindow>();
    const auto map = lesson.LockMapInput(MapUserInput::nowhere);
    const auto popups = lesson.LockPopupsStep();
    const auto camera = lesson.LockCameraMove();

    if (!isAtChart && !co_await TapEventButton(lesson, HudRows::SECRETS_OF_THE_SEA)) co_return;
    lesson.nextStep = 2;
    const auto chart = co_await lesson.Top<SecretsOfTheSeaWindow>();
    const int chest = event.Grid().FirstChestToClaim();
    if (chart && chest >= 0) co_await lesson.Tap(chart->ChestView(chest), {.hand = {.isMirrored = true}});
}

Flow<> SecretsOfTheSeaChestGuide(Lesson& lesson, SecretsOfTheSeaEvent& event, Navigator& navigator,
                                 RuntimeFeaturesComposer& features) {
    return TeachDuring<SecretsOfTheSeaEvent>(lesson, features, LeadsToChart(features, event),
                                             ClaimFirstChest(lesson, event, navigator));
}

}  // namespace

GuideInvoker SecretsOfTheSeaGuideInvoker() {
    return {.name = "SecretsOfTheSeaGuide",
            .invoker = "SecretsOfTheSeaGuideInvoker",
            .title = "SecretsOfTheSeaGuide",
            .triggers =
                [](RuntimeFeaturesComposer& features, SecretsOfTheSeaEvent& event) {
                    return Triggers(features.FeatureEnable, event.OnForgottenRewardClaimed);
                },
            .isGuideAllowed = LeadsToChart,
            .turn = GuideTurn::AfterOwnPlay,
            .isFoundMeanwhile = [](SecretsOfTheSeaEvent& event) { return event.IsSeenByPlayer(); },
            .script = SecretsOfTheSeaGuide};
}

GuideInvoker SecretsOfTheSeaChestGuideInvoker() {
    return {.name = "SecretsOfTheSeaChestGuide",
            .invoker = "SecretsOfTheSeaChestGuideInvoker",
            .title = "SecretsOfTheSeaChestGuide",
            .triggers =
                [](SecretsOfTheSeaEvent& event) {
                    return Triggers(event.OnAnyRewardClaimed, event.OnForgottenRewardClaimed);
                },
            .isGuideAllowed =
                [](RuntimeFeaturesComposer& features, SecretsOfTheSeaEvent& event) {
                    return LeadsToChart(features, event) && event.Grid().FirstChestToClaim() >= 0;
                },
            .opening = GuideOpening::AtOnce,
            .script = SecretsOfTheSeaChestGuide};
}

}  // namespace mapwright
