#include "core/GameSettings.h"

#include "engine/Files.h"
#include "engine/Record.h"

namespace mapwright {

GameSettings GameSettings::Load(const Files& files) {
    GameSettings settings;
    auto load = [&](std::string_view name, auto& record) {
        auto address = fmt::format("Assets/Settings/{}.json", name);
        if (auto text = files.Read(address, "GameSettings"))
            record = ReadJson<std::remove_reference_t<decltype(record)>>(*text);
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
