#include "features/hub/advisors/AdvisorCommands.h"

#include "engine/flow/Commands.h"
#include "features/hub/advisors/HubAdvisorSummonController.h"
#include "services/core/resources/KnownResources.h"
#include "world/economy/Buildings.h"
#include "world/economy/ExpectDone.h"

namespace mapwright {
namespace {

ResourceId OwnedAdvisor(Inventory& advisors, const std::string& name) {
    auto* advisor = advisors.TryGetItemByKey(IdToGuidConverter::GetGuid(name));
    if (!advisor || !advisor->Exists()) throw Commands::Error(fmt::format("The player has no {}", name));
    return advisor->Key();
}

Json Workplaces(const AdvisorRoster& roster, const HubAdvisorFeature& advisors,
                const HubAdvisorSummonController& summons) {
    Json::Members places;
    for (auto& [building, advisor] : roster.appointments.All())
        if (const auto hex = PositionOf(building); hex && !advisor.Empty())
            places.emplace_back(IdToGuidConverter::GetId(advisor), Json(fmt::format("{} {}", hex->q, hex->r)));
    for (auto& [ministry, advisor] : advisors.MinistryAdvisorAppointmentService.All())
        places.emplace_back(ministry, Json(std::string(IdToGuidConverter::GetId(advisor))));
    places.emplace_back("nextDrop", Json(summons.CurrentDropIndex()));
    return Json::Object(std::move(places));
}

}  // namespace

void AddAdvisorCommands(Scope& scope, Commands& commands, HubAdvisorFeature& advisors,
                        HubAdvisorSummonController& summons, AdvisorRoster& roster, Buildings& buildings) {
    scope.Add(commands.Add("summon", "1|10", [&](int count) {
        std::vector<RewardData> drops;
        ExpectDone(summons.TrySummon(count == 10 ? SummonButton::X10 : SummonButton::X1, drops));
    }));
    scope.Add(commands.Add("appoint", "ID Q R", [&](const std::string& name, int q, int r) {
        auto* building = buildings.TryGetBuilding({q, r});
        if (!building || !roster.Takes(*building))
            throw Commands::Error("No building stands there that takes an advisor");
        roster.appointments.Appoint(building->id, OwnedAdvisor(roster.advisors, name));
    }));
    scope.Add(
        commands.Add("appoint_ministry", "ID MINISTRY", [&](const std::string& name, const std::string& ministry) {
            advisors.MinistryAdvisorAppointmentService.Appoint(ministry, OwnedAdvisor(advisors, name));
        }));
    scope.Add(commands.AddState("advisors", [&] { return Workplaces(roster, advisors, summons); }));
}

}  // namespace mapwright
