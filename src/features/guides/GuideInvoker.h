#pragma once
// A guide is a row of the scene's table, and a script in the words of `Lesson`:
//
//     Flow<> ShopGuide(Lesson& lesson) {
//         const auto windows = lesson.LockNavigationStep<ShopWindow>();
//         const auto map = lesson.LockMapInput(MapUserInput::nowhere);
//         if (co_await lesson.Tap("ShopButton")) co_await lesson.Tap("first_offer");
//     }
//
//     AddGuide(scene, {.name = "ShopGuide", .invoker = "ShopGuideInvoker", .title = "Shop",
//                      .triggers = [](Map& map) { return Triggers(map.Opened); },
//                      .isGuideAllowed = [](Shop& shop) { return shop.IsOpen(); },
//                      .script = ShopGuide});
//
// The functions take any services, by reference, and all but the script may be left out. assets/Settings/Guides.json
// says on which levels a guide may start. The row is all there is to a guide.
#include <string_view>

#include "engine/flow/WithServices.h"

namespace mapwright {

// The events after which a guide may be due.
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
    AtOnce,            // for one that plays inside a window
};

enum class GuideTurn {
    AtOnce,        // it answers what the player has just done or opened, and what comes next builds on it
    OnFreeScreen,  // the same, but it can wait until no window is open and no hint leads him
    AfterOwnPlay,  // it waits like all that interrupts him: see `FreeScreen`
    AsAGreeting,   // it leads him to another place, so each visit begins with some play here
};

struct GuideInvoker {
    std::string_view name;     // in the saves, and for whoever waits for it
    std::string_view invoker;  // in the settings of the levels
    std::string_view title;    // in the analytics
    WithServices<Triggers> triggers;
    WithServices<bool> isGuideAllowed;  // asked as the scene starts, after each trigger, and when its turn comes
    WithServices<bool> isLearnt;        // asked next: who has found out by himself skips the guide
    // Asked as the next level starts. Without it, or with false, the end of its level has completed the guide.
    WithServices<bool> isStillTaught;
    GuideTurn turn = GuideTurn::AtOnce;
    WithServices<bool> isFoundMeanwhile;  // who has been there himself while it waited for its turn skips it
    GuideOpening opening = GuideOpening::WhenPlayerIsFree;
    // Its locks are its locals: they end with it, also when it is skipped or cancelled.
    WithServices<Flow<>> script;
    WithServices<void> onStart;  // once the script has come to its first wait
    WithServices<void> onEnd;    // after the locks, when a guide that has started is complete or skipped
};

void AddGuide(Container& scene, GuideInvoker guide);

// The rows of several guides, each written beside its script. GUIDE declares the function too, so that a row needs
// neither header nor include.
inline void AddGuides(Container& scene, std::initializer_list<GuideInvoker (*)()> rows) {
    for (auto* row : rows) AddGuide(scene, row());
}
#define GUIDE(row)                 \
    [] {                           \
        extern GuideInvoker row(); \
        return row();              \
    }

}  // namespace mapwright
