#pragma once
#include <map>
#include <optional>

#include "engine/flow/Event.h"
#include "services/core/ids/ResourceId.h"

namespace mapwright {

class SaveService;

// Whether a place that was left without an advisor stays in the record, where one can tell it from a place that never
// had any.
enum class LeftPlaces { AreForgotten, AreRemembered };

// Which advisor works where: a place holds one advisor, and an advisor has one place. The place is the id of a building
// or of a ministry; the record belongs to whoever saves it.
//
//     AdvisorAppointments<BuildingId> appointments{data->AdvisorDictionary, saves, LeftPlaces::AreRemembered};
template <class Place>
class AdvisorAppointments {
public:
    using Record = std::map<Place, ResourceId>;

    AdvisorAppointments(Record& record, SaveService& saves, LeftPlaces leftPlaces)
        : record_(record), saves_(saves), leftPlaces_(leftPlaces) {}

    const Record& All() const { return record_; }
    // Empty where nobody works.
    ResourceId AdvisorAt(const Place& place) const {
        const auto found = record_.find(place);
        return found == record_.end() ? ResourceId() : found->second;
    }
    std::optional<Place> PlaceOf(ResourceId advisor) const {
        for (auto& [place, worker] : record_)
            if (!advisor.Empty() && worker == advisor) return place;
        return {};
    }
    // Somebody works there, or did and is remembered.
    bool Knows(const Place& place) const { return record_.contains(place); }

    // Takes the advisor from wherever he works now, and whoever worked here from this place. An empty id leaves the
    // place free.
    void Appoint(const Place& place, ResourceId advisor);

    Event<Place, ResourceId> Appointed;  // the id is empty where a remembered place was left free

private:
    Record& record_;
    SaveService& saves_;
    const LeftPlaces leftPlaces_;
};

}  // namespace mapwright
