#include "features/events/leaderboard/LeaderboardConfig.h"

#include <algorithm>
#include <ranges>

#include "features/events/EventSchedule.h"
#include "features/events/ForgottenRewards.h"
#include "services/wrapper/Sieve.h"

namespace mapwright {
namespace {

constexpr int mostContestants = 1000;

}  // namespace

void LeaderboardEnemyConfig::Fields(RecordFields& field) {
    field("minCompleteLevel", minCompleteLevel);
    field("maxCompleteLevel", maxCompleteLevel);
    field("startPointsMin", startPointsMin);
    field("startPointsMax", startPointsMax);
    field("minPersonalCoefficient", minPersonalCoefficient);
    field("maxPersonalCoefficient", maxPersonalCoefficient);
    field("minimalCoefficientValue", minimalCoefficientValue);
}

void LeaderboardConfig::PlaceReward::Fields(RecordFields& field) {
    field("id", Guid);
    field("amount", Amount);
}

void LeaderboardConfig::Fields(RecordFields& field) {
    field("enemyPointUpdateFrequency", enemyPointUpdateFrequency, eventSeconds);
    field("enemyLevelUpdateFrequency", enemyLevelUpdateFrequency, eventSeconds);
    field("spareEnemyGpm", spareEnemyGpm, notNegative);
    field("timeSpareEnemyGpm", timeSpareEnemyGpm, eventSeconds);
    field("areCoefficientsUpdatedOnMilestone", areCoefficientsUpdatedOnMilestone);
    field("iapCoefficientDecreasePercent", iapCoefficientDecreasePercent);
    field("adsCoefficientDecreasePercent", adsCoefficientDecreasePercent);
    field("enemyGroup", enemyGroup, MapForm::Object);
    field("enemyConfig", enemyConfig, MapForm::Object);
    field("rewards", placeReward);
}

std::vector<RewardData> LeaderboardConfig::GetRewardForRankOrDefault(int rank) const {
    if (rank < 1 || rank > std::ssize(placeReward)) return {};
    auto& rewards = placeReward[rank - 1];
    return {rewards.begin(), rewards.end()};
}

bool LeaderboardConfig::IsUsable() const {
    if (std::ranges::all_of(placeReward, [](auto& rewards) { return rewards.empty(); })) return false;
    int contestants = 0;
    for (auto& [difficulty, count] : enemyGroup) {
        if (!enemyConfig.contains(difficulty) || count > mostContestants) return false;
        contestants += std::max(count, 0);
    }
    return contestants > 0 && contestants <= mostContestants;
}

const LeaderboardConfig& LeaderboardConfigSettings::Parse(int settingIndex) const {
    return settings.at(std::clamp<int>(settingIndex, 0, std::ssize(settings) - 1));
}

int LeaderboardConfigSettings::CycleSettingIndex(int settingIndex) const {
    const auto count = static_cast<int>(settings.size());
    return settingIndex < count ? settingIndex : cycleStartNumber + settingIndex % count - 1;
}

// A place that loses all its rewards gets those of the next place: it would be claimed for nothing otherwise.
void LeaderboardConfigSettings::Sift(const Sieve& sieve) {
    for (auto& config : settings) {
        std::vector<LeaderboardConfig::PlaceReward> next;
        for (auto& rewards : config.placeReward | std::views::reverse) {
            if (rewards.empty()) continue;
            sieve.Keep("rewards", rewards, IsBelievableReward);
            if (rewards.empty()) rewards = next;
            next = rewards;
        }
    }
}

bool LeaderboardConfigSettings::IsUsable() const {
    return !settings.empty() && std::ranges::all_of(settings, &LeaderboardConfig::IsUsable);
}

void LeaderboardConfigSettings::Fields(RecordFields& field) {
    field("cycleStartNumber", cycleStartNumber, Limits{1, mostContestants});
    field("settings", settings);
}

}  // namespace mapwright
