#include "app/LevelWithoutWindow.h"

#include <cmath>

#include "app/Places.h"
#include "engine/flow/Commands.h"
#include "engine/flow/Loop.h"
#include "features/enemies/InstallEnemies.h"
#include "features/goals/InstallGoals.h"
#include "features/level_features/InstallLevelFeatures.h"
#include "features/rewards/InstallRewards.h"
#include "features/transport/InstallTransport.h"
#include "services/core/lifecycle/Features.h"
#include "services/core/session/RuntimeVariables.h"
#include "services/wrapper/KwoWrapperGameConfig.h"
#include "world/levels/InstallMap.h"
#include "world/levels/MainLevelRepository.h"

namespace mapwright {

LevelWithoutWindow::LevelWithoutWindow(std::string_view levelName, const Files& files, GameSettings settings,
                                       KwoWrapperGameConfig config, std::optional<int> place) {
    if (!place) place = PlaceInChain(levelName, settings.levels, config);
    application_.Keep(files);
    application_.Keep(std::move(settings));
    application_.Keep(std::move(config));
    application_.Bind<Signals>();
    application_.Bind<Commands>();
    application_.Bind<DatabaseService>(files.DataFolder());
    application_.Bind<SaveService>();
    application_.Bind<GameStateDataLayer>();
    application_.Bind<WalletService>();
    application_.Bind<RuntimeVariables>();

    auto* level = LevelsSettings::Find(application_.Get<GameSettings>().levels.mainLevels, levelName);
    scene_.Keep(level ? *level : LevelData{.name = std::string(levelName)});
    scene_.Keep(LevelProgress{*place, *place});
    scene_.Keep(MainMapRules());
    scene_.Give(scope_);
    lifecycle_ = &Lifecycle::Start(scene_, {{InstallFeatures, InstallMap, InstallRewardRules, InstallGoalRules,
                                             InstallTransportRules, InstallLevelFeatureRules, InstallEnemiesRules},
                                            GameplayPlaces()});
}

LevelWithoutWindow::LevelWithoutWindow(std::string_view levelName, const Files& files, std::optional<int> place)
    : LevelWithoutWindow(levelName, files, GameSettings::Load(files), KwoWrapperGameConfig::Load(files), place) {}

void LevelWithoutWindow::Play(double seconds) {
    for (auto steps = std::lround(seconds * Loop::stepsPerSecond); steps > 0; --steps) Step();
}

}  // namespace mapwright
