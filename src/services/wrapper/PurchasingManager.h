#pragma once

namespace mapwright {

// What the publisher knows of the player's purchases. Nothing is sold for money on this device.
struct PurchasingManager {
    bool isPremium = false;  // the player has paid to remove ads
    bool IsPremium() const { return isPremium; }
};

}  // namespace mapwright
