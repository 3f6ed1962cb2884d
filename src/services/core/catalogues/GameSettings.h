#pragma once
#include <set>
#include <string>

#include "services/core/catalogues/BuildingsSettings.h"
#include "services/core/catalogues/CardSettings.h"
#include "services/core/catalogues/LevelsSettings.h"
#include "services/core/catalogues/ResourceType.h"

namespace mapwright {

class Files;

// The catalogues of the game, each in a file of its own below "Assets/Settings". A broken or missing file is logged and
// leaves its catalogue empty. Then no map starts: it would drop from the save whatever the catalogue lacks.
struct GameSettings {
    ResourcesSettings globalResources;  // what the wallet holds, in every scene
    ResourcesSettings mapResources;     // what the maps produce
    ResourcesSettings ctMapResources;   // what only the event map has
    Catalogue<BuildingsSettings::BuildingData> buildings;
    Catalogue<BuildingsSettings::BuildingData> ctBuildings;  // take precedence on the event map
    LevelsSettings levels;
    std::vector<CardSettings> cards;  // item cards, hub advisors, event advisors
    ChestSettings chests;

    std::set<std::string> unreadable;  // names of the files

    static GameSettings Load(const Files& files);
    // Tries the unreadable files again, and throws if any still can't be read.
    void RequireAll(const Files& files);
};

}  // namespace mapwright
