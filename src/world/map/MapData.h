#pragma once
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/math/Geometry.h"
#include "services/core/resources/PriceAward.h"
#include "world/map/Map.h"

namespace mapwright {

// A level's file, for either map: its hexes, its buildings, and extra data for some kinds of building. An extra record
// belongs to the building on the same hex.
struct MapData {
    struct Place {
        int q = 0, r = 0;
        Hex At() const { return {q, r}; }
        void Fields(auto& field) {
            field("q", q, HexData::onAMap);
            field("r", r, HexData::onAMap);
        }
    };

    struct TileData : Place {
        bool open = false;  // at the start of the level
        int sector = 0;
        std::string owner;  // on the event map: who owns the hex at the start; an owned hex is open
        void Fields(auto& field) {
            Place::Fields(field);
            field("open", open);
            field("sector", sector, Limits{0, 1000});
            field("owner", owner);
        }
    };

    struct BuildingData : Place {
        BuildingTypeId resourceType;
        void Fields(auto& field) {
            Place::Fields(field);
            field("resourceType", resourceType);
        }
    };

    struct ResourceItemData : PriceAward {
        void Fields(auto& field) {
            field("resourceType", currency);
            field("amount", amount);
        }
    };

    struct WarehouseData : Place {
        std::vector<ResourceItemData> resourcesOnInit;
        void Fields(auto& field) {
            Place::Fields(field);
            field("resourcesOnInit", resourcesOnInit);
        }
    };

    struct QuestData : Place {
        std::vector<ResourceItemData> tasks;   // what the player delivers
        std::vector<ResourceItemData> awards;  // what the player gets for it
        int lockBySector = 0;                  // 0: offered from the start; otherwise not before this sector
        int openHexesCountAfterUnlockSector = 0;
        int repeatOpenHexesCount = 0;  // above 0: offered again after this many more hexes
        float repeatInterval = 0;      // above 0: offered again after this many seconds
        void Fields(auto& field) {
            Place::Fields(field);
            field("tasks", tasks);
            field("awards", awards);
            field("lockBySector", lockBySector);
            field("openHexesCountAfterUnlockSector", openHexesCountAfterUnlockSector);
            field("repeatOpenHexesCount", repeatOpenHexesCount);
            field("repeatInterval", repeatInterval);
        }
    };

    struct MountainsData : Place {
        int numberMountains = 0;  // which of the mountain drawings
        float size = 0;
        float rotation = 0;  // degrees
        void Fields(auto& field) {
            Place::Fields(field);
            field("numberMountains", numberMountains);
            field("size", size);
            field("rotation", rotation);
        }
    };

    struct PortData : Place {
        int sectorToOpen = 0;  // the sector that activates this port and its partner; below 1: the receiving port
        std::vector<Vec3> boatTrajectoryPoints;
        float yRotation = 0;  // degrees
        void Fields(auto& field) {
            Place::Fields(field);
            field("sectorToOpen", sectorToOpen);
            field("boatTrajectoryPoints", boatTrajectoryPoints);
            field("yRotation", yRotation);
        }
    };

    struct CityData : Place {
        std::optional<std::string> name;  // if absent, "MainCity"
        void Fields(auto& field) {
            field("name", name);
            Place::Fields(field);
        }
    };

    // A track, a station or a tunnel.
    struct RailroadData : Place {
        int railroadIndex = 0;  // the line that it belongs to
        float targetRotation = 0;
        bool isFirstStation = false;
        int maxTrainCount = 0;
        bool isClockwise = false;
        void Fields(auto& field) {
            field("railroadIndex", railroadIndex);
            field("targetRotation", targetRotation);
            field("isFirstStation", isFirstStation);
            field("maxTrainCount", maxTrainCount);
            field("isClockwise", isClockwise);
            Place::Fields(field);
        }
    };

    std::vector<TileData> tiles;
    std::vector<BuildingData> buildings;
    std::vector<WarehouseData> warehousesData;
    std::vector<QuestData> questsData;
    std::vector<MountainsData> mountainsData;
    std::vector<PortData> portData;
    std::vector<CityData> cityData;
    std::vector<RailroadData> railroadData;

    void Fields(auto& field) {
        field("tiles", tiles);
        field("buildings", buildings);
        field("warehousesData", warehousesData);
        field("questsData", questsData);
        field("mountainsData", mountainsData);
        field("portData", portData);
        field("cityData", cityData);
        field("railroadData", railroadData);
    }

    // Throws an error with the level's name and the reason if the text is broken, has no tiles or has a hex twice.
    static MapData Parse(std::string_view text, std::string_view levelName);

    // The hexes as they are when the level begins.
    std::vector<HexTile> Tiles() const;
};

// The first record for a hex, or nullptr.
template <class Record>
const Record* FindAt(const std::vector<Record>& records, Hex hex) {
    for (auto& record : records)
        if (record.At() == hex) return &record;
    return nullptr;
}

}  // namespace mapwright
