#pragma once

namespace mapwright {

class Container;

// Adds the kind of goal that counts finished daily quests, with its look and its hint.
void AddDailyQuestsGoalKind(Container& scene);

}  // namespace mapwright
