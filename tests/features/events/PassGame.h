#pragma once
#include "EventGame.h"
#include "features/events/battle_pass/BattlePassEvent.h"

namespace mapwright {

class PassGame : public EventGame {
protected:
    PassGame() { PlayOnly(BattlePassConstants::EVENT_ID); }

    // Launches the game for a player who has just unlocked the pass, closed its welcome and made this progress.
    void BeginPass(int progress = 0) {
        Launch();
        OpenSectors(5);
        ASSERT_EQ(TopWindow(), "BattlePassWelcomeWindow");
        Tap("Close");
        if (progress > 0) Pass().AddProgress(progress);
    }
    void OpenPass() {
        Tap("BattlePassHudButton");
        if (TopWindow() == "BattlePassWelcomeWindow") Tap("Start");
        ASSERT_EQ(TopWindow(), "BattlePassWindow");
        tester->Run(0.5f);
    }
    void CloseWindows() {
        for (int round = 0; round < 2; ++round) {
            Get<Navigator>().CloseAll();
            tester->Run(0.5f);
        }
    }

    ActiveBattlePassState& Pass() { return Get<ActiveBattlePassState>(); }
    Json OfPass(std::string_view key) { return State("pass")[key]; }
};

}  // namespace mapwright
