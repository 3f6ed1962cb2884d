#pragma once
#include "engine/flow/Container.h"

namespace mapwright {

void InstallAdvisorWindows(Container& scene);
void InstallMapAdvisorWindows(Container& scene);
void AddAdvisorGoalViews(Container& scene);

// Shows the scene's `AdvisorRoster` in the popups of buildings. The scene binds its own `AdvisorBuildingSelectWindow`,
// too.
void InstallPopupAdvisors(Container& scene);
// There and over the buildings.
void InstallRosterViews(Container& scene);

}  // namespace mapwright
