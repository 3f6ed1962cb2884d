#include "features/capture/advisors/AdvisorAppointmentsService.h"

#include "features/capture/advisors/AdvisorsFeature.h"
#include "features/capture/record/CtConfigProvider.h"
#include "features/capture/record/CtDataLayer.h"
#include "features/hub/HubFeature.h"
#include "services/core/resources/KnownResources.h"
#include "world/economy/OpenHexCommand.h"
#include "world/levels/LevelRepository.h"

namespace mapwright {

AdvisorAppointmentsService::AdvisorAppointmentsService(CtDataLayer& event, SaveService& saves,
                                                       const LevelRepository& levels, const Buildings& buildings,
                                                       const Map& map, const MapRules& rules, Signals& signals)
    : AdvisorAppointments(event->run.advisorAppointmentData.AdvisorDictionary, saves, LeftPlaces::AreRemembered),
      event_(event),
      levels_(levels),
      buildings_(buildings),
      map_(map),
      rules_(rules),
      signals_(signals) {}

void AdvisorAppointmentsService::Initialize() {
    auto& data = event_->run.advisorAppointmentData;
    if (data.LevelName != levels_.CurrentLevelName()) {
        data.LevelName = levels_.CurrentLevelName();
        data.AdvisorDictionary.clear();
    }
    const auto isUnknown = [&](auto& post) { return !buildings_.Find(post.first); };
    if (From(data.AdvisorDictionary).Any(isUnknown))
        event_.KeepAside("An advisor works at a building that the level lacks");
    std::erase_if(data.AdvisorDictionary, [&](auto& post) {
        auto* building = buildings_.Find(post.first);
        return !building || !rules_.IsMine(map_.At(building->hex));
    });
    captured_ = signals_.Get<CtMapOpenTileSignal>().Connect([this](const CtMapOpenTileSignal& capture) {
        auto* building = buildings_.TryGetBuilding(capture.hex);
        if (building && Knows(building->id)) Appoint(building->id, {});
    });
}

CtAdvisorRoster::CtAdvisorRoster(AdvisorsFeature& advisors, AdvisorAppointmentsService& appointments,
                                 EconomyBonuses& bonuses, const CtConfigProvider& config, const Map& map,
                                 const MapRules& rules, const HubFeature* village)
    : AdvisorRoster(advisors, appointments, bonuses, Constants::Icons::CT_COIN),
      config_(config),
      map_(map),
      rules_(rules),
      village_(village) {}

bool CtAdvisorRoster::Takes(const Building& building) const {
    if (!rules_.IsMine(map_.At(building.hex)) || !AdvisorRoster::Takes(building)) return false;
    return building.Type() == BuildingTypes::City ||
           (village_ && village_->IsOpen() && config_.Config().IsBuildingAdvisorEnabled());
}

}  // namespace mapwright
