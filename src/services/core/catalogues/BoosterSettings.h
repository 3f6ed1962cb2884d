#pragma once

namespace mapwright {

// What the boosters do without the items that improve them.
struct BoosterSettings {
    float speedMultiplier = 3;
    float extraMoneyMultiplier = 2;  // used only if no item sets the multiplier of both boosters
    int speedBoostTimeSecond = 120;
    int extraIncomeBoostTimeSecond = 120;       // part of the format, but unused: both boosters last equally long
    float speedResourcesMoveMultiplier = 1.5f;  // of the goods on the lines

    void Fields(auto& field) {
        field("speedMultiplier", speedMultiplier);
        field("extraMoneyMultiplier", extraMoneyMultiplier);
        field("speedBoostTimeSecond", speedBoostTimeSecond);
        field("extraIncomeBoostTimeSecond", extraIncomeBoostTimeSecond);
        field("speedResourcesMoveMultiplier", speedResourcesMoveMultiplier);
    }
};

}  // namespace mapwright
