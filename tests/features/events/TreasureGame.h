#pragma once
#include "EventGame.h"
#include "features/events/lost_treasures/LostTreasuresExcavationService.h"

namespace mapwright {

// The real game with Lost Treasures as its only timed event.
class TreasureGame : public EventGame {
protected:
    TreasureGame() {
        config.gameEventJson =
            R"({"settings": {"LostTreasures": {"delay": 86400, "duration": 259200, "startSector": 2}}})";
    }

    // Launches the game for a player who has just unlocked the dig, closed its welcome and got this many pickaxes.
    void BeginDig(int pickaxes = 0) {
        Launch();
        OpenSectors(2);
        ASSERT_EQ(TopWindow(), "LostTreasuresWelcomeWindow");
        Tap("Close");
        if (pickaxes > 0) Do(fmt::format("grant currency_pickaxe {}", pickaxes));
    }
    void OpenWindow() {
        if (TopWindow().empty()) Tap("LostTreasuresHudButton");
        if (TopWindow() == "LostTreasuresWelcomeWindow") Tap("Start");
        ASSERT_EQ(TopWindow(), "LostTreasuresWindow");
        tester->Run(0.5f);
    }
    // Takes the marked top reward and shuffles the stones.
    void BeginStage() {
        Tap("Select");
        tester->Run(1);
        Tap("TapToShuffle");
        tester->Run(4);
    }

    LostTreasuresExcavationService& Dig() { return Get<LostTreasuresExcavationService>(); }
    std::int64_t OfDig(std::string_view key) { return State("treasures")[key].AsInteger().value_or(-99); }
    Amount Pickaxes() { return Owned("currency_pickaxe"); }
};

}  // namespace mapwright
