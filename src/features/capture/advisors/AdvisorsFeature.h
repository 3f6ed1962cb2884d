#pragma once
#include "features/rewards/inventory/Inventory.h"
#include "services/core/ids/SaveIds.h"
#include "services/persistence/SaveSlot.h"

namespace mapwright {

class CtConfigProvider;
struct AdvisorUpgradesInfo;

// The advisors of the territory event, in the order in which `CtAdvisorSelectWindow` shows them:
// Assets/Settings/CtAdvisors.json.
struct AdvisorsSettings : InventorySettings {};

// Saves the advisors' levels and cards in one run. Both scenes of the event use this record.
struct AdvisorDataLayer {
    explicit AdvisorDataLayer(SaveService& saves) : data(saves, Constants::Database::CT_ADVISORS_DATA) {}
    SaveSlot<InventorySerializationData> data;
};

InventoryRules AdvisorRules(const AdvisorsSettings& settings, const AdvisorUpgradesInfo& upgrades);

// The advisors on the event's own map: an inventory that is upgraded with cards and the event's stars. Spare cards of
// an advisor at the top level become tokens for the royal machine.
class AdvisorsFeature : public Inventory {
public:
    AdvisorsFeature(AdvisorDataLayer& saved, InventoryServices& services, const AdvisorsSettings& settings,
                    const CtConfigProvider& config);
};

// The event's advisors in the scene of the main map. During a run they can receive cards there, but they can't be
// upgraded and don't work.
class AdvisorRepositoryRegistrator {
public:
    AdvisorRepositoryRegistrator(AdvisorDataLayer& saved, InventoryServices& services, const AdvisorsSettings& settings,
                                 const CtConfigProvider& config)
        : saved_(saved), services_(services), settings_(settings), config_(config) {}

    void Register();
    void Unregister() { advisors_.reset(); }  // at the end of a run
    void Reset();                             // for a new run, which begins without advisors

private:
    AdvisorDataLayer& saved_;
    InventoryServices& services_;
    const AdvisorsSettings& settings_;
    const CtConfigProvider& config_;
    std::optional<Inventory> advisors_;
};

}  // namespace mapwright
