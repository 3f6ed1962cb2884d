#pragma once

namespace mapwright {

class Container;

// Installs, on either map, the table of goal kinds, and the commands and ticks of the goals bound as IGoalService.
void InstallGoalKinds(Container& scene);
// Installs the goals of the level, without anything that shows them, reports them or needs the publisher's services.
void InstallGoalRules(Container& scene);
// Reports the goals of either map to analytics, and to earlier code that asks about them. Call this before installing
// the goals themselves.
void InstallGoalReports(Container& scene);

}  // namespace mapwright
