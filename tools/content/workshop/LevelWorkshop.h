#pragma once
#include <string>
#include <vector>

#include "content/workshop/Coast.h"
#include "content/workshop/Crossing.h"
#include "services/core/catalogues/GameSettings.h"
#include "world/levels/GoalInfo.h"
#include "world/map/MapData.h"

namespace mapwright {

// A short plan of a level, from which the workshop makes everything else.
struct LevelPlan {
    struct Sector {
        std::string palette;                  // of its hexes
        int hexes = 20;                       // about
        std::vector<std::string> production;  // chains such as "Wheat", or single workshops by their building
        Reach reach = Reach::Land;
        int length = 6, trains = 1;      // of its railroad: steps from station to station, 5 or more
        int villages = 0;                // of nomads; only those beyond the first sector send raids
        Outline shape = Outline::Round;  // of the land that begins here, beyond rails or the sea

        void Fields(auto& field) {
            field("palette", palette);
            field("hexes", hexes);
            field("production", production);
            field("reach", reach);
            field("length", length);
            field("trains", trains);
            field("villages", villages);
            field("shape", shape);
        }
    };
    std::string name;
    std::string nameKey;  // on the level map
    unsigned seed = 1;    // the same plan with another seed gives another island
    int minutes = 30;     // that a player should need
    Outline shape = Outline::Round;
    std::vector<Sector> sectors;

    void Fields(auto& field) {
        field("name", name);
        field("nameKey", nameKey);
        field("seed", seed);
        field("minutes", minutes);
        field("shape", shape);
        field("sectors", sectors);
    }
};

// All files of a level.
struct LevelDraft {
    MapData map;
    LevelGoalInfo goals;
    LevelData settings;
};

// Lays out a level: its land, sectors that each border on an earlier one, buildings in sight of those that they work
// with, and mountains where they block nothing. A sector that is reached by rail or by sea begins a region on land of
// its own. Its buildings, and those of the sectors that follow it, trade with the others through its station or port.
// Where no city is in sight, another one is founded, and a workshop far from the makers of its goods gets makers of its
// own. If the plan can't be laid out, throws an error that names the sector and the building without a place.
LevelDraft LayOutLevel(const LevelPlan& plan, const GameSettings& settings);

}  // namespace mapwright
