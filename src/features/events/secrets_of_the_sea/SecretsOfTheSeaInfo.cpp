#include "features/events/secrets_of_the_sea/SecretsOfTheSeaInfo.h"

#include <set>

#include "services/core/ids/SaveIds.h"
#include "services/wrapper/ReadTunedOrShipped.h"

namespace mapwright {

void SecretsOfTheSeaData::Reset() {
    SecretsOfTheSeaData next;
    next.id = id;
    next.configIndex = configIndex;
    next.forgottenRewards = std::move(forgottenRewards);
    *this = std::move(next);
}

void SecretsOfTheSeaData::Fields(RecordFields& field) {
    field("id", id, countable);
    field("configIndex", configIndex, countable);
    field("activeGoals", activeGoals);
    field("completedIds", completedIds);
    field("takenChests", takenChests);
    field("forgottenRewards", forgottenRewards);
    field("isFinalChestClaimed", isFinalChestClaimed);
    field("isStartAnalyticsSent", isStartAnalyticsSent);
    if (!field.Reading()) return;

    std::set<int> seen;
    auto isNoChest = [&seen](int chest) {
        return chest < 0 || chest >= SecretsOfTheSeaGrid::CHEST_COUNT || !seen.insert(chest).second;
    };
    if (std::erase_if(takenChests, isNoChest) > 0) field.Refuse("chests", "some that the grid doesn't have");
    if (std::erase_if(forgottenRewards, std::not_fn(&SecretsOfTheSeaRewardData::IsBelievable)) > 0)
        field.Refuse("rewards", "some that nobody can have won");
}

SecretsOfTheSeaInfo::SecretsOfTheSeaInfo(SaveService& saves, const KwoWrapperGameConfig& config, const Files& files)
    : record(saves, Constants::Database::SECRETS_OF_THE_SEA_DATA),
      settings(ReadTunedOrShipped<SecretsOfTheSeaConfigSettings>(config, files, "secretsOfTheSeaConfigJson",
                                                                 &SecretsOfTheSeaConfigSettings::IsUsable)) {}

const SecretsOfTheSeaConfig& SecretsOfTheSeaInfo::Config() const {
    return settings.settings[record->configIndex % settings.settings.size()];
}

}  // namespace mapwright
