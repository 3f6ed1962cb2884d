#pragma once
#include <cstdint>
#include <string>

#include "engine/base/EnumNames.h"
#include "engine/data/Limits.h"
#include "services/core/ids/HexData.h"
#include "services/core/ids/ResourceId.h"
#include "services/core/resources/Amount.h"
#include "services/core/resources/ResourceWithSource.h"
#include "services/query/ThreadSafeList.h"

namespace mapwright {

// An open hex. On the map of the territory event it has an owner.
struct CtHexData : HexData {
    std::string owner;

    friend bool operator==(const CtHexData&, const CtHexData&) = default;
    void Fields(auto& field) {
        HexData::Fields(field);
        field("owner", owner);
    }
};

// The hexes of two connected buildings.
struct ConnectionData {
    HexData from;
    HexData to;

    friend bool operator==(const ConnectionData&, const ConnectionData&) = default;
    void Fields(auto& field) {
        field("from", from);
        field("to", to);
    }
};

struct StorageData {
    ResourceId resourceType;
    ThreadSafeList<ResourceWithSource> sourceResource;

    friend bool operator==(const StorageData&, const StorageData&) = default;
    void Fields(auto& field) {
        field("resourceType", resourceType);
        field("sourceResource", sourceResource);
    }
};

struct BuildingData {
    HexData position;
    ThreadSafeList<StorageData> storages;
    std::int32_t level = 0;

    friend bool operator==(const BuildingData&, const BuildingData&) = default;
    void Fields(auto& field) {
        field("position", position);
        field("storages", storages);
        field("level", level, countable);
    }
};

struct QuestData {
    HexData hex;  // of the quest building
    std::int32_t questIndex = 0;
    float capturedGpm = 0;  // income per minute when the quest started
    std::int32_t repeatOpenHexesCounter = 0;
    float repeatCompletedTime = 0;
    bool isActive = false;
    bool activatedOnce = false;

    friend bool operator==(const QuestData&, const QuestData&) = default;
    void Fields(auto& field) {
        field("hex", hex);
        field("questIndex", questIndex);
        field("capturedGpm", capturedGpm, notNegative);
        field("repeatOpenHexesCounter", repeatOpenHexesCounter, countable);
        field("repeatCompletedTime", repeatCompletedTime);
        field("isActive", isActive);
        field("activatedOnce", activatedOnce);
    }
};

enum class MapChestType { Free = 0, Reward = 1, Offer = 2 };
constexpr auto NamesOf(MapChestType) {
    return EnumNames<MapChestType>(
        {{MapChestType::Free, "free"}, {MapChestType::Reward, "reward"}, {MapChestType::Offer, "offer"}});
}

struct MapChestData {
    HexData hex;
    MapChestType chestType = MapChestType::Free;
    Amount countCoins = 0;
    std::int32_t countCrystals = 0;

    friend bool operator==(const MapChestData&, const MapChestData&) = default;
    void Fields(auto& field) {
        field("hex", hex);
        field("chestType", chestType);
        field("countCoins", countCoins, notNegative);
        field("countCrystals", countCrystals, notNegative);
    }
};

// The progress on the current level, as the main map stores it.
struct PlayStateData {
    std::string currentLevelName;   // the level that this record belongs to
    std::string finishedLevelName;  // set instead once the level is over
    ThreadSafeList<CtHexData> openTiles;
    ThreadSafeList<ConnectionData> connections;  // in the order they were made
    ThreadSafeList<BuildingData> buildings;
    std::int32_t lastUnlockedSector = 0;  // 0 if not saved: it then follows from the open hexes
    std::int32_t rocketCurrentTask = 0;
    ThreadSafeList<QuestData> quests;
    std::int32_t completedQuestsAmount = 0;
    ThreadSafeList<MapChestData> mapChestPlayData;

    void Fields(auto& field) {
        field("currentLevelName", currentLevelName);
        field("finishedLevelName", finishedLevelName);
        field("openTiles", openTiles);
        field("connections", connections);
        field("buildings", buildings);
        field("lastUnlockedSector", lastUnlockedSector);
        field("rocketCurrentTask", rocketCurrentTask, countable);
        field("quests", quests);
        field("completedQuestsAmount", completedQuestsAmount, countable);
        field("mapChestPlayData", mapChestPlayData);
    }
};

// The same progress as the territory event stores it. The event's map has no sectors, rocket, quests or chests.
struct CtPlayStateData : PlayStateData {
    void Fields(auto& field) {
        field("fileName", currentLevelName);
        field("finishedLevelName", finishedLevelName);
        field("openTiles", openTiles);
        field("connections", connections);
        field("buildings", buildings);
    }
};

}  // namespace mapwright
