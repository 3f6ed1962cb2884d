#pragma once
#include "features/hub/advisors/AdvisorAppointments.h"
#include "features/rewards/inventory/Inventory.h"
#include "services/core/ids/BuildingId.h"
#include "world/economy/Buildings.h"
#include "world/economy/EconomyBonuses.h"

namespace mapwright {

// The advisors who work at the buildings of this map. While this object exists, each advisor multiplies the sales of
// their building. Popups, the signs over the map and the window that appoints advisors use only this class, so another
// map binds its own roster:
//
//     scene.Bind<CtAdvisorRoster>().As<AdvisorRoster>();
class AdvisorRoster {
public:
    AdvisorRoster(Inventory& advisors, AdvisorAppointments<BuildingId>& appointments, EconomyBonuses& bonuses,
                  std::string_view coin)
        : advisors(advisors), appointments(appointments), coin(coin), bonuses_(bonuses) {
        bonuses_.advisor = [this](BuildingId building) { return BonusAt(building); };
    }
    virtual ~AdvisorRoster() { bonuses_.advisor = EconomyBonuses().advisor; }
    AdvisorRoster(const AdvisorRoster&) = delete;

    virtual bool IsOpen() const = 0;  // if false, advisors are hidden and none works
    // Whether the building takes an advisor: cities do, and factories from the third step of their chain on.
    virtual bool Takes(const Building& building) const {
        return building.Type() == BuildingTypes::City || building.data->buildingChainTypes >= BuildingChainTypes::Third;
    }

    InventoryItem* AdvisorAt(BuildingId building) const {  // or nullptr
        return advisors.TryGetItemByKey(appointments.AdvisorAt(building));
    }
    float BonusAt(BuildingId building) const {
        auto* advisor = IsOpen() ? AdvisorAt(building) : nullptr;
        return advisor ? advisor->CurrentMultiplierBonus() : 1;
    }
    // Whether the player owns an advisor who works at no building.
    bool HasAvailableAdvisor() const {
        return From(advisors.Items()).Any([this](auto& advisor) { return IsAvailable(advisor); });
    }
    bool HasBetterAdvisor(const InventoryItem& than) const {
        return From(advisors.Items()).Any([&](auto& advisor) {
            return IsAvailable(advisor) && advisor.CurrentMultiplierBonus() > than.CurrentMultiplierBonus();
        });
    }

    Inventory& advisors;
    AdvisorAppointments<BuildingId>& appointments;
    const std::string_view coin;  // the icon of the currency that they multiply

private:
    bool IsAvailable(const InventoryItem& advisor) const {
        return advisor.Exists() && !appointments.PlaceOf(advisor.Key());
    }

    EconomyBonuses& bonuses_;
};

}  // namespace mapwright
