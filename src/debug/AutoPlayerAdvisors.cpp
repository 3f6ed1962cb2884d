#include "debug/AutoPlayer.h"
#include "features/hub/advisors/HubAdvisorSummonController.h"
#include "features/hub/advisors/HubMinistryService.h"
#include "services/core/ids/ResourceIds.h"

namespace mapwright {
namespace {

// Returns the best advisor for this place among those that the player owns and that have no such post yet; nullptr if
// the present advisor is as good.
template <class Place, class Bonus>
InventoryItem* BetterAdvisor(Inventory& advisors, const AdvisorAppointments<Place>& posts, const Place& place,
                             Bonus bonusOf) {
    auto* best = advisors.TryGetItemByKey(posts.AdvisorAt(place));
    auto* present = best;
    for (auto& advisor : advisors.Items())
        if (advisor.Exists() && !posts.PlaceOf(advisor.Key()) && (!best || bonusOf(advisor) > bonusOf(*best)))
            best = &advisor;
    return best == present ? nullptr : best;
}

}  // namespace

bool AutoPlayer::EmployAdvisor() {
    auto* roster = scene_.TryGet<AdvisorRoster>();
    if (roster && roster->IsOpen() && (RaiseAdvisor(roster->advisors) || AppointAdvisor(*roster))) return true;
    auto* village = scene_.TryGet<HubAdvisorFeature>();
    return village && village->IsOpen() && (SummonAdvisor() || RaiseAdvisor(*village) || AppointMinister(*village));
}

bool AutoPlayer::SummonAdvisor() {
    auto& summons = scene_.Get<HubAdvisorSummonController>();
    if (keepsCrystals && summons.OfferOf(SummonButton::X1).price.currency == Constants::UserResource::CRYSTAL)
        return false;
    std::vector<RewardData> drops;
    if (summons.TrySummon(SummonButton::X1, drops).IsRefused()) return false;
    Note(fmt::format("summons {} advisors", drops.size()));
    return true;
}

// Buys the cheapest upgrade first, which brings the most for its price.
bool AutoPlayer::RaiseAdvisor(Inventory& advisors) {
    InventoryItem* next = nullptr;
    for (auto& advisor : advisors.Items())
        if (advisors.Upgrades().IsItemCanBeUpgraded(advisor) &&
            (!next || advisor.LevelUpPrice() < next->LevelUpPrice()))
            next = &advisor;
    if (!next || advisors.Upgrades().UpgradeInventoryItem(*next).IsRefused()) return false;
    Note(fmt::format("raises the advisor {} to level {}", next->settings.title, next->Level()));
    return true;
}

// The best advisor goes to the city, which buys all goods.
bool AutoPlayer::AppointAdvisor(AdvisorRoster& roster) {
    auto bonusOf = [](auto& advisor) { return advisor.CurrentMultiplierBonus(); };
    for (const bool isForCities : {true, false})
        for (auto& building : buildings_.All()) {
            if (!building.open || !IsOwnedByPlayer(building) || !roster.Takes(building)) continue;
            if ((building.Type() == BuildingTypes::City) != isForCities) continue;
            auto* advisor = BetterAdvisor(roster.advisors, roster.appointments, building.id, bonusOf);
            if (!advisor) continue;
            roster.appointments.Appoint(building.id, advisor->Key());
            Note(fmt::format("appoints {} to {}", advisor->settings.title, Describe(building)));
            return true;
        }
    return false;
}

bool AutoPlayer::AppointMinister(HubAdvisorFeature& advisors) {
    auto& ministries = scene_.Get<HubMinistryService>();
    auto& posts = advisors.MinistryAdvisorAppointmentService;
    for (auto& ministry : ministries.MinistrySettings.ministrySettingsData) {
        if (!ministries.IsOpen(ministry)) continue;
        auto* minister = BetterAdvisor(advisors, posts, ministry.guid,
                                       [&](auto& advisor) { return advisors.BonusInMinistry(advisor, ministry.guid); });
        if (!minister) continue;
        posts.Appoint(ministry.guid, minister->Key());
        Note(fmt::format("appoints {} to the {}", minister->settings.title, ministry.guid));
        return true;
    }
    return false;
}

}  // namespace mapwright
