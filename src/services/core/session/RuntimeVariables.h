#pragma once
#include <set>
#include <string>

namespace mapwright {

// What was shown or done since the game was started, and the switches of the debug console. None of it is saved.
struct RuntimeVariables {
    bool isDebugBuild = false;       // ads are granted without being shown
    bool isConsoleUnlocked = false;  // stays so in every scene
    bool isFirstEnter = true;        // until the main map was shown
    bool isStarterPackShown = false;
    bool isNoAdsShown = false;
    bool areOffersMuted = false;  // for testers: nothing that happens in play brings one
    bool isRateUsShown = false;
    bool isSaveWarningShown = false;
    bool isSkipTicketDebugEnabled = false;
    bool isBattlePassOfferForceShown = false;

    struct {
        bool HasPlayerEnteredTheEvent = false;
        bool IsMapCoinDebugEnabled = false;
        int CountStealMapCoin = 4;
        bool CanInteractWithBotBuildings = false;
        std::set<int> SeenBattlePassRewards;
    } Ct;
    struct {
        std::set<std::string> hubBuildingNotificatorSeen;
    } Hub;
    struct {
        bool isLostTreasuresOfferShown = false;
        bool isLostTreasuresShopMarkerSeen = false;
        bool IsDebugEnabled = false;
    } Lt;
    struct {
        bool IsGoalCheatEnabled = false;
    } SecretsOfTheSea;
};

}  // namespace mapwright
