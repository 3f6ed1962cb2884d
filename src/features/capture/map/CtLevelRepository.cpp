#include "features/capture/map/CtLevelRepository.h"

#include "features/capture/record/CtConfigProvider.h"
#include "features/capture/record/CtDataLayer.h"

namespace mapwright {
namespace {

// Returns all levels if the document names none of them: it may be meant for a later version, which has others.
std::vector<std::string> NamesToPlay(const LevelChain& chain, const std::vector<LevelData>& levels) {
    auto names = chain.NamesAmong(levels);
    if (names.empty())
        for (auto& level : levels) names.push_back(level.name);
    return names;
}

}  // namespace

CtLevelRepository::CtLevelRepository(CtDataLayer& event, const CtConfigProvider& config, const LevelsSettings& settings)
    : LevelRepository(event->levelData, settings.ctLevels, NamesToPlay(config.Config().levelChain, settings.ctLevels),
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
