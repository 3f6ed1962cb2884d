#pragma once

namespace mapwright {

class Container;

// For the scene of the main map, where the event's advisors can only receive cards.
void InstallAdvisorCards(Container& event);
// For the event's map: the advisors without their windows.
void InstallCaptureAdvisorRules(Container& scene);

}  // namespace mapwright
