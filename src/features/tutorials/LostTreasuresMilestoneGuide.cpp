#include "features/events/lost_treasures/LostTreasuresMilestoneService.h"
#include "features/events/lost_treasures/ui/LostTreasuresDiscoveryPage.h"
#include "features/events/lost_treasures/ui/LostTreasuresWindow.h"
#include "features/guides/GuideInvoker.h"
#include "features/tutorials/EventLesson.h"
#include "services/core/lifecycle/GuideStatus.h"

namespace mapwright {
namespace {

constexpr std::string_view LOST_TREASURES_MILESTONE_GUIDE = "LostTreasuresMilestoneGuide";

// Whether the player can tap the milestones' button: neither a reward from a stone nor a question covers the board.
bool CanTapMilestones(Navigator& navigator, Anchors& anchors) {
    const auto* window = navigator.TryGetTopScreen<LostTreasuresWindow>();
    return window && anchors.Find("lost_treasures_milestones") &&
           window->node.Find<LostTreasuresDiscoveryPage>("Pages/Discovery").IsBoardReady();
}

// Leads the player to the first chest for spending pickaxes.
Flow<> ClaimFirstMilestone(Lesson& lesson) {
    const ButtonsOnly locks(lesson);
    if (co_await lesson.Tap("lost_treasures_milestones")) co_await lesson.Tap("lost_treasures_first_milestone");
}

Flow<> LostTreasuresMilestoneGuide(Lesson& lesson, RuntimeFeaturesComposer& features) {
    return TeachDuring<LostTreasuresEvent>(lesson, features, true, ClaimFirstMilestone(lesson));
}

}  // namespace

GuideInvoker LostTreasuresMilestoneGuideInvoker() {
    return {.name = LOST_TREASURES_MILESTONE_GUIDE,
            .invoker = "LostTreasuresMilestoneGuideInvoker",
            .title = LOST_TREASURES_MILESTONE_GUIDE,
            .triggers =
                [](Navigator& navigator, LostTreasuresExcavationService& excavation, GuideStatus& guides) {
                    return Triggers(excavation.BoardReady, navigator.WindowClose, guides.OnGuideCompleted);
                },
            .isGuideAllowed =
                [](Navigator& navigator, Anchors& anchors, LostTreasuresMilestoneService& milestones) {
                    return milestones.NotificationsCount(LostTreasuresPage::Discovery) > 0 &&
                           CanTapMilestones(navigator, anchors);
                },
            .opening = GuideOpening::AtOnce,
            .script = LostTreasuresMilestoneGuide};
}

}  // namespace mapwright
