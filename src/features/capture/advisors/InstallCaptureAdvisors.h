#pragma once

namespace mapwright {

class Container;

// Installs the event's advisors in the scene of the main map, where they can only receive cards.
void InstallAdvisorCards(Container& event);
// Installs the advisors on the event's map, without their windows.
void InstallCaptureAdvisorRules(Container& scene);

}  // namespace mapwright
