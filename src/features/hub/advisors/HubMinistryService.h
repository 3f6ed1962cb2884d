#pragma once
#include "features/hub/advisors/HubAdvisorFeature.h"
#include "features/hub/advisors/HubMinistrySettings.h"

namespace mapwright {

struct Building;
struct EconomyBonuses;

// What the ministries of the town hall do for the map: the advisor of each multiplies the sales of all buildings of its
// kinds.
class HubMinistryService {
public:
    HubMinistryService(const HubMinistrySettings& settings, HubAdvisorFeature& advisors,
                       const HubBuildingService& buildings, EconomyBonuses& bonuses);
    ~HubMinistryService();
    HubMinistryService(const HubMinistryService&) = delete;

    // Of a kind that two ministries name the first one takes care. Nullptr for a building that none does.
    const HubMinistrySettingsData* TryGetMinistryDataForBuilding(const Building& building) const;
    float GetBonusForBuilding(const Building& building) const;  // 1 without

    // From a level of the town hall on. Where somebody works already it stays open.
    bool IsOpen(const HubMinistrySettingsData& ministry) const;
    InventoryItem* AdvisorIn(const HubMinistrySettingsData& ministry) const;  // or nullptr
    // One whom the player owns and who works in no ministry.
    bool HasAvailableAdvisor() const;

    const HubMinistrySettings& MinistrySettings;

private:
    HubAdvisorFeature& advisors_;
    const HubBuildingService& buildings_;
    EconomyBonuses& bonuses_;
    std::unordered_map<BuildingTypeId, const HubMinistrySettingsData*> ministryOf_;
};

// A multiplier as it counts and shows: to two places, halves to the even neighbour.
inline float RoundMultiplier(float multiplier) { return std::nearbyint(multiplier * 100) / 100; }

}  // namespace mapwright
