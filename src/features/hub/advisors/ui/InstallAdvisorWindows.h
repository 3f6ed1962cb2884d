#pragma once
#include "engine/flow/Container.h"

namespace mapwright {

void InstallAdvisorWindows(Container& scene);
void InstallMapAdvisorWindows(Container& scene);
void AddAdvisorGoalViews(Container& scene);

// Shows the scene's `AdvisorRoster` over the buildings and in their popups. The scene also has to bind its own
// `AdvisorBuildingSelectWindow`.
void InstallRosterViews(Container& scene);

}  // namespace mapwright
