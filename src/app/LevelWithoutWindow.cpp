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
#include "services/core/session/IntervalTickService.h"
#include "services/core/session/RuntimeVariables.h"
#include "services/persistence/DatabaseService.h"
#include "services/persistence/SaveService.h"
#include "services/wrapper/IAdsManager.h"
#include "services/wrapper/KwoWrapperGameConfig.h"
#include "world/economy/AdsService.h"
#include "world/economy/SkipTicketFeature.h"
#include "world/levels/InstallMap.h"
#include "world/levels/MainLevelRepository.h"

namespace mapwright {
namespace {

class NoAds : public IAdsManager {
public:
    bool IsInterstitialAvailable(std::string_view) override { return false; }
    bool ShowInterstitial(std::string_view) override { return false; }
    bool IsRewardedAvailable(std::string_view) override { return false; }
    void ShowRewardedVideo(std::string_view) override { OnRewardedStateClose.Raise(false); }
    void ShowBanner() override {}
    void HideBanner() override {}
};

}  // namespace

LevelWithoutWindow::LevelWithoutWindow(const Files& files, GameSettings settings, KwoWrapperGameConfig config) {
    application_.Keep(files);
    application_.Keep(std::move(settings));
    application_.Give(application_.Get<GameSettings>().levels);
    application_.Keep(std::move(config));
    application_.Bind<Signals>();
    application_.Bind<Commands>();
    application_.Bind<DatabaseService>(files.DataFolder());
    application_.Bind<SaveService>();
    application_.Bind<GameStateDataLayer>();
    application_.Bind<WalletService>();
    application_.Bind<RuntimeVariables>();
}

void LevelWithoutWindow::Start(const Composer& composer) {
    scene_.Give(scope_);
    lifecycle_ = &Lifecycle::Start(scene_, composer);
}

LevelWithoutWindow::LevelWithoutWindow(std::string_view levelName, const Files& files, GameSettings settings,
                                       KwoWrapperGameConfig config, std::optional<int> place)
    : LevelWithoutWindow(files, std::move(settings), std::move(config)) {
    auto& levels = application_.Get<GameSettings>().levels;
    if (!place) place = PlaceInChain(levelName, levels, application_.Get<KwoWrapperGameConfig>());
    auto* level = LevelsSettings::Find(levels.mainLevels, levelName);
    scene_.Keep(level ? *level : LevelData{.name = std::string(levelName)});
    scene_.Keep(LevelProgress{*place, *place});
    Start({{InstallFeatures, InstallMainMap, InstallRewardRules, InstallGoalRules, InstallTransportRules,
            InstallLevelFeatureRules, InstallEnemiesRules},
           GameplayPlaces()});
}

LevelWithoutWindow::LevelWithoutWindow(std::string_view levelName, const Files& files, std::optional<int> place)
    : LevelWithoutWindow(levelName, files, GameSettings::Load(files), KwoWrapperGameConfig::Load(files), place) {}

void LevelWithoutWindow::Play(double seconds) {
    for (auto steps = std::lround(seconds * Loop::stepsPerSecond); steps > 0; --steps) Step();
}

void InstallLoopAndTickets(Container& scene) {
    scene.Bind<Loop>();
    AddStep(scene, Phase::Initialize, "GameStateDataLayer", Make<Loop>);
    AddStep(scene, Phase::Tick, "GoalService", &Loop::Step);
    scene.Bind<IntervalTickService>();
    scene.Bind<NoAds>().As<IAdsManager>();
    scene.Bind<SkipTicketFeature>();
    scene.Bind<AdsService>();
}

}  // namespace mapwright
