#include "features/hub/advisors/ui/InstallAdvisorWindows.h"

#include "features/goals/GoalKind.h"
#include "features/goals/ui/GoalHintContext.h"
#include "features/goals/ui/GoalKindViews.h"
#include "features/hub/advisors/ui/AdvisorSelectConfirmationWindow.h"
#include "features/hub/advisors/ui/BuildingPointersUI.h"
#include "features/hub/advisors/ui/HubAcademyWindow.h"
#include "features/hub/advisors/ui/HubAdvisorDropWindow.h"
#include "features/hub/advisors/ui/HubAdvisorSelectInfoPanel.h"
#include "features/hub/advisors/ui/HubAdvisorSelectWindows.h"
#include "features/hub/advisors/ui/HubAdvisorUpgradeWindow.h"
#include "features/hub/advisors/ui/HubMinistryFlag.h"
#include "features/hub/advisors/ui/HubShrineWindow.h"
#include "features/hub/advisors/ui/PopupAdvisorSections.h"
#include "features/hub/advisors/ui/SmallAdvisorWindows.h"
#include "features/hub/advisors/ui/SummoningGuideWindows.h"
#include "features/hub/ui/HubWindow.h"
#include "services/core/ids/GuideNames.h"
#include "services/core/lifecycle/GuideStatus.h"
#include "services/core/lifecycle/Lifecycle.h"
#include "shell/ui/WindowKit.h"
#include "world/levels/GoalInfo.h"

namespace mapwright {
namespace {

Refusal CheckSummoning(const GoalCounter&, const GuideStatus& guides) {
    return CheckGuide(guides, HUB_SUMMONING_GUIDE);
}

Flow<> ShowAcademy(const GoalCounter&, GoalHintContext& hint) {
    co_await GoalHintContext::Pause();
    co_await hint.Open<HubWindow>();
    co_await GoalHintContext::Pause();
    co_await hint.Open<IHubAcademyWindow>();
}

}  // namespace

void InstallAdvisorWindows(Container& scene) {
    auto& layouts = scene.Get<Layouts>();
    layouts.Register<AdvisorWindowAvatar>();
    layouts.Register<HubAdvisorSelectInfoPanel>();
    layouts.Register<HubAdvisorWindowCard>();
    layouts.Register<HubMinistryFlag>();

    scene.Bind<AdvisorSelectServices>();
    scene.Bind<HubAcademyWindowControllerLogic>().As<IAdvisorsTab>();

    using enum ResourceKind;
    BindWindow<HubAcademyWindow, IHubAcademyWindow>(
        scene, "HubAcademyWindow", {.lazy = true, .hidesHud = true, .bars = {Crystal, Hammer, Potion}});
    BindWindow<HubShrineWindow, IHubShrineWindow>(
        scene, "HubShrineWindow", {.lazy = true, .hidesHud = true, .bars = {Crystal, Hammer, SummoningCrystal}});
    BindWindow<HubAdvisorUpgradeWindow>(scene, "HubAdvisorUpgradeWindow", {.lazy = true, .bars = {Crystal, Potion}});
    BindWindow<HubBuyAdvisorCardsWindow>(scene, "HubBuyAdvisorCardsWindow",
                                         {.layout = "BuyResourcesWindow", .lazy = true, .bars = {Crystal, Potion}});
    BindWindow<HubAdvisorRewardWindow>(scene, "HubAdvisorRewardWindow",
                                       {.layout = "MainRewardWindow", .lazy = true, .hidesHud = true});
    BindWindow<HubAdvisorDropWindow>(scene, "HubAdvisorDropWindow", {.lazy = true, .hidesHud = true, .bars = {}});
    BindWindow<HubAdvisorSelectWindow>(scene, "HubAdvisorSelectWindow", {.lazy = true, .bars = {}});
    BindWindow<AdvisorSelectConfirmationWindow>(scene, "AdvisorSelectConfirmationWindow", {.lazy = true});
    BindWindow<HubSummoningCrystalEarnGuideWindow>(scene, "HubSummoningCrystalEarnGuideWindow",
                                                   {.lazy = true, .bars = {}});
    BindWindow<HubSummoningCrystalGuideWindow>(scene, "HubSummoningCrystalGuideWindow", {.lazy = true, .bars = {}});
}

void InstallMapAdvisorWindows(Container& scene) {
    BindWindow<HubAdvisorBuildingSelectWindow, AdvisorBuildingSelectWindow>(scene, "HubAdvisorBuildingSelectWindow",
                                                                            {.lazy = true, .bars = {}});
    InstallRosterViews(scene);
    AddStep(scene, Phase::LateTick, "WorldSpaceUI", &BuildingPointersUI::FadeAsPlayerComesNear);
}

void AddAdvisorGoalViews(Container& scene) {
    using GoalStrategy::UPGRADE_ANY_ADVISOR_N_TIMES;
    AddGoalLook(scene, UPGRADE_ANY_ADVISOR_N_TIMES,
                {"goal_upgrade_any_advisor", GoalWords::N, "Assets/Pictures/Icons/advisor_random.svg"});
    AddGoalHint(scene, UPGRADE_ANY_ADVISOR_N_TIMES,
                {.show = ShowAcademy, .check = CheckSummoning, .isCancelledByTouch = false});
}

void InstallRosterViews(Container& scene) {
    scene.Bind<PopupAdvisorButton>().As<IPopupSection>();
    scene.Bind<PopupMinistryButton>().As<IPopupSection>();
    scene.Bind<BuildingPointersUI>();
    AddStep(scene, Phase::LateTick, "WorldSpaceUI", &BuildingPointersUI::Tick);
}

}  // namespace mapwright
