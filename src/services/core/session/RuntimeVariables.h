#pragma once

namespace mapwright {

// What was shown or done since the game was started, and the switches of the debug console. None of it is saved. A
// feature that needs such a record binds its own in app/ApplicationComposer.cpp.
struct RuntimeVariables {
    bool isDebugBuild = false;       // ads are granted without being shown
    bool isConsoleUnlocked = false;  // in all scenes
    bool isFirstEnter = true;        // until the main map was shown
    bool isStarterPackShown = false;
    bool isNoAdsShown = false;
    bool areOffersMuted = false;  // for testers: the triggers in the catalogue start no offers
    bool isRateUsShown = false;
    bool isSaveWarningShown = false;
    bool isSkipTicketDebugEnabled = false;
    bool isBattlePassOfferForceShown = false;
    bool CanInteractWithBotBuildings = false;  // for testers
};

}  // namespace mapwright
