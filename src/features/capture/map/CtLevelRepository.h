#pragma once
#include "world/levels/LevelRepository.h"

namespace mapwright {

class CtConfigProvider;
class CtDataLayer;

// The levels of the territory event. Each run of the event plays one of them.
class CtLevelRepository : public LevelRepository {
public:
    CtLevelRepository(CtDataLayer& event, const CtConfigProvider& config, const LevelsSettings& settings);

    // For a run that begins: the level that is still being played, or else the first one that isn't completed.
    void Initialize();
    // For a run that is over: its level isn't played again before all others were.
    void CompleteLevel() { Data().completeLevels.Add(CurrentLevelName()); }
};

}  // namespace mapwright
