#pragma once
#include <deque>
#include <string>
#include <utility>
#include <vector>

#include "services/core/ids/ResourceId.h"
#include "services/core/resources/SourceResourceCollection.h"
#include "services/persistence/LevelSlot.h"
#include "world/map/Hex.h"

namespace mapwright {

struct Building;

// Kinds of goods in the order in which they were added, each with its units by producer.
using GoodsByKind = std::vector<std::pair<ResourceId, SourceResourceCollection>>;

// The saved goods of one station or port.
struct TransportData {
    GoodsByKind toSend;   // a kind is selected for sending while it is listed here, even without units
    GoodsByKind inQueue;  // on their way to this building

    void Fields(auto& field) {
        field("toSend", toSend, MapForm::Object);
        field("inQueue", inQueue, MapForm::Object);
    }
};

// The saved record of the railroads. The ports have one of their own, under another id.
struct TransportUserData {
    std::string currentLevelName;
    std::deque<std::pair<Hex, TransportData>> data;

    void Fields(auto& field) {
        field("currentLevelName", currentLevelName);
        field("data", data);
    }
};

// Owns one of the two records for a scene.
class TransportUserDataProvider {
public:
    TransportUserDataProvider(SaveService& saves, PlayedLevel& level, std::string_view recordId)
        : record_(saves, level, recordId) {}

    // Returns the building's data, which is empty at first, and drops goods that the building can't hold. The reference
    // stays valid for the whole scene.
    TransportData& DataFor(Building& building);

private:
    LevelSlot<TransportUserData> record_;
};

}  // namespace mapwright
