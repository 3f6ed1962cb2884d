#pragma once
#include "world/levels/LevelRepository.h"

namespace mapwright {

class Files;
struct KwoWrapperGameConfig;

// How many levels a player has finished when he first comes to this one; 0 for one that the chain lacks.
int PlaceInChain(std::string_view levelName, const LevelsSettings& settings, const KwoWrapperGameConfig& config);

struct MainLevelRecord {
    SaveSlot<MainLevelData> data;
};

// The levels of the main map. Where their record is lost, the player's other ones tell how far he was.
class MainLevelRepository : MainLevelRecord, public LevelRepository {
public:
    MainLevelRepository(SaveService& saves, const Files& files, const LevelsSettings& settings,
                        const KwoWrapperGameConfig& config);

private:
    void FindPlaceInChain(const SaveService& saves, const std::vector<LevelData>& levels);
};

}  // namespace mapwright
