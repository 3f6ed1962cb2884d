#pragma once
#include "features/hub/HubBuildingService.h"
#include "features/hub/HubFeature.h"
#include "features/hub/advisors/AdvisorRoster.h"
#include "services/core/ids/SaveIds.h"

namespace mapwright {

class Buildings;
class MainLevelRepository;

// The village's advisors: Assets/Settings/Advisors.json.
struct HubAdvisorsSettings : InventorySettings {};

struct HubAdvisorAppointmentData {
    std::string levelName;  // the level that the buildings are on
    std::map<std::string, ResourceId> ministryAdvisorDictionary;
    std::map<BuildingId, ResourceId> buildingAdvisorDictionary;

    void Fields(RecordFields& field);
};

struct HubAdvisorsData : InventorySerializationData {
    HubAdvisorAppointmentData hubAdvisorAppointmentData;

    void Fields(RecordFields& field);
};

struct HubAdvisorsDataLayer {
    explicit HubAdvisorsDataLayer(SaveService& saves) : data(saves, Constants::Database::Hub::ADVISOR) {}
    SaveSlot<HubAdvisorsData> data;
};

// The advisors of the village: an inventory whose levels are limited by the academy. They can receive cards from the
// scene's start, but only work and get upgrades once the village is open.
class HubAdvisorFeature : public Inventory, public IGameplayFeature, public IHubService {
public:
    HubAdvisorFeature(HubAdvisorsDataLayer& saved, InventoryServices& services, const HubAdvisorsSettings& settings,
                      const HubConfigProvider& config, const HubBuildingService& buildings);

    void Open(Scope& open) override;
    bool WasUsed() override;
    bool IsOpen() const { return isOpen_; }

    // The ministry that the advisor specialises in; empty for most advisors.
    const std::string& MinistryOf(const InventoryItem& advisor) const { return InfoOf(advisor).ministryId; }
    float CalculateMinistryBonusForLevel(const InventoryItem& advisor, int level) const;
    // The factor by which the advisor multiplies a ministry's sales; for an advisor without a level, that of level 1.
    float BonusInMinistry(const InventoryItem& advisor, std::string_view ministryId) const;
    // Whether an advisor who works in no ministry would do more in the place of `advisor`. Also true if `advisor` works
    // in none.
    bool HasBetterAdvisorForMinistry(const InventoryItem& advisor);

private:
    const HubAdvisorItemUpgradeInfo& InfoOf(const InventoryItem& advisor) const;

    const HubConfigProvider& config_;
    bool isOpen_ = false;

public:
    AdvisorAppointments<BuildingId> MapAdvisorAppointmentService;
    AdvisorAppointments<std::string> MinistryAdvisorAppointmentService;
};

// Removes appointments from other levels, and at buildings that no longer exist.
class HubAdvisorAppointmentInitialization : public IHubService {
public:
    HubAdvisorAppointmentInitialization(HubAdvisorsDataLayer& saved, const MainLevelRepository& levels,
                                        const Buildings& buildings)
        : saved_(saved), levels_(levels), buildings_(buildings) {}
    void Open(Scope& open) override;

private:
    HubAdvisorsDataLayer& saved_;
    const MainLevelRepository& levels_;
    const Buildings& buildings_;
};

// The village's advisors at the buildings of the main map.
class HubAdvisorRoster : public AdvisorRoster {
public:
    HubAdvisorRoster(HubAdvisorFeature& feature, EconomyBonuses& bonuses)
        : AdvisorRoster(feature, feature.MapAdvisorAppointmentService, bonuses, Constants::Icons::COIN),
          feature_(feature) {}
    bool IsOpen() const override { return feature_.IsOpen(); }

private:
    const HubAdvisorFeature& feature_;
};

}  // namespace mapwright
