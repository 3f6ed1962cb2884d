#include "features/hub/HubBuildings.h"

#include "features/hub/HubTexts.h"
#include "services/core/ids/ContentNames.h"

namespace mapwright {

void HubBuildingData::Fields(RecordFields& field) {
    field("id", id);
    field("level", level, countable);
    field("upgradeEndTime", upgradeEndTime, notNegative);
    field("isUpgrade", isUpgrade);
}

std::string HubBuilding::NameKey() const {
    return std::string(Constants::Localization::Hub::GetKeyForHubBuilding(Id()));
}

std::string HubBuilding::Icon() const { return fmt::format("Assets/Pictures/Hub/{}.svg", Id()); }

void HubBuilding::StartUpgrade(std::int64_t endTime) {
    data.upgradeEndTime = endTime;
    data.isUpgrade = true;
}

void HubBuilding::CompleteUpgrade() {
    data.isUpgrade = false;
    data.upgradeEndTime = 0;
    ++data.level;
}

HubMineLevelData HubMineBuilding::GetData(int level) const {
    return {At(mine.capacity, level), At(mine.productionSpeed, level), mine.currency};
}

Amount HubMineBuilding::MinAvailableAmount() const {
    constexpr float worthATap = 0.05f;
    if (Id() != Constants::Hub::ELIXIR_MINE_ID) return 1;
    return Truncate(static_cast<float>(GetCurrentData().TotalCapacity) * worthATap);
}

HubShrineBuilding::Data HubShrineBuilding::GetDropRate(int level) const {
    return {At(shrine.uncommonDropRate, level), At(shrine.rareDropRate, level), At(shrine.epicDropRate, level),
            At(shrine.legendaryDropRate, level)};
}

}  // namespace mapwright
