#pragma once
#include <algorithm>
#include <vector>

#include "engine/base/EnumNames.h"
#include "services/core/resources/Amount.h"

namespace mapwright {

enum class VillageRewardType { Defender, FreeGold, SoftUpgrade, Enemy };
constexpr auto NamesOf(VillageRewardType) {
    using enum VillageRewardType;
    return EnumNames<VillageRewardType>(
        {{Defender, "Defender"}, {FreeGold, "FreeGold"}, {SoftUpgrade, "SoftUpgrade"}, {Enemy, "Enemy"}});
}

struct VillageReward {
    int id = 0;
    bool isRepeated = false;  // otherwise it is due only once on a level
    VillageRewardType type = VillageRewardType::Defender;
    float value = 0;  // the number of defenders, upgrades or enemies; for gold, minutes of income

    int ValueAsInt() const { return RoundHalfEven<int>(value); }
    void Fields(auto& field) {
        field("id", id);
        field("isRepeated", isRepeated);
        field("type", type);
        field("value", value);
    }
};

// The document villageRewardsJson.
struct VillageRewardsInfo {
    std::vector<VillageReward> rewards;   // villages give them in turn
    float defenderToStarCoefficient = 1;  // stars for a defender that the city has no room for
    int maxBonusDefenderCount = 0;
    int enemyHp = 0;
    float buildingRepairPrice = 0;      // for each stage of destruction
    float gpmIncrementCoefficient = 0;  // weight of the income in the price of a repair
    std::vector<int> buildingDestructionStagesPoints;
    std::vector<int> defenderForLevelAmount;  // how many a city gains with each level
    float baseGoldReward = 0;

    bool IsUsable() const {
        const auto isKnown = [](VillageRewardType type) {
            return type >= VillageRewardType::Defender && type <= VillageRewardType::Enemy;
        };
        return !rewards.empty() && std::ranges::all_of(rewards, isKnown, &VillageReward::type);
    }
    void Fields(auto& field) {
        field("rewards", rewards);
        field("defenderToStarCoefficient", defenderToStarCoefficient);
        field("maxBonusDefenderCount", maxBonusDefenderCount);
        field("enemyHp", enemyHp);
        field("buildingRepairPrice", buildingRepairPrice);
        field("gpmIncrementCoefficient", gpmIncrementCoefficient);
        field("buildingDestructionStagesPoints", buildingDestructionStagesPoints);
        field("defenderForLevelAmount", defenderForLevelAmount);
        field("baseGoldReward", baseGoldReward);
    }
};

}  // namespace mapwright
