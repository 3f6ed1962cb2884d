#include "engine/data/AuthoredFile.h"
#include "engine/flow/Commands.h"
#include "features/goals/GoalKind.h"
#include "features/goals/kinds/GoalKindRows.h"
#include "features/hub/advisors/AdvisorCommands.h"
#include "features/hub/advisors/HubAdvisorSummonController.h"
#include "features/hub/advisors/HubMinistryService.h"
#include "features/hub/advisors/ui/InstallAdvisorWindows.h"
#include "services/core/lifecycle/Lifecycle.h"
#include "world/levels/GoalInfo.h"

namespace mapwright {
namespace {

void CountAdvisorUpgrades(GoalCounter& goal, HubAdvisorFeature& advisors) { CountItemUpgrades(goal, advisors); }

}  // namespace

void InstallAdvisorRules(Container& scene) {
    auto& files = scene.Get<Files>();
    scene.Keep(ReadAuthoredFile<HubAdvisorsSettings>(files, "Assets/Settings/Advisors.json", "InstallAdvisors"));
    scene.Keep(ReadAuthoredFile<HubMinistrySettings>(files, "Assets/Settings/Ministries.json", "InstallAdvisors"));
    scene.Bind<HubAdvisorsDataLayer>();
    scene.Bind<HubAdvisorFeature>().As<IHubService>();
    scene.Bind<HubMinistryService>();
    scene.Bind<HubAdvisorSummonController>();
    AddStep(scene, Phase::Initialize, "HubAdvisorFeature",
            [](CoreFeaturesComposer& features, HubAdvisorFeature& advisors) { features.ActivateFeature(advisors); });
    AddStep(scene, Phase::Initialize, "HubAdvisorFeature", Make<HubMinistryService>);
}

// Installs the village's advisors, for every map.
void InstallAdvisors(Container& scene) {
    InstallAdvisorRules(scene);
    InstallAdvisorWindows(scene);
    AddStep(scene, Phase::StartLogic, anywhere, AddAdvisorCommands);
    AddGoalKind(scene, {.id = GoalStrategy::UPGRADE_ANY_ADVISOR_N_TIMES, .count = CountAdvisorUpgrades});
    AddAdvisorGoalViews(scene);
}

void InstallMapAdvisorRules(Container& scene) {
    scene.Bind<HubAdvisorRoster>().As<AdvisorRoster>();
    scene.Bind<HubAdvisorAppointmentInitialization>().As<IHubService>();
    AddStep(scene, Phase::Initialize, "HubAdvisorFeature", Make<AdvisorRoster>);
}

// Lets the village's advisors work at the buildings of the main map.
void InstallMapAdvisors(Container& scene) {
    InstallMapAdvisorRules(scene);
    InstallMapAdvisorWindows(scene);
}

}  // namespace mapwright
