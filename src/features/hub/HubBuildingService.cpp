#include "features/hub/HubBuildingService.h"

#include "services/core/ids/SaveIds.h"
#include "services/core/session/TimeService.h"
#include "services/query/Query.h"

namespace mapwright {
namespace {

// Returns a state for each building: the saved one or, if there is none, that of a new village.
std::vector<HubBuildingData>& Complete(SaveSlot<HubBuildingDataSet>& data, const HubConfig& config) {
    std::vector<HubBuildingData> states;
    std::size_t known = 0;
    for (auto* settings : config.GetAllBuildings()) {
        auto* saved = From(data->buildings).FirstOrDefault([=](auto& state) { return state.id == settings->guid; });
        if (saved) ++known;
        states.push_back(saved ? *saved : HubBuildingData{settings->guid, settings->startLevel});
    }
    if (known < data->buildings.size()) data.BackUpSave("The hub lacks some saved buildings");
    return data->buildings = std::move(states);
}

}  // namespace

HubBuildingService::HubBuildingService(SaveService& saves, const HubConfigProvider& config, const TimeService& time)
    : time_(time),
      data_(saves, Constants::Database::Hub::BUILDING),
      states_(Complete(data_, *config)),
      townHall{states_[0], config->TownhallBuildingData},
      crystalMine{{states_[1], config->CrystalMineBuildingData.buildingSettingsData},
                  config->CrystalMineBuildingData.mineData},
      elixirMine{{states_[2], config->ElixirMineBuildingData.buildingSettingsData},
                 config->ElixirMineBuildingData.mineData},
      shrine{{states_[3], config->ShrineBuildingData.buildingSettingsData}, config->ShrineBuildingData.shrineData},
      market{{states_[4], config->MarketBuildingData.buildingSettingsData}, config->MarketBuildingData.marketData},
      academy{{states_[5], config->AcademyBuildingData.buildingSettingsData}, config->AcademyBuildingData.academyData} {
}

HubBuilding* HubBuildingService::GetBuilding(std::string_view id) {
    const auto found = std::ranges::find(Buildings, id, &HubBuilding::Id);
    return found == Buildings.end() ? nullptr : *found;
}

std::int64_t HubBuildingService::GetRemainingUpgradeTime(const HubBuilding& building) const {
    return std::max<std::int64_t>(building.data.upgradeEndTime - time_.GetCurrentTimeStamp(), 0);
}

}  // namespace mapwright
