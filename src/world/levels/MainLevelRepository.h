#pragma once
#include "world/levels/LevelRepository.h"

namespace mapwright {

class Files;
struct KwoWrapperGameConfig;

// How many levels a player has finished on first reaching this one; 0 if the chain doesn't have it.
int PlaceInChain(std::string_view levelName, const LevelsSettings& settings, const KwoWrapperGameConfig& config);

struct MainLevelRecord {
    SaveSlot<MainLevelData> data;
};

// The levels of the main map. If their record is lost, the player's other records tell how far they were.
class MainLevelRepository : MainLevelRecord, public LevelRepository {
public:
    MainLevelRepository(SaveService& saves, const Files& files, const LevelsSettings& settings,
                        const KwoWrapperGameConfig& config);

private:
    void FindPlaceInChain(const SaveService& saves, const std::vector<LevelData>& levels);
};

}  // namespace mapwright
