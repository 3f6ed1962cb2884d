#pragma once
#include "engine/run/Application.h"
#include "engine/run/Tester.h"
#include "engine/widgets/Visuals.h"
#include "shell/ui/Navigator.h"

namespace mapwright {

// Reads the screen for a test. A fixture derives from this and says which game it plays.
class PlayersEyes {
public:
    virtual ~PlayersEyes() = default;

    bool Sees(std::string_view name) { return Finger().CanSee(name); }
    // The first text on the node or below it.
    std::string TextOf(std::string_view name) { return Finger().Find(name).FindBelow<Text>()->text; }
    std::string TopWindow() {
        auto* window = Played().scenes.Active()->container.Get<Navigator>().CurrentScreen();
        return window ? window->Row().id : "";
    }
    // Both taps hit the same spot, whatever lies there the second time.
    void DoubleTap(std::string_view name) {
        const auto point = Finger().Find(name).StageBounds().Center();
        Finger().Tap(point);
        Finger().Tap(point);
    }

private:
    virtual Application& Played() = 0;
    virtual Tester& Finger() = 0;
};

}  // namespace mapwright
