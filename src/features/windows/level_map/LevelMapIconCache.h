#pragma once
#include <map>
#include <memory>
#include <string>

#include "engine/flow/Flow.h"
#include "features/windows/level_map/IslandPicture.h"

namespace mapwright {

class BuildingSettingProvider;
class Files;
class LevelMapInfoProvider;
struct Hex;
struct LevelData;
struct MapColorSettings;
struct MapData;

// Makes the pictures of levels from their own files, each once per scene.
class LevelMapIconCache {
public:
    LevelMapIconCache(const LevelMapInfoProvider& levels, const Files& files, Pictures& pictures,
                      const MapColorSettings& colors, const BuildingSettingProvider& buildings)
        : levels_(levels), files_(files), pictures_(pictures), colors_(colors), buildings_(buildings) {}

    // Loads everything that the level map can show, one level per frame. A missing file is only reported when it is
    // needed.
    Flow<> LoadIcons();
    // Returns nullptr for a level that can't be read.
    std::shared_ptr<const Island> GetOrLoadIcon(const std::string& levelName);

private:
    Island Load(const LevelData& level) const;
    std::vector<Island::Thing> Grove(Hex hex, const std::vector<std::string>& trees, const MapData& data) const;

    const LevelMapInfoProvider& levels_;
    const Files& files_;
    Pictures& pictures_;
    const MapColorSettings& colors_;
    const BuildingSettingProvider& buildings_;
    std::map<std::string, std::shared_ptr<const Island>> islands_;
};

}  // namespace mapwright
