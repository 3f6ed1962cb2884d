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

// The words in which guides are written. A lock or a hand lasts as long as its result, so a block of the script undoes
// its own in reverse order when it ends.
//
// All else is said with the flows' own words: `co_await Seconds(0.3f)`, `Until(condition)`, `Any(...)`, `All(...)`, and
// a `LambdaDisposable` for what a block has to undo.
class Lesson : public LessonLocks, public LessonHands, public LessonWaits {
public:
    explicit Lesson(const LessonServices& services);

    // Whole blocks: they lock, show the hand, wait and undo.

    Flow<bool> Tap(Handle<Node> button, TapOptions options = {});
    // Waits for the anchor to show, and keeps up with a list that is filled anew. The hand points at "<anchor>_hand"
    // where the layout has that.
    Flow<bool> Tap(std::string anchor, TapOptions options = {});
    // In a window that comes to the top: only that button answers, and the whole window stays light.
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
    Flow<> ZoomTo(Hex hex, float size);  // leaves the camera free, also one that was locked before
    // Once in a player's life: the flag is a saved one. The gift flies to where it is counted, and the source is told.
    void GiveOnce(bool& isGiven, const PriceAward& gift,
                  std::string_view source = Constants::Analytics::Income::TUTORIAL);

private:
    const LessonServices& services_;
};

}  // namespace mapwright
