#pragma once
#include "world/levels/LevelRepository.h"

namespace mapwright {

class Files;
struct KwoWrapperGameConfig;

// How many levels a player has finished when they first reach this one; 0 if it isn't in the chain.
int PlaceInChain(std::string_view levelName, const LevelsSettings& settings, const KwoWrapperGameConfig& config);

struct MainLevelRecord {
    SaveSlot<MainLevelData> data;
};

// The levels of the main map. If the record is lost, the player's other records show how far they had come.
class MainLevelRepository : MainLevelRecord, public LevelRepository {
public:
    MainLevelRepository(SaveService& saves, const Files& files, const LevelsSettings& settings,
                        const KwoWrapperGameConfig& config);

private:
    void FindPlaceInChain(const SaveService& saves, const std::vector<LevelData>& levels);
};

}  // namespace mapwright
