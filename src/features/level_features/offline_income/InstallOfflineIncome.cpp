#include "engine/device/DeviceEvents.h"
#include "engine/flow/Commands.h"
#include "features/level_features/LevelFeaturesAnalyticsNames.h"
#include "features/level_features/offline_income/OfflineIncomeInfoProvider.h"
#include "features/level_features/offline_income/ui/OfflineEarningWindow.h"
#include "features/rewards/inventory/InventoryRepository.h"
#include "features/rewards/ui/PopupItemSections.h"
#include "services/core/ids/SaveIds.h"
#include "services/core/lifecycle/Lifecycle.h"
#include "services/core/session/IntervalTickService.h"
#include "services/persistence/GameStateDataLayer.h"
#include "services/persistence/OfflineInfoService.h"
#include "shell/overlays/PopupsController.h"
#include "shell/ui/FlyResourceController.h"
#include "shell/ui/FreeScreen.h"
#include "shell/ui/RewardedAds.h"
#include "shell/ui/WindowKit.h"
#include "world/economy/GpmService.h"
#include "world/economy/WalletService.h"
#include "world/levels/FinishLevelCommand.h"

namespace mapwright {
namespace {

struct OfflineData {
    std::int64_t bonusTime = 0;
    void Fields(RecordFields& field) { field("bonusTime", bonusTime, countable); }
};

struct OfflineIncomeDataLayer {
    explicit OfflineIncomeDataLayer(SaveService& saves)
        : data(saves, Constants::Database::OFFLINE_DATA), balance(saves, "offlineBalance") {}
    SaveSlot<OfflineData> data;
    SaveSlot<OfflineBalance> balance;
};

OfflineIncomeRules MainMapRulesOfAbsence(Container& scene) {
    auto& saved = scene.Get<OfflineIncomeDataLayer>();
    return {.config = scene.Get<OfflineIncomeInfoProvider>().config,
            .source = Constants::Analytics::Income::OFFLINE,
            .bonusTime = saved.data->bonusTime,
            .balance = *saved.balance};
}

// Offers unclaimed earnings as soon as no guide runs and no window is open.
Flow<> OfferEarnings(OfflineIncomeService& income, Navigator& navigator, PopupsController& popups, FreeScreen& screen) {
    while (true) {
        const auto isDue = [&] { return income.Unclaimed().has_value(); };
        co_await Until(isDue);
        const auto earned = *income.Unclaimed();
        if (income.PaysTrifles() && !BaseOfflineEarningWindow::IsWorthShowing(earned)) {
            income.Collect(earned, earned.coins, earned.stars);
            continue;
        }
        if (!co_await screen.AwaitTurn(Interruption::Payment, isDue)) continue;
        popups.CloseAll();
        const auto earnings = *income.Unclaimed();
        co_await navigator.ShowWindow<BaseOfflineEarningWindow>(earnings);
        income.OnOfflineIncomeAvailable.Raise(earnings);
    }
}

void StartOfflineIncome(OfflineIncomeService& income, DeviceEvents& device, Navigator& navigator,
                        PopupsController& popups, FreeScreen& screen, Scope& scope) {
    income.StartLogic(device);
    if (navigator.HasWindow<BaseOfflineEarningWindow>()) scope.Start(OfferEarnings(income, navigator, popups, screen));
}

// Unclaimed coins aren't carried over to the next level.
void LeaveCoinsBehind(FinishLevelCommand& finish, OfflineIncomeDataLayer& saved, Scope& scope) {
    scope.Add(finish.LevelFinishing.Connect([&] { saved.balance->coins = 0; }));
}

void AddOfflineCommands(OfflineIncomeService& income, IOfflineTimeDataProvider& stamp, OfflineIncomeRules& rules,
                        Commands& commands, Scope& scope) {
    scope.Add(commands.Add("away", "SECONDS", [&](int seconds) {
        stamp.OfflineStartTime() -= seconds;
        income.CountAbsence();
    }));
    scope.Add(commands.AddState("offline", [&] { return rules.balance; }));
}

}  // namespace

// Installs the earnings for absences on either map. Bind that map's OfflineIncomeService first. The window that is
// bound as BaseOfflineEarningWindow offers the earnings.
void InstallOfflineIncomeFeature(Container& scene) {
    scene.Bind<OfflineEarningServices>();
    AddStep(scene, Phase::StartLogic, "OfflineIncomeService", StartOfflineIncome);
    AddStep(scene, Phase::StartLogic, anywhere, AddOfflineCommands);
}

void InstallOfflineIncome(Container& scene) {
    scene.Bind<OfflineIncomeDataLayer>();
    scene.Bind<OfflineIncomeInfoProvider>();
    scene.BindResultOf(MainMapRulesOfAbsence);
    scene.Bind<OfflineIncomeService>();
    InstallOfflineIncomeFeature(scene);
    BindWindow<OfflineEarningWindow, BaseOfflineEarningWindow>(
        scene, "OfflineEarningWindow", {.locksCurrencyBars = true, .catalogueName = "OfflineEarningsPopup"});
    AddStep(scene, Phase::StartLogic, anywhere, LeaveCoinsBehind);
}

// Install this in the scene of the event's map: each second there counts as bonus time for the main map.
void InstallMainBonusTime(Container& scene) {
    scene.Bind<OfflineIncomeDataLayer>();
    AddStep(scene, Phase::Initialize, "OfflineIncomeDataLayer",
            [](OfflineIncomeDataLayer& saved, IntervalTickService& ticks, Scope& scope) {
                scope.Add(ticks.SecondTicks([&saved] { ++saved.data->bonusTime; }));
            });
}

}  // namespace mapwright
