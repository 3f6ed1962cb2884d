#pragma once
#include "features/goals/GoalItem.h"

namespace mapwright {

class DragCamera;
class GoalHintContext;
class GuideStatus;
class Input;
class MapUserInput;

// Plays one hint at a time. During a hint, the player can neither move the camera nor use the map; both work again when
// the hint is over, however it ends. The next touch ends the hint, unless its kind says otherwise; the start of a
// lesson always does.
class GoalHintRunner {
public:
    GoalHintRunner(DragCamera& camera, MapUserInput& mapInput, Input& input, GoalHintContext& context,
                   GuideStatus& guides, Scope& scene)
        : camera_(camera), mapInput_(mapInput), input_(input), context_(context), guides_(guides), scene_(scene) {}

    // Does nothing for a goal whose hint isn't available.
    void ShowHint(GoalItem& goal);
    // True from the start of a hint until a second after the player has responded with a touch. Anything that opens by
    // itself waits until then.
    bool HasTurn() const { return hasTurn_; }

private:
    Flow<> TakeTurn(std::shared_ptr<GoalItem> goal);
    Flow<> PlayUntilAnswered(GoalItem& goal);
    Flow<> Play(GoalItem& goal);
    void SetMapLocked(bool isLocked);

    DragCamera& camera_;
    MapUserInput& mapInput_;
    Input& input_;
    GoalHintContext& context_;
    GuideStatus& guides_;
    Scope& scene_;
    bool hasTurn_ = false;
    Scope playing_;
};

}  // namespace mapwright
