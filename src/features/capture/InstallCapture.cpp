#include "features/capture/InstallCapture.h"

#include "engine/flow/Commands.h"
#include "features/capture/CaptureAnalyticsNames.h"
#include "features/capture/CaptureState.h"
#include "features/capture/advisors/AdvisorsFeature.h"
#include "features/capture/advisors/InstallCaptureAdvisors.h"
#include "features/capture/analytics/CtAnalyticsService.h"
#include "features/capture/analytics/CtMapAnalytics.h"
#include "features/capture/economy/CtPriceIncrementDataLayer.h"
#include "features/capture/economy/CtShopPackManager.h"
#include "features/capture/event/CaptureTerritoriesEvent.h"
#include "features/capture/event/CtInsideEvent.h"
#include "features/capture/event/GlobalEventTimer.h"
#include "features/capture/machine/ui/CtRoyalMachineWindow.h"
#include "features/capture/map/CaptureEntry.h"
#include "features/capture/map/CtLevelRepository.h"
#include "features/capture/pass/CtBattlePassEvent.h"
#include "features/capture/record/CtConfigProvider.h"
#include "features/capture/record/CtDataLayer.h"
#include "features/capture/ui/InstallCaptureWindows.h"
#include "features/events/leaderboard/LeaderboardEvent.h"
#include "features/rewards/inventory/GlobalInventoryStorage.h"
#include "features/rewards/inventory/InventoryItem.h"
#include "features/rewards/names/RewardsAnalyticsNames.h"
#include "services/core/ids/ResourceIds.h"
#include "services/core/lifecycle/Lifecycle.h"
#include "shell/ui/Navigator.h"
#include "shell/ui/WindowTable.h"
#include "world/economy/EconomyAnalyticsNames.h"
#include "world/economy/GpmService.h"
#include "world/economy/WalletService.h"
#include "world/levels/FinishLevelCommand.h"
#include "world/levels/MapComposer.h"
#include "world/levels/analytics/AnalyticsDataAggregator.h"
#include "world/levels/analytics/ResourceAnalyticsService.h"

namespace mapwright {
namespace {

// The income that the event's map had when the player left it.
class CtSavedGpm : public IGpmService {
public:
    explicit CtSavedGpm(const CtDataLayer& event) : event_(event) {}
    std::uint64_t Gpm() const override { return static_cast<std::uint64_t>(event_->run.gpm); }
    std::uint64_t GlobalGpm() const override { return ReadJson<GlobalGpmParams>(event_->globalGpm).globalGpm; }

private:
    const CtDataLayer& event_;
};

// The ranking counts the event's coins, in both scenes. It sends no analytics of its own.
LeaderboardRules EventLeaderboard(Container& event) {
    auto& record = event.Get<CtDataLayer>();
    auto readSettings = [&config = event.Get<CtConfigProvider>(), &record] {
        return config.Config().LeaderboardOf(record->levelData.currentLevelName);
    };
    return {
        .coin = CtConstants::Resource::COIN,
        .settings = readSettings,
        .data = record->run.leaderboardData,
        .memberData = record->run.leaderBoardMemberData,
        .income = event.Get<IGpmService>(),
        .absence = event.Get<OfflineInfoService>(),
        .LevelFinished = event.Get<IFinishLevelNotificator>().LevelFinished,
        .rewardPlacement = CtConstants::AnalyticsPlacements::EventPlacement(Constants::Analytics::Income::LEADERBOARD)};
}

OfflineIncomeRules EventAbsence(Container& event) {
    auto& record = event.Get<CtDataLayer>();
    return {.config = event.Get<CtConfigProvider>().Config().offlineIncomeConfig,
            .source = CtConstants::AnalyticsPlacements::OFFLINE,
            .bonusTime = record->run.offlineBonusTime,
            .balance = record->run.offlineBalance,
            .paysTrifles = true};
}

class RunState : public ICaptureState {
public:
    RunState(const CtDataLayer& event, const CtBattlePassEvent& pass, const LeaderboardEvent& leaderboard)
        : event_(event), pass_(pass), leaderboard_(leaderboard) {}

    void Describe(Json& state) const override {
        auto& ranking = leaderboard_.Data();
        state.Set("number", ranking.leaderBoardId);
        state.Set("level", event_->levelData.currentLevelName);
        state.Set("gpm", event_->run.gpm);
        state.Set("place",
                  leaderboard_.AreFinalStandingsKnown() ? ranking.rewardData->rank : leaderboard_.Board().GetMyRank());
        state.Set("stage", pass_.ReachedStageNumber());
        state.Set("progress", event_->run.battlePassData.progress);
        state.Set("premium", pass_.HasPremium());
        state.Set("claimable", pass_.AvailableRewards().size());
        state.Set("forgotten", event_->run.battlePassData.forgottenRewards.Entries().size());
    }

private:
    const CtDataLayer& event_;
    const CtBattlePassEvent& pass_;
    const LeaderboardEvent& leaderboard_;
};

// Reports only the event's own advisors, which are those in its document.
void ReportAdvisors(CtAnalyticsService& analytics, const CtConfigProvider& config, GlobalInventoryStorage& cards,
                    InventoryRepository& inventory, Navigator& navigator, Scope& scope) {
    auto isAdvisor = [&config](const InventoryItem& item) {
        return std::ranges::count(config.Config().advisorUpgradesInfo.advisors, item.Key(),
                                  &InventoryItemUpgradeInfo::id) > 0;
    };
    auto comesFromMachine = [&navigator] { return navigator.IsControllerActiveInHistory<CtRoyalMachineWindow>(); };
    scope.Add(inventory.OnItemUpgraded.Connect([=, &analytics](const InventoryItem& item) {
        if (isAdvisor(item)) analytics.OnAdvisorUpgraded(item);
    }));
    scope.Add(cards.AddedOrRemoved.Connect([=, &analytics](const InventoryItem& item, Amount change) {
        namespace Names = CtConstants::AnalyticsPlacements;
        if (!isAdvisor(item)) return;
        if (change < 0)
            analytics.TrackCurrencyOutcome(Names::ADVISOR_CARD, -change, item.cards.Count(), Names::ADVISOR_UPGRADE);
        else
            analytics.TrackCurrencyIncome(
                Names::ADVISOR_CARD, change, item.cards.Count(),
                comesFromMachine() ? Names::ROYAL_MACHINE : Constants::Analytics::WindowsName::BUY_RESOURCES_POPUP);
    }));
}

class RunProgress : public IProgressSource {
public:
    RunProgress(const CtDataLayer& event, AdvisorsFeature& advisors) : event_(event), advisors_(advisors) {}

    void Describe(ProgressFigures& figures) const override {
        figures.advisors = static_cast<int>(std::ranges::count_if(advisors_.Items(), &InventoryItem::Exists));
        figures.capturedEnemyHexes = event_->run.ctAnalyticsData.countCapturedEnemyHexes;
        figures.capturedHexes = event_->run.ctAnalyticsData.countCapturedHexes;
    }

private:
    const CtDataLayer& event_;
    AdvisorsFeature& advisors_;
};

void ReportStartCoins(IAnalyticsService& analytics, const MapComposer& map, const WalletService& wallet) {
    const Amount coins = wallet.Coin().Count();
    if (map.HasStartedAfresh()) analytics.TrackSoftIncome(Constants::Analytics::Income::START_LEVEL, coins, coins);
}

// Reports only the windows that belong to the run, and the map itself whenever no window covers it.
void ReportScreens(CtAnalyticsService& analytics, CaptureEntry& entry, Navigator& navigator, Scope& scope) {
    static constexpr std::string_view ctWindows[] = {"CtShopWindow", "AdvisorWindow", "CtRoyalMachineWindow",
                                                     "CtGoalWindow", "CtSoftUpgradeWindow"};
    auto reportMap = [&] {
        if (!navigator.IsAnyWindowOpened()) analytics.TrackScreenOpen(CtConstants::AnalyticsPlacements::MAIN_SCREEN);
    };
    scope.Add(navigator.WindowOpen.Connect([&](const Window& window) {
        if (std::ranges::count(ctWindows, window.Row().id) > 0) analytics.TrackScreenOpen(window.Row().id);
    }));
    scope.Add(navigator.WindowClose.Connect(reportMap));
    scope.Add(entry.EventStarted.Connect([&] { analytics.TrackEventStarted(); }));
    reportMap();
}

struct CaptureState {
    explicit CaptureState(std::vector<ICaptureState*> parts) : parts(std::move(parts)) {}
    std::vector<ICaptureState*> parts;
};

void AddCaptureCommands(const CaptureState& capture, CtBattlePassEvent& pass, Commands& commands, Scope& scope) {
    scope.Add(commands.AddState("capture", [&parts = capture.parts] {
        auto state = Json::Object();
        for (auto* part : parts) part->Describe(state);
        return state;
    }));
    scope.Add(commands.Add("capture_claim", "STAGE COLUMN", [&pass](int stage, int column) {
        if (pass.TryClaimReward({stage, column}, {}).IsRefused()) throw Commands::Error("that reward can't be claimed");
    }));
}

}  // namespace

void InstallCaptureConfig(Container& application) { application.Bind<CtConfigProvider>(); }

void InstallCaptureRun(Container& event) {
    event.BindResultOf(EventAbsence);
    event.Bind<OfflineIncomeService>();
    event.BindResultOf(EventLeaderboard);
    event.Bind<LeaderboardEvent>();
    event.Bind<CtBattlePassEvent>();
    event.Bind<CtAnalyticsService>().As<ICtAnalytics>();
    event.Bind<CtShopPackManager>();
    event.Bind<RunState>().As<ICaptureState>();
}

void InstallCaptureState(Container& scene) {
    scene.Bind<CaptureState>();
    AddStep(scene, Phase::StartLogic, anywhere, AddCaptureCommands);
}

// Installs the event in the scene of the main map. A container of its own keeps its services apart from the main map's.
void InstallCapture(Container& scene) {
    auto& event = scene.AddChild();
    event.Bind<CtDataLayer>().As<IOfflineTimeDataProvider>();
    event.Bind<CtSavedGpm>().As<IGpmService>();
    event.Bind<CtPriceIncrementDataLayer>();
    event.Bind<OfflineInfoService>();
    event.Bind<CtLevelRepository>();
    InstallCaptureRun(event);
    InstallCaptureWindows(event);
    InstallAdvisorCards(event);
    event.Bind<CaptureTerritoriesEvent>().As<IRuntimeEvent>();
    event.Export<CaptureTerritoriesEvent>();
    event.Export<IRuntimeEvent>();
    event.Export<ICtAnalytics>();
    event.Export<ICaptureState>();
    event.Export<CtBattlePassEvent>();
    InstallCaptureState(scene);
    InstallCaptureButton(scene);
}

// Installs the run in the event's own scene.
void InstallCaptureInside(Container& scene) {
    InstallCaptureRun(scene);
    scene.Bind<GlobalEventTimer>();
    scene.Bind<CtInsideEvent>();
    AddStep(scene, Phase::Initialize, "GlobalEventTimer", &GlobalEventTimer::Initialize);
    AddStep(scene, Phase::Initialize, "CtInsideEvent", &CtInsideEvent::Initialize);
    InstallCaptureState(scene);

    scene.Bind<RunProgress>().As<IProgressSource>();
    scene.Bind<AnalyticsDataAggregator>();
    scene.Bind<CtMapAnalytics>().As<IAnalyticsService>();
    scene.Bind<ResourceAnalyticsService>();
    AddStep(scene, Phase::Initialize, "CtInsideEvent",
            [](CtMapAnalytics& analytics, Signals& signals, LeaderboardEvent& leaderboard, CtBattlePassEvent& pass,
               SoftUpgradesService& upgrades) { analytics.Subscribe(signals, leaderboard, pass, upgrades); });
    AddStep(scene, Phase::Initialize, "CtInsideEvent", ReportScreens);
    AddStep(scene, Phase::Initialize, "CtInsideEvent", ReportAdvisors);
    AddStep(scene, Phase::Initialize, "ResourceAnalyticsService", Make<ResourceAnalyticsService>);
    AddStep(scene, Phase::Initialize, "MapComposer.PostInitialize", ReportStartCoins);
    AddStep(scene, Phase::Tick, "AnalyticsService", &CtMapAnalytics::Tick);
}

}  // namespace mapwright
