#pragma once
#include "features/goals/GoalItem.h"

namespace mapwright {

class DragCamera;
class Input;
class MapUserInput;

// Plays one hint at a time. Meanwhile the player can neither move the camera nor use the map; he has both back when
// the hint is over, however it ends. His next touch ends it, unless its kind says otherwise.
class GoalHintRunner {
public:
    GoalHintRunner(DragCamera& camera, MapUserInput& mapInput, Input& input, Scope& scene)
        : camera_(camera), mapInput_(mapInput), input_(input), scene_(scene) {}

    // Nothing happens for a goal whose hint isn't available.
    void ShowHint(GoalItem& goal);

private:
    Flow<> Play(std::shared_ptr<GoalItem> goal);
    void SetMapLocked(bool isLocked);

    DragCamera& camera_;
    MapUserInput& mapInput_;
    Input& input_;
    Scope& scene_;
    Scope playing_;
};

}  // namespace mapwright
