#include "features/hub/HubTexts.h"

#include "services/core/ids/ContentNames.h"

namespace mapwright {

std::string_view Constants::Localization::Hub::GetKeyForHubBuilding(std::string_view buildingGuid) {
    static constexpr std::pair<std::string_view, std::string_view> keys[] = {
        {Constants::Hub::TOWN_HALL_ID, TOWN_HALL}, {Constants::Hub::CRYSTAL_MINE_ID, CRYSTAL_MINE},
        {Constants::Hub::ACADEMY_ID, ACADEMY},     {Constants::Hub::ELIXIR_MINE_ID, ELIXIR_MINE},
        {Constants::Hub::MARKET_ID, MARKET},       {Constants::Hub::SHRINE_ID, SHRINE}};
    for (auto& [building, key] : keys)
        if (building == buildingGuid) return key;
    return buildingGuid;
}

}  // namespace mapwright
