#include "features/events/secrets_of_the_sea/SecretsOfTheSeaConfig.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "features/events/ForgottenRewards.h"
#include "features/events/secrets_of_the_sea/SecretsOfTheSeaGrid.h"
#include "services/core/resources/KnownResources.h"
#include "services/wrapper/Sieve.h"

namespace mapwright {
namespace {

using Grid = SecretsOfTheSeaGrid;

}  // namespace

bool SecretsOfTheSeaRewardData::IsBelievable() const {
    constexpr float most = 1e9f;
    return Amount < most && IsBelievableReward({Guid, RoundUp(Amount)});
}

void SecretsOfTheSeaRewardData::Fields(RecordFields& field) {
    auto id = std::string(IdToGuidConverter::GetId(Guid));  // saved in the same form as in the document
    field("Guid", id);
    field("Amount", Amount);
    Guid = IdToGuidConverter::GetGuid(id);
}

void SecretsOfTheSeaRewardConfig::Fields(RecordFields& field) { field("rewards", rewards); }

void SecretsOfTheSeaMissionConfig::Fields(RecordFields& field) {
    field("rewards", rewards);
    field("goalInfo", goalInfo);
}

void SecretsOfTheSeaConfig::Fields(RecordFields& field) {
    field("minCoinReward", minCoinReward, notNegative);
    field("minHexReward", minHexReward, notNegative);
    field("missions", missions);
    field("rewards", rewards);
    field("finalRewards", finalRewards);
}

void SecretsOfTheSeaConfig::Sift(const Sieve& sieve) {
    auto keepBelievable = [&](std::string_view list, SecretsOfTheSeaRewards& own) {
        sieve.Keep(list, own, &SecretsOfTheSeaRewardData::IsBelievable);
    };
    for (auto& mission : missions) keepBelievable("missions", mission.rewards);
    for (auto& chest : rewards) keepBelievable("rewards", chest.rewards);
    keepBelievable("finalRewards", finalRewards);
}

bool SecretsOfTheSeaConfig::IsUsable() const {
    int missionId = 0;
    auto isNext = [&missionId](const SecretsOfTheSeaMissionConfig& mission) {
        return mission.goalInfo.id == ++missionId && !mission.rewards.empty();
    };
    return missions.size() == Grid::MISSION_COUNT && std::ranges::all_of(missions, isNext) &&
           rewards.size() == Grid::CHEST_COUNT &&
           std::ranges::none_of(rewards, [](auto& chest) { return chest.rewards.empty(); }) && !finalRewards.empty();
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

void SecretsOfTheSeaConfigSettings::Sift(const Sieve& sieve) {
    for (auto& config : settings) config.Sift(sieve);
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
