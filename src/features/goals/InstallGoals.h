#pragma once

namespace mapwright {

class Container;

// For either map: the table of goals, with what the scripts can do with the goals that are bound as IGoalService.
void InstallGoalKinds(Container& scene);
// The goals of the level, without anything that shows, reports or needs the publisher's services.
void InstallGoalRules(Container& scene);
// Tells analytics and earlier rooms of either map's goals. Before the chain starts.
void InstallGoalReports(Container& scene);

}  // namespace mapwright
