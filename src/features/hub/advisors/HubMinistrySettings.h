#pragma once
#include <string>
#include <vector>

#include "services/core/ids/ResourceId.h"
#include "services/query/Query.h"

namespace mapwright {

// A ministry of the town hall, which is responsible for some kinds of buildings on the map.
struct HubMinistrySettingsData {
    std::string guid;
    std::string localizationNameKey;
    int requiredTownhallLevelToOpen = 0;
    std::string ministryIcon, ministryFlag, ministryFlagSmall, ministryBackground;
    std::vector<BuildingTypeId> buildingTitle;

    void Fields(auto& field) {
        field("guid", guid);
        field("localizationNameKey", localizationNameKey);
        field("requiredTownhallLevelToOpen", requiredTownhallLevelToOpen);
        field("ministryIcon", ministryIcon);
        field("ministryFlag", ministryFlag);
        field("ministryFlagSmall", ministryFlagSmall);
        field("ministryBackground", ministryBackground);
        field("buildingTitle", buildingTitle);
    }
};

// Assets/Settings/Ministries.json, in the order in which the town hall shows them.
struct HubMinistrySettings {
    std::vector<HubMinistrySettingsData> ministrySettingsData;

    const HubMinistrySettingsData* GetData(std::string_view ministryId) const {  // nullptr when there is none
        return From(ministrySettingsData).FirstOrDefault([=](auto& ministry) { return ministry.guid == ministryId; });
    }

    void Fields(auto& field) { field("ministrySettingsData", ministrySettingsData); }
};

}  // namespace mapwright
