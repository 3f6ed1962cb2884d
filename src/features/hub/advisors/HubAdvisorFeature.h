#pragma once
#include "features/hub/HubBuildingService.h"
#include "features/hub/HubFeature.h"
#include "features/hub/advisors/AdvisorRoster.h"
#include "services/core/ids/SaveIds.h"

namespace mapwright {

class Buildings;
class MainLevelRepository;

// Who the advisors are: Assets/Settings/Advisors.json.
struct HubAdvisorsSettings : InventorySettings {};

struct HubAdvisorAppointmentData {
    std::string levelName;  // on which the buildings stand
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

// The advisors of the hub village, an inventory whose cards come from the shrine and whose levels wait for the academy.
// Their cards can be given from the scene's start; they work, and rise, once the village is open.
class HubAdvisorFeature : public Inventory, public IGameplayFeature, public IHubService {
public:
    HubAdvisorFeature(HubAdvisorsDataLayer& saved, InventoryServices& services, const HubAdvisorsSettings& settings,
                      const HubConfigProvider& config, const HubBuildingService& buildings);

    void Open(Scope& open) override;
    bool WasUsed() override;
    bool IsOpen() const { return isOpen_; }

    // The ministry of the advisor's own trade; empty for most.
    const std::string& MinistryOf(const InventoryItem& advisor) const { return InfoOf(advisor).ministryId; }
    float CalculateMinistryBonusForLevel(const InventoryItem& advisor, int level) const;
    // What he multiplies the sales of a ministry with. The window of one who isn't owned yet tells of level 1.
    float BonusInMinistry(const InventoryItem& advisor, std::string_view ministryId) const;
    // Whether one who works in no ministry would do more in this advisor's place. True for one who has none.
    bool HasBetterAdvisorForMinistry(const InventoryItem& advisor);

private:
    const HubAdvisorItemUpgradeInfo& InfoOf(const InventoryItem& advisor) const;

    const HubConfigProvider& config_;
    bool isOpen_ = false;

public:
    AdvisorAppointments<BuildingId> MapAdvisorAppointmentService;
    AdvisorAppointments<std::string> MinistryAdvisorAppointmentService;
};

// Forgets who worked on another level, or at a building that is no more.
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

// They work at the buildings of the main map.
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
