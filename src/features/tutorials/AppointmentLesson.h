#pragma once
#include "features/guides/Lesson.h"

namespace mapwright {

class AdvisorRoster;
class DragCamera;

// Of the lessons that put an advisor to work. Nothing is darkened in them.
inline const TapOptions inTheLight{.lock = {.blackout = {}}};

// A factory whose advisor the map's roster takes: it is far along its chain.
bool IsFactoryForAdvisor(const AdvisorRoster& roster, const Building& building);

// Of two advisors the first has a city, so the second can have a factory.
bool MayAppointToFactory(const AdvisorRoster& roster, const Buildings& buildings);

// From the factory nearest to the middle of the screen over its popup to an advisor for it. Ends where the next target
// is missing.
Flow<> AppointToFactory(Lesson& lesson, const AdvisorRoster& roster, const Buildings& buildings,
                        const DragCamera& dragCamera);

}  // namespace mapwright
