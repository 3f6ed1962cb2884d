#include "app/LevelWithoutWindow.h"

#include <cmath>

#include "app/Places.h"
#include "engine/flow/Commands.h"
#include "engine/flow/Loop.h"
#include "features/capture/advisors/InstallCaptureAdvisors.h"
#include "features/capture/bots/CtBotService.h"
#include "features/capture/event/CtDataLayer.h"
#include "features/enemies/InstallEnemies.h"
#include "features/goals/InstallGoals.h"
#include "features/level_features/InstallLevelFeatures.h"
#include "features/rewards/InstallRewards.h"
#include "features/transport/InstallTransport.h"
#include "services/core/lifecycle/Features.h"
#include "services/core/session/IntervalTickService.h"
#include "services/core/session/RuntimeVariables.h"
#include "services/core/session/TimeService.h"
#include "services/persistence/AlarmOfflineClockManager.h"
#include "services/persistence/OfflineInfoService.h"
#include "services/wrapper/IAdsManager.h"
#include "services/wrapper/KwoWrapperGameConfig.h"
#include "world/economy/AdsService.h"
#include "world/economy/SkipTicketFeature.h"
#include "world/levels/FinishLevelCommand.h"
#include "world/levels/InstallMap.h"
#include "world/levels/MainLevelRepository.h"

namespace mapwright {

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

KwoWrapperGameConfig Tuned(const Files& files, const std::function<void(KwoWrapperGameConfig&)>& tune) {
    auto config = KwoWrapperGameConfig::Load(files);
    if (tune) tune(config);
    return config;
}

// Those of whom the bots of a new level have their names.
void InviteContestants(CtDataLayer& event) {
    auto& members = event->leaderBoardMemberData.members;
    if (!members.empty()) return;
    for (auto* difficulty : {"easy", "medium", "hard"})
        members.push_back({.id = difficulty, .name = difficulty, .difficultyType = difficulty});
}

// Some goals of the event count days and finished levels.
void InstallClocks(Container& scene) {
    scene.Bind<TimeService>(std::function([] { return 0.0; }));
    scene.Bind<OfflineInfoService>();
    scene.Bind<AlarmOfflineClockManager>();
    scene.Bind<IFinishLevelNotificator>();
}

}  // namespace

void InstallLoopAndTickets(Container& scene) {
    scene.Bind<Loop>();
    AddStep(scene, Phase::Initialize, "GameStateDataLayer", Make<Loop>);
    AddStep(scene, Phase::Tick, "GoalService", &Loop::Step);
    scene.Bind<IntervalTickService>();
    scene.Bind<NoAds>().As<IAdsManager>();
    scene.Bind<SkipTicketFeature>();
    scene.Bind<AdsService>();
}

CaptureWithoutWindow::CaptureWithoutWindow(std::string_view levelName, const Files& files, std::int64_t secondsAway,
                                           const std::function<void(KwoWrapperGameConfig&)>& tune)
    : LevelWithoutWindow(files, GameSettings::Load(files), Tuned(files, tune)) {
    auto begin = [level = std::string(levelName)](CtDataLayer& event) {
        event->levelData.currentLevelName = level;
        InviteContestants(event);
    };
    Start({{InstallFeatures, FEATURE(InstallCaptureConfig), FEATURE(InstallCaptureRules), InstallClocks,
            InstallLoopAndTickets, InstallRewardRules, FEATURE(InstallCaptureEconomyRules), InstallCaptureAdvisorRules,
            FEATURE(InstallCaptureGoalRules), FEATURE(InstallRoyalMachineRules), FEATURE(InstallHubRules),
            FEATURE(InstallAdvisorRules),
            [&](Container& scene) { AddStep(scene, Phase::Initialize, "CtDataLayer", begin); }},
           CtPlaces()});
    Get<CtBotService>().ReturnAfter(secondsAway, secondsAway);
}

}  // namespace mapwright
