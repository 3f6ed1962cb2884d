#include "debug/AutoPlayer.h"
#include "features/hub/advisors/HubAdvisorSummonController.h"
#include "features/hub/advisors/HubMinistryService.h"
#include "services/core/resources/KnownResources.h"

namespace mapwright {
namespace {

// The owned one who has no such place yet and would do most there.
template <class Place, class Bonus>
InventoryItem* BestFreeAdvisor(Inventory& advisors, const AdvisorAppointments<Place>& posts, Bonus bonusOf) {
    InventoryItem* best = nullptr;
    for (auto& advisor : advisors.Items())
        if (advisor.Exists() && !posts.PlaceOf(advisor.Key()) && (!best || bonusOf(advisor) > bonusOf(*best)))
            best = &advisor;
    return best;
}

}  // namespace

bool AutoPlayer::EmployAdvisor() {
    auto* roster = scene_.TryGet<AdvisorRoster>();
    if (roster && roster->IsOpen() && (RaiseAdvisor(roster->advisors) || AppointAdvisor(*roster))) return true;
    auto* village = scene_.TryGet<HubAdvisorFeature>();
    return village && village->IsOpen() && (SummonAdvisor() || RaiseAdvisor(*village) || AppointMinister(*village));
}

// With summoning crystals only: the others are dear.
bool AutoPlayer::SummonAdvisor() {
    auto& summons = scene_.Get<HubAdvisorSummonController>();
    const auto offer = summons.OfferOf(SummonButton::X1);
    std::vector<RewardData> drops;
    if (!Constants::UserResource::Hub::IsSummoningCrystal(offer.price.currency)) return false;
    if (summons.TrySummon(SummonButton::X1, drops).IsRefused()) return false;
    Note(fmt::format("summons {} advisors", drops.size()));
    return true;
}

bool AutoPlayer::RaiseAdvisor(Inventory& advisors) {
    for (auto& advisor : advisors.Items()) {
        if (!advisors.Upgrades().IsItemCanBeUpgraded(advisor)) continue;
        if (advisors.Upgrades().UpgradeInventoryItem(advisor).IsRefused()) continue;
        Note(fmt::format("raises the advisor {} to level {}", advisor.settings.title, advisor.Level()));
        return true;
    }
    return false;
}

bool AutoPlayer::AppointAdvisor(AdvisorRoster& roster) {
    auto& posts = roster.appointments;
    auto* free =
        BestFreeAdvisor(roster.advisors, posts, [](auto& advisor) { return advisor.CurrentMultiplierBonus(); });
    for (auto& building : buildings_.All()) {
        if (!free || !building.open || !roster.Takes(building) || !posts.AdvisorAt(building.id).Empty()) continue;
        posts.Appoint(building.id, free->Key());
        Note(fmt::format("appoints {} to {}", free->settings.title, Describe(building)));
        return true;
    }
    return false;
}

bool AutoPlayer::AppointMinister(HubAdvisorFeature& advisors) {
    auto& ministries = scene_.Get<HubMinistryService>();
    for (auto& ministry : ministries.MinistrySettings.ministrySettingsData) {
        if (!ministries.IsOpen(ministry) || ministries.AdvisorIn(ministry)) continue;
        auto* minister = BestFreeAdvisor(advisors, advisors.MinistryAdvisorAppointmentService, [&](auto& advisor) {
            return advisors.BonusInMinistry(advisor, ministry.guid);
        });
        if (!minister) return false;
        advisors.MinistryAdvisorAppointmentService.Appoint(ministry.guid, minister->Key());
        Note(fmt::format("appoints {} to the {}", minister->settings.title, ministry.guid));
        return true;
    }
    return false;
}

}  // namespace mapwright
