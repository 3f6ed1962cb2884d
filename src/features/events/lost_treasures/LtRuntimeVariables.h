#pragma once

namespace mapwright {

// What was shown or done since the game was started, and the testers' switches.
struct LtRuntimeVariables {
    bool isLostTreasuresOfferShown = false;
    bool isLostTreasuresShopMarkerSeen = false;
    bool IsDebugEnabled = false;
};

}  // namespace mapwright
