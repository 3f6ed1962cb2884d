#pragma once

namespace mapwright {

class Container;

// In the scene of the main map: what becomes of their cards there.
void InstallAdvisorCards(Container& event);
// On the event's map: the advisors without their windows.
void InstallCaptureAdvisorRules(Container& scene);

}  // namespace mapwright
