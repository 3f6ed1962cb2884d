#pragma once
#include "features/guides/GuideInvoker.h"
#include "features/guides/Lesson.h"

namespace mapwright {

class AdvisorRoster;

// For lessons about advisors: locks the interface except the target, but darkens nothing.
inline const TapOptions inTheLight{.lock = {.blackout = {}}};

// Whether the building is an open factory that is far enough along its chain for an advisor.
bool IsFactoryForAdvisor(const AdvisorRoster& roster, const Building& building);

// The lesson about an advisor for a factory. It waits for a second advisor, since the first one works in a city.
GuideInvoker FactoryAdvisorGuide(std::string_view name, std::string_view invoker, WithServices<bool> isLearnt);

}  // namespace mapwright
