#include "features/capture/advisors/AdvisorAppointmentsService.h"

#include "features/capture/advisors/AdvisorsFeature.h"
#include "features/capture/record/CtConfigProvider.h"
#include "features/capture/record/CtDataLayer.h"
#include "features/hub/HubFeature.h"
#include "services/core/resources/KnownResources.h"
#include "world/economy/OpenHexCommand.h"
#include "world/levels/LevelRepository.h"

namespace mapwright {

AdvisorAppointmentsService::AdvisorAppointmentsService(const Services& services)
    : AdvisorAppointments(services.event->run.advisorAppointmentData.AdvisorDictionary, services.saves,
                          LeftPlaces::AreRemembered),
      services_(services) {}

void AdvisorAppointmentsService::Initialize() {
    auto& data = services_.event->run.advisorAppointmentData;
    if (data.LevelName != services_.levels.CurrentLevelName()) {
        data.LevelName = services_.levels.CurrentLevelName();
        data.AdvisorDictionary.clear();
    }
    const auto isUnknown = [&](auto& post) { return !services_.buildings.Find(post.first); };
    if (From(data.AdvisorDictionary).Any(isUnknown))
        services_.event.BackUpSave("An advisor works at a building that the level lacks");
    std::erase_if(data.AdvisorDictionary, [&](auto& post) {
        auto* building = services_.buildings.Find(post.first);
        return !building || !IsOnOwnLand(*building);
    });
    captured_ = services_.signals.Get<CtMapOpenTileSignal>().Connect([this](const CtMapOpenTileSignal& capture) {
        auto* building = services_.buildings.TryGetBuilding(capture.hex);
        if (building && Knows(building->id)) Appoint(building->id, {});
    });
}

bool AdvisorAppointmentsService::IsOnOwnLand(const Building& building) const {
    return services_.rules.IsOwnedByPlayer(services_.map.At(building.hex));
}

CtAdvisorRoster::CtAdvisorRoster(AdvisorsFeature& advisors, AdvisorAppointmentsService& appointments,
                                 EconomyBonuses& bonuses, const CtConfigProvider& config, const HubFeature* village)
    : AdvisorRoster(advisors, appointments, bonuses, Constants::Icons::CT_COIN),
      posts_(appointments),
      config_(config),
      village_(village) {}

bool CtAdvisorRoster::Takes(const Building& building) const {
    if (!posts_.IsOnOwnLand(building) || !AdvisorRoster::Takes(building)) return false;
    return building.Type() == BuildingTypes::City ||
           (village_ && village_->IsOpen() && config_.Config().IsBuildingAdvisorEnabled());
}

}  // namespace mapwright
