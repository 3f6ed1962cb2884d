#pragma once
#include <map>
#include <optional>

#include "engine/flow/Event.h"
#include "services/core/ids/ResourceId.h"

namespace mapwright {

class SaveService;

// Whether a place that is left free stays in the record, so that it can be told from a place that never had an advisor.
// If its advisor moves to another place, it is forgotten in any case.
enum class LeftPlaces { AreForgotten, AreRemembered };

// Records which advisor works where: each place has one advisor, and each advisor has one place. The place is the id of
// a building or of a ministry; the record belongs to the code that saves it.
//
//     AdvisorAppointments<BuildingId> appointments{data->AdvisorDictionary, saves, LeftPlaces::AreRemembered};
template <class Place>
class AdvisorAppointments {
public:
    using Record = std::map<Place, ResourceId>;

    AdvisorAppointments(Record& record, SaveService& saves, LeftPlaces leftPlaces)
        : record_(record), saves_(saves), leftPlaces_(leftPlaces) {}

    const Record& All() const { return record_; }
    // An empty id if nobody works there.
    ResourceId AdvisorAt(const Place& place) const {
        const auto found = record_.find(place);
        return found == record_.end() ? ResourceId() : found->second;
    }
    std::optional<Place> PlaceOf(ResourceId advisor) const {
        for (auto& [place, worker] : record_)
            if (!advisor.Empty() && worker == advisor) return place;
        return {};
    }
    // True if somebody works there, or if the place was left free and is remembered.
    bool Knows(const Place& place) const { return record_.contains(place); }

    // Moves the advisor here from any other place and frees the one who worked here. An empty id leaves the place free.
    void Appoint(const Place& place, ResourceId advisor);

    Event<Place, ResourceId> Appointed;  // the id is empty if a remembered place was left free

private:
    Record& record_;
    SaveService& saves_;
    const LeftPlaces leftPlaces_;
};

}  // namespace mapwright
