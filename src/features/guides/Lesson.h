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

// The words in which guides are written. A lock or a hand lasts as long as the object that the call returns, so a block
// of the script undoes its own in reverse order when it ends.
//
// Everything else is written with the words of flows: `co_await Seconds(0.3f)`, `Until(condition)`, `Any(...)`,
// `All(...)`, and a `LambdaDisposable` for anything else that a block has to undo.
class Lesson : public LessonLocks, public LessonHands, public LessonWaits {
public:
    explicit Lesson(const LessonServices& services);

    // Whole blocks: they lock, show the hand, wait and undo.

    Flow<bool> Tap(Handle<Node> button, TapOptions options = {});
    // Waits until the anchor appears, and finds it again if a list is refilled. The hand points at "<anchor>_hand" if
    // the layout has that.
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
    // Gives the gift once in a player's life: the flag is saved. The gift flies to where it is counted, and the source
    // is reported.
    void GiveOnce(bool& isGiven, const PriceAward& gift,
                  std::string_view source = Constants::Analytics::Income::TUTORIAL);

private:
    const LessonServices& services_;
};

}  // namespace mapwright
