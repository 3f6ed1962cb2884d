#include "services/core/catalogues/GameSettings.h"

#include "engine/data/AuthoredFile.h"

namespace mapwright {

GameSettings GameSettings::Load(const Files& files) {
    GameSettings settings;
    auto load = [&]<class Record>(std::string_view name, Record& record) {
        record = ReadAuthoredFile<Record>(files, fmt::format("Assets/Settings/{}.json", name), "GameSettings");
    };
    load("GlobalResources", settings.globalResources);
    load("MapResources", settings.mapResources);
    load("CtMapResources", settings.ctMapResources);
    load("Buildings", settings.buildings);
    load("CtBuildings", settings.ctBuildings);
    load("Levels", settings.levels);
    load("Cards", settings.cards);
    load("Chests", settings.chests);
    return settings;
}

}  // namespace mapwright
