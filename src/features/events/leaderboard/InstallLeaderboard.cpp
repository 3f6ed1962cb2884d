#include "engine/data/AuthoredFile.h"
#include "engine/flow/Commands.h"
#include "features/events/leaderboard/LeaderboardSettings.h"
#include "features/events/leaderboard/UserProfileService.h"
#include "features/events/leaderboard/ui/ActiveLeaderboardWindow.h"
#include "features/events/leaderboard/ui/LeaderboardContestantItem.h"
#include "features/events/leaderboard/ui/LeaderboardUiInvoker.h"
#include "features/events/leaderboard/ui/LeaderboardWindows.h"
#include "features/events/leaderboard/ui/UserProfileWindow.h"
#include "features/events/ui/RewardItems.h"
#include "features/rewards/names/RewardsAnalyticsNames.h"
#include "services/core/ids/ResourceIds.h"
#include "services/core/ids/SaveIds.h"
#include "services/persistence/OfflineInfoService.h"
#include "services/persistence/SaveSlot.h"
#include "services/wrapper/ReadTunedOrShipped.h"
#include "shell/ui/HudNames.h"
#include "shell/ui/WindowKit.h"
#include "world/economy/GpmService.h"
#include "world/levels/FinishLevelCommand.h"

namespace mapwright {
namespace {

struct MainLeaderboardDataLayer {
    explicit MainLeaderboardDataLayer(SaveService& saves)
        : data(saves, Constants::Database::LEADERBOARD_DATA),
          memberData(saves, Constants::Database::LEADERBOARD_MEMBERS_DATA) {}
    SaveSlot<LeaderboardData> data;
    SaveSlot<LeaderBoardMemberData> memberData;
};

LeaderboardRules MainLeaderboard(Container& scene) {
    auto readSettings = [&config = scene.Get<const KwoWrapperGameConfig>(), &files = scene.Get<Files>()] {
        return ReadTunedOrShipped<LeaderboardConfigSettings>(config, files, "leaderboardJson",
                                                             &LeaderboardConfigSettings::IsUsable);
    };
    auto& records = scene.Get<MainLeaderboardDataLayer>();
    return {.coin = Constants::UserResource::COIN,
            .settings = readSettings,
            .data = *records.data,
            .memberData = *records.memberData,
            .income = scene.Get<IGpmService>(),
            .absence = scene.Get<OfflineInfoService>(),
            .LevelFinished = scene.Get<FinishLevelCommand>().LevelFinished,
            .rewardPlacement = std::string(Constants::Analytics::Events::LEADERBOARD),
            .analytics = &scene.Get<LeaderboardAnalytics>()};
}

void AddLeaderboardCommands(LeaderboardEvent& event, Commands& commands, Scope& scope) {
    scope.Add(commands.AddState("leaderboard", [&] {
        auto& board = event.Board();
        auto& data = event.Data();
        auto state = Json::Object({{"number", data.leaderBoardId},
                                   {"setting", data.settingId},
                                   {"members", board.Count()},
                                   {"rank", board.GetMyRank()},
                                   {"day", data.currentDay},
                                   {"joined", data.hasClickedGoButton},
                                   {"reward", data.IsRewardAvailable() ? data.rewardData->rank : 0}});
        if (board.HasMembers()) state.Set("points", board.GetMyMember().Points());
        return state;
    }));
}

}  // namespace

// Installs what every leaderboard needs, in any scene.
void InstallContestants(Container& scene) {
    scene.Keep(ReadAuthoredFile<LeaderboardSettings>(scene.Get<Files>(), "Assets/Settings/Leaderboard.json",
                                                     "InstallContestants"));
    scene.Bind<UserProfileService>();
    scene.Bind<RewardItems>();
    scene.Get<Layouts>().Register<LeaderboardContestantItem>();
    BindWindow<UserProfileWindow>(scene, "UserProfileWindow", {.lazy = true, .bars = {}});
}

void InstallLeaderboard(Container& scene) {
    InstallContestants(scene);
    scene.Bind<LeaderboardAnalytics>();
    scene.Bind<MainLeaderboardDataLayer>();
    scene.BindResultOf(MainLeaderboard);
    scene.Bind<LeaderboardEvent>().As<IRuntimeEvent>();
    AddStep(scene, Phase::StartLogic, anywhere, AddLeaderboardCommands);

    BindWindow<IdleLeaderboardWindow>(scene, "IdleLeaderboardWindow", {.lazy = true});
    BindWindow<ActiveLeaderboardWindow>(scene, "ActiveLeaderboardWindow", {.lazy = true, .hidesHud = true});
    BindWindow<LeaderboardRewardWindow>(scene, "LeaderboardRewardWindow", {.lazy = true});
    BindWindow<LeaderboardInfoWindow>(scene, "LeaderboardInfoWindow", {.lazy = true, .bars = {}});
    AddEventUi<LeaderboardUiInvoker>(scene, HudRows::LEADERBOARD, 30);
}

}  // namespace mapwright
