#pragma once
#include <string>

namespace mapwright {

// The text of a level's file of goals, a goal a line. Every goal that the map allows is tried in one play of the level;
// those that were reached make the list, in the order in which they were, with rewards that fit the income of their
// time. What the rocket asks for is taken from the file as it is.
std::string PlanGoals(const std::string& levelName);

}  // namespace mapwright
