#pragma once
#include "engine/widgets/Buttons.h"
#include "features/guides/GuidesAnalyticsNames.h"
#include "features/guides/LessonHands.h"
#include "features/guides/LessonLocks.h"
#include "features/guides/LessonServices.h"
#include "features/guides/LessonWaits.h"
#include "services/core/resources/PriceAward.h"
#include "shell/ui/Anchors.h"
#include "world/connections/MapUserInput.h"

namespace mapwright {

struct TapOptions {
    UiLockOptions lock;
    TapHandOptions hand;
};

// The functions with which guides are written. A lock or a hand lasts as long as the object that the call returns, so
// at the end of a block in the script, its locks and hands are undone in reverse order.
//
// Everything else is written with the usual functions of flows: `co_await Seconds(0.3f)`, `Until(condition)`,
// `Any(...)`, `All(...)`, and a `LambdaDisposable` for anything else that a block has to undo.
class Lesson : public LessonLocks, public LessonHands, public LessonWaits {
public:
    explicit Lesson(const LessonServices& services);

    // Complete steps: they lock, show the hand, wait, and undo the lock and the hand.

    Flow<bool> Tap(Handle<Node> button, TapOptions options = {});
    // Waits until the anchor appears, and finds it again if a list is refilled. The hand points at "<anchor>_hand" if
    // the layout has such an anchor.
    Flow<bool> Tap(std::string anchor, TapOptions options = {});
    // Waits until the window is on top. Only that button responds, and the whole window stays light.
    template <class W>
    Flow<bool> TapIn(std::string anchor) {
        const auto window = co_await Top<W>();
        if (!window) co_return false;
        co_return co_await Tap(anchor, {.lock = {.hole = window->node}});
    }
    Flow<bool> TapBuilding(Hex hex);
    Flow<bool> OpenHex(Hex hex);
    Flow<bool> Connect(Hex from, Hex to, Ease ease = Ease::Linear);
    Flow<bool> BreakConnection(Hex crossed);
    Flow<> ZoomTo(Hex hex, float size);  // leaves the camera free, even if it was locked before
    // Gives each player the gift only once: the flag is saved. The gift flies to where it is counted, and the source is
    // reported.
    void GiveOnce(bool& isGiven, const PriceAward& gift,
                  std::string_view source = Constants::Analytics::Income::TUTORIAL);

private:
    const LessonServices& services_;
};

}  // namespace mapwright
