#pragma once
// A guide is a row of the scene's table, and a script that is written with the functions of `Lesson`:
//
//     Flow<> ShopGuide(Lesson& lesson) {
//         const auto windows = lesson.LockNavigationStep<ShopWindow>();
//         const auto map = lesson.LockMapInput(MapUserInput::nowhere);
//         if (co_await lesson.Tap("ShopButton")) co_await lesson.Tap("first_offer");
//     }
//
//     AddGuide(scene, {.name = "ShopGuide", .invoker = "ShopGuideInvoker", .title = "Shop",
//                      .triggers = [](Map& map) { return Triggers(map.Opened); },
//                      .isGuideAllowed = [](HudController& hud) { return hud.IsShopAndInventoryUsable(); },
//                      .script = ShopGuide});
//
// The functions take any services, by reference, and all but the script may be left out. assets/Settings/Guides.json,
// or CtGuides.json for the event's map, says on which levels a guide may start. A guide needs nothing else.
#include <string_view>

#include "engine/flow/WithServices.h"

namespace mapwright {

// The events after which the game checks whether a guide is due.
class Triggers {
public:
    template <class... Events>
    explicit Triggers(Events&... events) {
        (Add(events), ...);
    }
    template <class... Arguments>
    void Add(Event<Arguments...>& event) {
        connectors_.push_back([&event](const std::function<void()>& retry) { return event.Connect(retry); });
    }

    void Subscribe(Scope& scope, const std::function<void()>& retry) const {
        for (auto& connect : connectors_) scope.Add(connect(retry));
    }

private:
    std::vector<std::function<Connection(const std::function<void()>&)>> connectors_;
};

enum class GuideOpening {
    WhenPlayerIsFree,  // the script waits until no window is open and the camera may move
    AtOnce,            // for a script that plays inside a window
};

enum class GuideTurn {
    AtOnce,        // it responds to what the player has just done or opened, and what comes next builds on it
    OnFreeScreen,  // the same, but it can wait until no window is open and no hint leads the player
    AfterOwnPlay,  // it waits like everything that interrupts the player: see `FreeScreen`
    AsAGreeting,   // it leads the player elsewhere, so it also waits for some play after the earnings of an absence
};

struct GuideInvoker {
    std::string_view name;     // identifies it in the saves and for code that waits for it
    std::string_view invoker;  // identifies it in the settings of the levels
    std::string_view title;    // identifies it in the analytics
    WithServices<Triggers> triggers;
    WithServices<bool> isGuideAllowed;  // asked when the scene starts, after each trigger, and when its turn comes
    WithServices<bool> isLearnt;        // asked next: a player who has learnt it on their own skips the guide
    // Asked when a later level starts: if false, the guide counts as complete. Without this function, a guide is
    // complete at the end of its own level.
    WithServices<bool> isStillTaught;
    GuideTurn turn = GuideTurn::AtOnce;
    WithServices<bool> isFoundMeanwhile;  // like `isLearnt`, but asked while the guide waits for its turn
    GuideOpening opening = GuideOpening::WhenPlayerIsFree;
    // The script keeps its locks in local variables, so they end with it, even if the guide is skipped or cancelled.
    WithServices<Flow<>> script;
    WithServices<void> onStart;  // once the script has reached its first wait
    WithServices<void> onEnd;    // after the locks have ended, when a started guide is complete or skipped
};

void AddGuide(Container& scene, GuideInvoker guide);

// Adds several guides, each with its row written beside its script. GUIDE also declares the row's function, so that a
// row needs neither header nor include.
inline void AddGuides(Container& scene, std::initializer_list<GuideInvoker (*)()> rows) {
    for (auto* row : rows) AddGuide(scene, row());
}
#define GUIDE(row)                 \
    [] {                           \
        extern GuideInvoker row(); \
        return row();              \
    }

}  // namespace mapwright
