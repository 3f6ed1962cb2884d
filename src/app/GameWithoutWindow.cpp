#include "app/GameWithoutWindow.h"

#include "app/Places.h"
#include "engine/base/Time.h"
#include "engine/flow/Loop.h"
#include "features/enemies/InstallEnemies.h"
#include "features/goals/InstallGoals.h"
#include "features/level_features/InstallLevelFeatures.h"
#include "features/rewards/InstallRewards.h"
#include "features/transport/InstallTransport.h"
#include "services/core/lifecycle/Features.h"
#include "services/core/session/TimeService.h"
#include "services/wrapper/KwoWrapperGameConfig.h"
#include "world/levels/InstallLevels.h"
#include "world/levels/InstallMap.h"

namespace mapwright {

namespace {

constexpr double firstDay = 20'000 * secondsPerDay;

void InstallTime(Container& scene) {
    scene.Bind<TimeService>(std::function(UptimeSeconds));
    AddStep(scene, Phase::Initialize, "LevelRepository", [](LevelProgress& progress) {
        SetClocksByHand(firstDay + progress.finishedLevels * static_cast<double>(secondsPerDay));
    });
    AddStep(scene, Phase::Tick, "GoalService", [](Loop&) { MoveClocks(Loop::stepSeconds); });
    InstallLoopAndTickets(scene);
}

}  // namespace

GameWithoutWindow::GameWithoutWindow(const Files& files, GameSettings settings, KwoWrapperGameConfig config)
    : LevelWithoutWindow(files, std::move(settings), std::move(config)) {
    Start({{InstallFeatures, InstallTime, InstallLevelChain, InstallMainMap, InstallRewardRules, InstallGoalRules,
            InstallTransportRules, InstallLevelFeatureRules, InstallEnemiesRules, FEATURE(InstallHubRules),
            FEATURE(InstallAdvisorRules), FEATURE(InstallMapAdvisorRules)},
           GameplayPlaces()});
}

}  // namespace mapwright
