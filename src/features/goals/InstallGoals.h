#pragma once

namespace mapwright {

class Container;

// The table of goals and the chain of a level, without anything that shows, reports or needs the publisher's services.
void InstallGoalRules(Container& scene);

}  // namespace mapwright
