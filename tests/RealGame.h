#pragma once
#include <gtest/gtest.h>

#include "BuiltInConfig.h"
#include "HeadlessApplication.h"
#include "app/StartGame.h"
#include "engine/run/Tester.h"
#include "features/guides/OnlyGuides.h"
#include "world/connections/DragCamera.h"

namespace mapwright {

inline const Module allGuides;

// The game as players get it, started as far as the map, with a finger to play it. A test may add a module of its own.
// All guides are complete, unless the test asks for `OnlyGuides({"GoalsGuide"})` or `allGuides`. Timed events are left
// out, since they would open windows in the middle of a test, depending on the real date: test them in an `EventGame`.
//
//     RealGame game{[](Container& scene) { BindWindow<TestShop>(scene, "TestShop"); }};
//     game.tester.Tap("Buy");
//     EXPECT_EQ(game.Get<WalletService>().Coin().Count(), 0);
class RealGame {
public:
    explicit RealGame(Module extra = {}, ScreenSettings screen = {}, Module guides = OnlyGuides({}))
        : application(screen) {
        ExtraModules modules{.application = {[](Container& application) { application.Keep(BuiltInConfig()); }},
                             .gameplay = {FEATURE(LeaveOutTimedEvents)}};
        if (extra) modules.gameplay.push_back(std::move(extra));
        for (auto* scene : {&modules.gameplay, &modules.capture})
            if (guides) scene->push_back(guides);
        StartGame(application, modules);
        if (!ReachMap(application)) throw std::runtime_error("The game doesn't reach its map.");
        application.Draw();
    }

    template <class Service>
    Service& Get() {
        return application.scenes.Active()->container.Get<Service>();
    }
    Vec2 PointOf(FractionalHex hex) {
        return Get<DragCamera>().MainCamera().WorldToScreen(hexLayout.HexToPixel3(hex)).point;
    }

    HeadlessApplication application;
    Tester tester{application};
};

}  // namespace mapwright
