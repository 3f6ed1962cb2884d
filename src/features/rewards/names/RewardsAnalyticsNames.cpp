#include "features/rewards/names/RewardsAnalyticsNames.h"

#include <algorithm>

namespace mapwright {

bool Constants::Analytics::Events::IsEventPlacement(std::string_view placement) {
    static constexpr std::string_view features[] = {LEADERBOARD,
                                                    BATTLE_PASS,
                                                    LOST_TREASURE,
                                                    SECRETS_OF_THE_SEA,
                                                    CtConstants::AnalyticsPlacements::CAPTURE_TERRITORIES_PREFIX,
                                                    DailyRewards::DAILY_REWARD};
    return std::ranges::any_of(features, [&](auto feature) { return placement.find(feature) != placement.npos; });
}

}  // namespace mapwright
