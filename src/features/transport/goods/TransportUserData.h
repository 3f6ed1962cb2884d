#pragma once
#include <deque>
#include <string>
#include <utility>
#include <vector>

#include "services/core/ids/ResourceId.h"
#include "services/core/resources/SourceResourceCollection.h"
#include "services/persistence/SaveSlot.h"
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

// The level that the records must belong to.
struct TransportLevel {
    std::string name;
    bool isNew = false;  // it has just begun, though the one before may have had the same name
};

// Owns one of the two records for a scene. What another level left in it is dropped.
class TransportUserDataProvider {
public:
    TransportUserDataProvider(SaveService& saves, std::string_view recordId, const TransportLevel& level);

    // Made empty where there is none, and without goods that the building can't hold. It stays where it is for the
    // whole scene.
    TransportData& DataFor(Building& building);

private:
    SaveSlot<TransportUserData> record_;
};

}  // namespace mapwright
