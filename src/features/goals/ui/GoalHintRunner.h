#pragma once
#include "features/goals/GoalItem.h"

namespace mapwright {

class DragCamera;
class GoalHintContext;
class GuideStatus;
class Input;
class MapUserInput;
class SecondTaps;

// Plays one hint at a time. During a hint, the player can neither move the camera nor use the map; both work again when
// the hint is over, however it ends. The next touch ends the hint, unless its kind says otherwise; the start of a
// lesson always does.
class GoalHintRunner {
public:
    struct Services {
        DragCamera& camera;
        MapUserInput& mapInput;
        Input& input;
        const SecondTaps& secondTaps;
        GoalHintContext& context;
        GuideStatus& guides;
        Scope& scene;
    };
    explicit GoalHintRunner(const Services& services) : services_(services) {}

    // Does nothing for a goal whose hint isn't available.
    void ShowHint(GoalItem& goal);
    // True from the start of a hint until a second after the player has responded with a touch. Anything that opens by
    // itself waits until then.
    bool HasTurn() const { return hasTurn_; }

private:
    Flow<> TakeTurn(std::shared_ptr<GoalItem> goal);
    Flow<> PlayUntilAnswered(GoalItem& goal);
    Flow<> Play(GoalItem& goal);
    Flow<> AwaitTouch();
    void SetMapLocked(bool isLocked);

    const Services services_;
    bool hasTurn_ = false;
    Scope playing_;
};

}  // namespace mapwright
