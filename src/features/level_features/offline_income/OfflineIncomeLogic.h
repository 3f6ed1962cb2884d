#pragma once
#include <cstdint>

#include "engine/data/Limits.h"
#include "services/core/resources/Amount.h"

namespace mapwright {

struct OfflineIncomeConfig {
    float offlineEarningPercentFromGpm = 5;  // of the income, for the time away
    float offlineRewardMultiplier = 1.5f;    // of those coins; an ad multiplies the earnings by it once more
    int maxOfflineTimeSeconds = 7200;        // the most seconds that are paid
    int minOfflineTimeSeconds = 60;          // only a longer absence is paid
    float offlineStarsMultiplier = 10;       // stars a second
    std::uint64_t minGpmValue = 1;
    float bonusTimeMultiplier = 2;  // of the coins for time spent on the other map

    void Fields(auto& field) {
        field("offlineEarningPercentFromGpm", offlineEarningPercentFromGpm, countable);
        field("offlineRewardMultiplier", offlineRewardMultiplier, countable);
        field("maxOfflineTimeSeconds", maxOfflineTimeSeconds, countable);
        field("minOfflineTimeSeconds", minOfflineTimeSeconds, countable);
        field("offlineStarsMultiplier", offlineStarsMultiplier, countable);
        field("minGpmValue", minGpmValue);
        field("bonusTimeMultiplier", bonusTimeMultiplier, countable);
    }
};

// What an absence earns.
namespace OfflineIncomeLogic {
// `bonusTime` is the part of `seconds` that was spent on the other map. That part and the rest are capped separately.
Amount CalculateMoney(const OfflineIncomeConfig& config, std::uint64_t gpm, std::int64_t seconds,
                      std::int64_t bonusTime);
Amount CalculateStars(const OfflineIncomeConfig& config, std::int64_t seconds);
// Multiplies in single precision and drops the fraction.
inline Amount Multiply(float multiplier, Amount amount) { return Truncate(multiplier * static_cast<float>(amount)); }
}  // namespace OfflineIncomeLogic

}  // namespace mapwright
