#include "app/CaptureWithoutWindow.h"

#include "app/Places.h"
#include "engine/data/AuthoredFile.h"
#include "features/capture/advisors/InstallCaptureAdvisors.h"
#include "features/capture/bots/CtBotService.h"
#include "features/capture/map/LatecomerCoins.h"
#include "features/capture/record/CtDataLayer.h"
#include "features/capture/record/CtRuntimeVariables.h"
#include "features/events/leaderboard/LeaderboardSettings.h"
#include "features/events/leaderboard/UserProfileService.h"
#include "features/rewards/InstallRewards.h"
#include "services/core/lifecycle/Features.h"
#include "services/core/session/TimeService.h"
#include "services/persistence/AlarmOfflineClockManager.h"
#include "services/persistence/OfflineInfoService.h"
#include "services/wrapper/KwoWrapperGameConfig.h"
#include "world/levels/FinishLevelCommand.h"
#include "world/levels/MapComposer.h"

namespace mapwright {
namespace {

KwoWrapperGameConfig Tuned(const Files& files, const std::function<void(KwoWrapperGameConfig&)>& tune) {
    auto config = KwoWrapperGameConfig::Load(files);
    if (tune) tune(config);
    return config;
}

// Adds the contestants from whom the bots of a new level take their names and difficulties.
void InviteContestants(CtDataLayer& event) {
    auto& members = event->run.leaderBoardMemberData.members;
    if (!members.empty()) return;
    for (auto* difficulty : {"easy", "medium", "hard"})
        members.push_back({.id = difficulty, .name = difficulty, .difficultyType = difficulty});
}

void InstallPlayer(Container& scene) {
    scene.Bind<Preferences>();
    scene.Keep(ReadAuthoredFile<LeaderboardSettings>(scene.Get<Files>(), "Assets/Settings/Leaderboard.json",
                                                     "CaptureWithoutWindow"));
    scene.Bind<UserProfileService>();
}

// Binds services that the event's rules need. Some of its goals, for example, count days or finished levels.
void InstallClocks(Container& scene) {
    scene.Bind<TimeService>(std::function([] { return 0.0; }));
    scene.Bind<OfflineInfoService>();
    scene.Bind<CtRuntimeVariables>();
    scene.Bind<AlarmOfflineClockManager>();
    scene.Bind<IFinishLevelNotificator>();
}

}  // namespace

CaptureWithoutWindow::CaptureWithoutWindow(std::string_view levelName, const Files& files, std::int64_t secondsAway,
                                           const std::function<void(KwoWrapperGameConfig&)>& tune)
    : LevelWithoutWindow(files, GameSettings::Load(files), Tuned(files, tune)) {
    auto begin = [level = std::string(levelName)](CtDataLayer& event) {
        event->levelData.currentLevelName = level;
        InviteContestants(event);
    };
    auto endowLatecomer = [secondsAway](const MapComposer& map, const LatecomerCoins& coins) {
        if (map.HasStartedAfresh()) coins.Give(secondsAway);
    };
    Start({{InstallFeatures, FEATURE(InstallCaptureConfig), FEATURE(InstallCaptureRules), InstallClocks, InstallPlayer,
            InstallLoopAndTickets, InstallRewardRules, FEATURE(InstallCaptureEconomyRules), InstallCaptureAdvisorRules,
            FEATURE(InstallCaptureGoalRules), FEATURE(InstallRoyalMachineRules), FEATURE(InstallHubRules),
            FEATURE(InstallAdvisorRules),
            [&](Container& scene) {
                AddStep(scene, Phase::Initialize, "CtDataLayer", begin);
                AddStep(scene, Phase::Initialize, "MapComposer", endowLatecomer);
            }},
           CtPlaces()});
    Get<CtBotService>().ReturnAfter(secondsAway, secondsAway);
}

}  // namespace mapwright
