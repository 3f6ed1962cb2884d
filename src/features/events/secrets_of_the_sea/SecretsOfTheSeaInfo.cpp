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
    field("unlisted", unlisted);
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

namespace {

SecretsOfTheSeaConfigSettings ReadSettings(const KwoWrapperGameConfig& config, const Files& files) {
    return ReadTunedOrShipped<SecretsOfTheSeaConfigSettings>(config, files, "secretsOfTheSeaConfigJson",
                                                             &SecretsOfTheSeaConfigSettings::IsUsable);
}

}  // namespace

SecretsOfTheSeaInfo::SecretsOfTheSeaInfo(SaveService& saves, const KwoWrapperGameConfig& config, const Files& files)
    : record(saves, Constants::Database::SECRETS_OF_THE_SEA_DATA), settings(ReadSettings(config, files)) {
    if (record->configIndex >= std::ssize(settings.settings))
        shipped_ = ReadSettings(KwoWrapperGameConfig::Load(files), files).settings;
}

const SecretsOfTheSeaConfig& SecretsOfTheSeaInfo::Config() const {
    const auto index = static_cast<std::size_t>(record->configIndex);
    const bool isMissing = index >= settings.settings.size() && index < shipped_.size();
    return isMissing ? shipped_[index] : settings.settings[index % settings.settings.size()];
}

}  // namespace mapwright
