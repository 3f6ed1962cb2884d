#pragma once
#include "EventGame.h"
#include "engine/widgets/Visuals.h"
#include "features/events/battle_pass/BattlePassConstants.h"
#include "features/hub/HubMarket.h"
#include "features/hub/HubMineGeneratorService.h"

namespace mapwright {

// The game of a player whose village has just opened.
class HubGame : public EventGame {
protected:
    HubGame() { PlayOnly(BattlePassConstants::EVENT_ID); }  // other events open windows in between
    void OpenVillage() {
        Launch();
        Do("total_sectors 7");
        Do("open_hub");
        tester->Run(1);
        CloseWindows();
    }
    void CloseWindows() {  // including that of a timed event
        Get<Navigator>().CloseAll();
        tester->Run(1);
    }
    // Raises the town hall to this level, whatever its upgrades need.
    void RaiseTownHall(int level) {
        while (Buildings().townHall.Level() < level) {
            Buildings().townHall.StartUpgrade(0);
            Get<HubBuildingUpgradeService>().CompleteUpgrade(Buildings().townHall);
        }
    }
    void Enter(std::string_view building) {
        if (TopWindow() != "HubWindow") Tap("HubHudButton");
        Tap(fmt::format("{}/Go", building));
    }

    HubBuildingService& Buildings() { return Get<HubBuildingService>(); }
    HubBuildingUpgradeService& Upgrades() { return Get<HubBuildingUpgradeService>(); }
    HubMineGeneratorService& Mines() { return Get<HubMineGeneratorService>(); }
    std::int64_t Now() { return Get<TimeService>().GetCurrentTimeStamp(); }
    Json Village(std::string_view key) { return State("hub")[key]; }
};

}  // namespace mapwright
