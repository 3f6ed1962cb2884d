#pragma once
#include "features/guides/GuideInvoker.h"
#include "features/guides/Lesson.h"

namespace mapwright {

class AdvisorRoster;

// Of the lessons that put an advisor to work. Nothing is darkened in them.
inline const TapOptions inTheLight{.lock = {.blackout = {}}};

// A factory whose advisor the map's roster takes: it is far along its chain.
bool IsFactoryForAdvisor(const AdvisorRoster& roster, const Building& building);

// The lesson about an advisor for a factory, once there is a second one: the first has a city.
GuideInvoker FactoryAdvisorGuide(std::string_view name, std::string_view invoker, WithServices<bool> isLearnt);

}  // namespace mapwright
