#include "services/core/catalogues/GameSettings.h"

#include <fmt/ranges.h>

#include <stdexcept>

#include "engine/data/AuthoredFile.h"
#include "services/core/resources/KnownResources.h"

namespace mapwright {
namespace {

enum class Which { All, Unreadable };

void Read(GameSettings& settings, const Files& files, Which which) {
    auto load = [&]<class Record>(const std::string& name, Record& record) {
        if (which == Which::Unreadable && settings.unreadable.erase(name) == 0) return;
        const auto address = fmt::format("Assets/Settings/{}.json", name);
        if (auto read = TryReadAuthoredFile<Record>(files, address, "GameSettings"))
            record = *std::move(read);
        else
            settings.unreadable.insert(name);
        if constexpr (requires { record.All(); })
            for (auto& entry : record.All())
                if (record.Find(entry.guid) != &entry)  // a duplicate, which can't be found
                    Log::Warning("GameSettings", "{}: \"{}\" stands here twice", address,
                                 IdToGuidConverter::GetId(entry.guid.Text()));
    };
    load("GlobalResources", settings.globalResources);
    load("MapResources", settings.mapResources);
    load("CtMapResources", settings.ctMapResources);
    load("Buildings", settings.buildings);
    load("CtBuildings", settings.ctBuildings);
    load("Levels", settings.levels);
    load("Cards", settings.cards);
    load("Chests", settings.chests);
}

}  // namespace

GameSettings GameSettings::Load(const Files& files) {
    GameSettings settings;
    Read(settings, files, Which::All);
    return settings;
}

void GameSettings::RequireAll(const Files& files) {
    Read(*this, files, Which::Unreadable);
    if (!unreadable.empty())
        throw std::runtime_error(fmt::format("These catalogues can't be read: {}", fmt::join(unreadable, ", ")));
}

}  // namespace mapwright
