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

// Kinds of goods in the order in which they were first named, each with its units by producer.
using GoodsByKind = std::vector<std::pair<ResourceId, SourceResourceCollection>>;

// What is saved of one station or port.
struct TransportData {
    GoodsByKind toSend;   // a kind is selected for sending while it stands here, also with no units
    GoodsByKind inQueue;  // on their way to this building

    void Fields(auto& field) {
        field("toSend", toSend, MapForm::Object);
        field("inQueue", inQueue, MapForm::Object);
    }
};

// The record of the railroads, and under another id that of the ports.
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

    // Made empty where there is none, and without goods that the building can't hold. It stays where it is for the
    // whole scene.
    TransportData& DataFor(Building& building);

private:
    LevelSlot<TransportUserData> record_;
};

}  // namespace mapwright
