#pragma once
#include "world/levels/LevelRepository.h"

namespace mapwright {

class CtConfigProvider;
class CtDataLayer;

// The levels of the territory event. Each run of the event plays one of them.
class CtLevelRepository : public LevelRepository {
public:
    CtLevelRepository(CtDataLayer& event, const CtConfigProvider& config, const LevelsSettings& settings);

    // Chooses the level for a new run: the level that is still being played, or otherwise the first that isn't
    // completed.
    void Initialize();
    // Call this when a run is over: its level isn't played again until all the others have been.
    void CompleteLevel() { Data().completeLevels.Add(CurrentLevelName()); }
};

}  // namespace mapwright
