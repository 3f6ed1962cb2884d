#pragma once
#include "features/hub/advisors/HubAdvisorFeature.h"
#include "features/hub/advisors/HubMinistrySettings.h"

namespace mapwright {

struct Building;
struct EconomyBonuses;

// Applies the ministries of the town hall to the map: each ministry's advisor multiplies the sales of all buildings of
// its kinds.
class HubMinistryService {
public:
    HubMinistryService(const HubMinistrySettings& settings, HubAdvisorFeature& advisors,
                       const HubBuildingService& buildings, EconomyBonuses& bonuses);
    ~HubMinistryService();
    HubMinistryService(const HubMinistryService&) = delete;

    // Returns nullptr if no ministry is responsible for the building. If two are, the first one counts.
    const HubMinistrySettingsData* TryGetMinistryDataForBuilding(const Building& building) const;
    float GetBonusForBuilding(const Building& building) const;  // 1 if there is none

    // Whether the town hall's level is high enough. A ministry where somebody already works stays open.
    bool IsOpen(const HubMinistrySettingsData& ministry) const;
    InventoryItem* AdvisorIn(const HubMinistrySettingsData& ministry) const;  // or nullptr
    // Whether the player owns an advisor who works in no ministry.
    bool HasAvailableAdvisor() const;

    const HubMinistrySettings& MinistrySettings;

private:
    HubAdvisorFeature& advisors_;
    const HubBuildingService& buildings_;
    EconomyBonuses& bonuses_;
    std::unordered_map<BuildingTypeId, const HubMinistrySettingsData*> ministryOf_;
};

// Rounds a multiplier as it is used and shown: to two decimal places, halves to the even neighbour.
inline float RoundMultiplier(float multiplier) { return std::nearbyint(multiplier * 100) / 100; }

}  // namespace mapwright
