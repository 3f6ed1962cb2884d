#pragma once

namespace mapwright {

// What the boosters give to a player who has no item for them.
struct BoosterSettings {
    float speedMultiplier = 3;
    int speedBoostTimeSecond = 120;

    void Fields(auto& field) {
        field("speedMultiplier", speedMultiplier);
        field("speedBoostTimeSecond", speedBoostTimeSecond);
    }
};

}  // namespace mapwright
