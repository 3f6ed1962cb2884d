#pragma once
#include "engine/flow/Container.h"

namespace mapwright {

void InstallAdvisorWindows(Container& scene);
void InstallMapAdvisorWindows(Container& scene);
void AddAdvisorGoalViews(Container& scene);

// Shows the scene's `AdvisorRoster` on its map: in the popups of buildings and over them. The scene binds its own
// `AdvisorBuildingSelectWindow`, too.
void InstallRosterViews(Container& scene);

}  // namespace mapwright
