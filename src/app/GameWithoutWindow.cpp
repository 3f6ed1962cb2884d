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
#include "services/core/session/IntervalTickService.h"
#include "services/wrapper/IAdsManager.h"
#include "services/wrapper/KwoWrapperGameConfig.h"
#include "world/economy/AdsService.h"
#include "world/economy/SkipTicketFeature.h"
#include "world/levels/InstallLevels.h"
#include "world/levels/InstallMap.h"

namespace mapwright {

namespace {

constexpr double firstDay = 20'000 * secondsPerDay;

class NoAds : public IAdsManager {
public:
    bool IsInterstitialAvailable(std::string_view) override { return false; }
    bool ShowInterstitial(std::string_view) override { return false; }
    bool IsRewardedAvailable(std::string_view) override { return false; }
    void ShowRewardedVideo(std::string_view) override { OnRewardedStateClose.Raise(false); }
    void ShowBanner() override {}
    void HideBanner() override {}
};

void InstallTimeAndTickets(Container& scene) {
    scene.Bind<Loop>();
    scene.Bind<TimeService>(std::function(UptimeSeconds));
    scene.Bind<IntervalTickService>();
    scene.Bind<NoAds>().As<IAdsManager>();
    scene.Bind<SkipTicketFeature>();
    scene.Bind<AdsService>();
    AddStep(scene, Phase::Initialize, "LevelRepository", [](Loop&, LevelProgress& progress) {
        SetClocksByHand(firstDay + progress.totalIndex * static_cast<double>(secondsPerDay));
    });
    AddStep(scene, Phase::Tick, "GoalService", [](Loop& loop) {
        MoveClocks(Loop::stepSeconds);
        loop.Step();
    });
}

}  // namespace

GameWithoutWindow::GameWithoutWindow(const Files& files, GameSettings settings, KwoWrapperGameConfig config)
    : LevelWithoutWindow(files, std::move(settings), std::move(config)) {
    Start({{InstallFeatures, InstallTimeAndTickets, InstallLevelChain, InstallMainMap, InstallRewardRules,
            InstallGoalRules, InstallTransportRules, InstallLevelFeatureRules, InstallEnemiesRules,
            FEATURE(InstallHubRules), FEATURE(InstallAdvisorRules), FEATURE(InstallMapAdvisorRules)},
           GameplayPlaces()});
}

}  // namespace mapwright
