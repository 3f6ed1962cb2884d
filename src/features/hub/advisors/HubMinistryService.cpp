#include "features/hub/advisors/HubMinistryService.h"

#include "world/economy/Building.h"
#include "world/economy/EconomyBonuses.h"

namespace mapwright {

HubMinistryService::HubMinistryService(const HubMinistrySettings& settings, HubAdvisorFeature& advisors,
                                       const HubBuildingService& buildings, EconomyBonuses& bonuses)
    : MinistrySettings(settings), advisors_(advisors), buildings_(buildings), bonuses_(bonuses) {
    for (auto& ministry : settings.ministrySettingsData)
        for (auto kind : ministry.buildingTitle) ministryOf_.try_emplace(kind, &ministry);
    bonuses_.ministry = [this](const Building& building) { return GetBonusForBuilding(building); };
}

HubMinistryService::~HubMinistryService() { bonuses_.ministry = EconomyBonuses().ministry; }

const HubMinistrySettingsData* HubMinistryService::TryGetMinistryDataForBuilding(const Building& building) const {
    const auto found = ministryOf_.find(building.data->guid);
    return found == ministryOf_.end() ? nullptr : found->second;
}

float HubMinistryService::GetBonusForBuilding(const Building& building) const {
    auto* ministry = advisors_.IsOpen() ? TryGetMinistryDataForBuilding(building) : nullptr;
    auto* advisor = ministry ? AdvisorIn(*ministry) : nullptr;
    return advisor && advisor->Exists() ? RoundMultiplier(advisors_.BonusInMinistry(*advisor, ministry->guid)) : 1;
}

bool HubMinistryService::IsOpen(const HubMinistrySettingsData& ministry) const {
    return buildings_.townHall.Level() >= ministry.requiredTownhallLevelToOpen || AdvisorIn(ministry);
}

InventoryItem* HubMinistryService::AdvisorIn(const HubMinistrySettingsData& ministry) const {
    return advisors_.TryGetItemByKey(advisors_.MinistryAdvisorAppointmentService.AdvisorAt(ministry.guid));
}

bool HubMinistryService::HasAvailableAdvisor() const {
    return From(advisors_.Items()).Any([this](auto& advisor) {
        return advisor.Exists() && !advisors_.MinistryAdvisorAppointmentService.PlaceOf(advisor.Key());
    });
}

}  // namespace mapwright
