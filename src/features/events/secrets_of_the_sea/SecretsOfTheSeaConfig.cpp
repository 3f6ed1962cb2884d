#include "features/events/secrets_of_the_sea/SecretsOfTheSeaConfig.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "features/events/ForgottenRewards.h"
#include "features/events/secrets_of_the_sea/SecretsOfTheSeaGrid.h"

namespace mapwright {
namespace {

using Grid = SecretsOfTheSeaGrid;

bool AreBelievable(const SecretsOfTheSeaRewards& rewards) {
    return !rewards.empty() && std::ranges::all_of(rewards, &SecretsOfTheSeaRewardData::IsBelievable);
}

}  // namespace

bool SecretsOfTheSeaRewardData::IsBelievable() const {
    constexpr float most = 1e9f;
    return Amount < most && IsBelievableReward({Guid, RoundUp(Amount)});
}

void SecretsOfTheSeaRewardData::Fields(RecordFields& field) {
    field("Guid", Guid);
    field("Amount", Amount);
}

void SecretsOfTheSeaRewardConfig::Fields(RecordFields& field) { field("rewards", rewards); }

void SecretsOfTheSeaMissionConfig::Fields(RecordFields& field) {
    field("rewards", rewards);
    field("goalInfo", goalInfo);
}

void SecretsOfTheSeaConfig::Fields(RecordFields& field) {
    field("minCoinReward", minCoinReward, notNegative);
    field("missions", missions);
    field("rewards", rewards);
    field("finalRewards", finalRewards);
}

bool SecretsOfTheSeaConfig::IsUsable() const {
    int missionId = 0;
    auto isNext = [&missionId](const SecretsOfTheSeaMissionConfig& mission) {
        return mission.goalInfo.id == ++missionId && AreBelievable(mission.rewards);
    };
    return missions.size() == Grid::MISSION_COUNT && std::ranges::all_of(missions, isNext) &&
           rewards.size() == Grid::CHEST_COUNT &&
           std::ranges::all_of(rewards, AreBelievable, &SecretsOfTheSeaRewardConfig::rewards) &&
           AreBelievable(finalRewards);
}

void SecretsOfTheSeaConfigSettings::Fields(RecordFields& field) {
    std::optional<int> start;
    std::optional<std::vector<SecretsOfTheSeaConfig>> configs;
    field("cycleStartNumber", start);
    field("settings", configs);
    auto complain = [](std::string_view what) {
        Log::Error("SecretsOfTheSeaConfig", "Failed to parse SecretsOfTheSeaConfigSettings: {}", what);
    };
    if (!start) complain("cycleStartNumber is null");
    if (!configs) complain("configs is null or not an array");
    cycleStartNumber = start.value_or(1);
    settings = std::move(configs).value_or(std::vector<SecretsOfTheSeaConfig>());
}

bool SecretsOfTheSeaConfigSettings::IsUsable() const {
    return !settings.empty() && cycleStartNumber >= 1 &&
           std::ranges::all_of(settings, &SecretsOfTheSeaConfig::IsUsable);
}

int SecretsOfTheSeaConfigSettings::IndexAfter(int configIndex) const {
    const auto count = static_cast<int>(settings.size());
    return (configIndex % count + (cycleStartNumber - 1) % count) % count;
}

}  // namespace mapwright
