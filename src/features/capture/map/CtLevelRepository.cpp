#include "features/capture/map/CtLevelRepository.h"

#include "features/capture/record/CtConfigProvider.h"
#include "features/capture/record/CtDataLayer.h"

namespace mapwright {

CtLevelRepository::CtLevelRepository(CtDataLayer& event, const CtConfigProvider& config, const LevelsSettings& settings)
    : LevelRepository(event->levelData, settings.ctLevels, config.Config().levelChain.NamesAmong(settings.ctLevels),
                      LevelOrder::AnyNotCompleted) {
    Initialize();
}

void CtLevelRepository::Initialize() {
    auto& completed = Data().completeLevels;
    if (GetCurrentLoadLevelData() && !completed.Contains(CurrentLevelName())) return;
    if (NotCompletedLevels().empty()) completed.clear();
    SetCurrentLevel(NotCompletedLevels()[0]);
}

}  // namespace mapwright
