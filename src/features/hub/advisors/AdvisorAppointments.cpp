#include "features/hub/advisors/AdvisorAppointments.h"

#include "services/core/ids/BuildingId.h"
#include "services/persistence/SaveService.h"

namespace mapwright {

template <class Place>
void AdvisorAppointments<Place>::Appoint(const Place& place, ResourceId advisor) {
    std::erase_if(record_,
                  [&](auto& post) { return post.first == place || (!advisor.Empty() && post.second == advisor); });
    const bool isRemembered = !advisor.Empty() || leftPlaces_ == LeftPlaces::AreRemembered;
    if (isRemembered) record_.emplace(place, advisor);
    saves_.Commit();
    if (isRemembered) Appointed.Raise(place, advisor);
}

template class AdvisorAppointments<BuildingId>;
template class AdvisorAppointments<std::string>;

}  // namespace mapwright
