#pragma once
#include "engine/flow/Signals.h"
#include "features/hub/advisors/AdvisorRoster.h"

namespace mapwright {

class AdvisorsFeature;
class CtConfigProvider;
class CtDataLayer;
class HubFeature;
class LevelRepository;
struct MapRules;

// Knows which advisor works where on the current level of the event's map. A building that changes hands loses its
// advisor.
class AdvisorAppointmentsService : public AdvisorAppointments<BuildingId> {
public:
    struct Services {
        CtDataLayer& event;
        SaveService& saves;
        const LevelRepository& levels;
        const Buildings& buildings;
        const Map& map;
        const MapRules& rules;
        Signals& signals;
    };
    explicit AdvisorAppointmentsService(const Services& services);

    // Call this once the map knows who owns its hexes: it frees the advisors of buildings that are no longer the
    // player's.
    void Initialize();
    bool IsOnOwnLand(const Building& building) const;

private:
    const Services services_;
    Connection captured_;
};

// The advisors at the player's cities and, once the village is open, at the player's factories from the third step of
// their chain on.
class CtAdvisorRoster : public AdvisorRoster {
public:
    CtAdvisorRoster(AdvisorsFeature& advisors, AdvisorAppointmentsService& appointments, EconomyBonuses& bonuses,
                    const CtConfigProvider& config, const HubFeature* village);

    bool IsOpen() const override { return true; }
    bool Takes(const Building& building) const override;

private:
    const AdvisorAppointmentsService& posts_;
    const CtConfigProvider& config_;
    const HubFeature* village_;
};

}  // namespace mapwright
