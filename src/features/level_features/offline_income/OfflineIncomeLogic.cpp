#include "features/level_features/offline_income/OfflineIncomeLogic.h"

#include <algorithm>

namespace mapwright::OfflineIncomeLogic {
namespace {

float PaidSeconds(const OfflineIncomeConfig& config, std::int64_t seconds) {
    return static_cast<float>(std::clamp<std::int64_t>(seconds, 0, config.maxOfflineTimeSeconds));
}

}  // namespace

Amount CalculateMoney(const OfflineIncomeConfig& config, std::uint64_t gpm, std::int64_t seconds,
                      std::int64_t bonusTime) {
    const auto perMinute = static_cast<float>(std::max(gpm, config.minGpmValue));
    const float perSecond = perMinute / 60 * config.offlineEarningPercentFromGpm / 100;
    const auto coinsFor = [&](std::int64_t span) { return Truncate(PaidSeconds(config, span) * perSecond); };
    return AddSaturated(Multiply(config.bonusTimeMultiplier, coinsFor(bonusTime)),
                        Multiply(config.offlineRewardMultiplier, coinsFor(SubtractSaturated(seconds, bonusTime))));
}

Amount CalculateStars(const OfflineIncomeConfig& config, std::int64_t seconds) {
    if (seconds < config.minOfflineTimeSeconds) return 0;
    return Truncate(PaidSeconds(config, seconds) * config.offlineStarsMultiplier);
}

}  // namespace mapwright::OfflineIncomeLogic
