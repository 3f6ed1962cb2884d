#include "engine/run/Scenes.h"
#include "engine/widgets/Layouts.h"
#include "features/rewards/RewardService.h"
#include "features/windows/CustomRateUsWindow.h"
#include "features/windows/LevelMapWindow.h"
#include "features/windows/NoInternetWindowInvoker.h"
#include "features/windows/RocketLaunch.h"
#include "features/windows/RocketLiftOff.h"
#include "features/windows/RocketWindow.h"
#include "features/windows/SettingsWindow.h"
#include "features/windows/level_map/LevelMapIconCache.h"
#include "features/windows/level_map/LevelMapInfoProvider.h"
#include "features/windows/level_map/SeaRoute.h"
#include "services/core/lifecycle/Lifecycle.h"
#include "services/wrapper/NetworkReachabilityService.h"
#include "services/wrapper/PublisherSettings.h"
#include "shell/overlays/PopupsController.h"
#include "shell/ui/FreeScreen.h"
#include "shell/ui/Hud.h"
#include "shell/ui/WindowTable.h"
#include "world/economy/TryUnlockSectorCommand.h"

namespace mapwright {
namespace {

void InstallLevelMap(Container& scene) {
    scene.Get<Layouts>().Register<IslandPicture>();
    scene.Get<Layouts>().Register<SeaRoute>();
    scene.Bind<LevelMapInfoProvider>();
    scene.Bind<LevelMapIconCache>();
    BindWindow<LevelMapWindow, ILevelMapWindow>(scene, "LevelMapWindow", {.lazy = true, .hidesHud = true, .bars = {}});
    AddStep(scene, Phase::Initialize, "LevelMapInfoProvider", Make<LevelMapInfoProvider>);
    AddStep(scene, Phase::Initialize, "LevelMapIconCache",
            [](LevelMapIconCache& icons, Scope& scope) { scope.Start(icons.LoadIcons()); });
}

Flow<> AskForRating(FreeScreen& screen, UndisturbedPlay& undisturbed, Navigator& navigator) {
    if (co_await screen.AwaitTurn(Interruption::Rating, [&] { return std::exchange(undisturbed.isRatingDue, false); }))
        co_await navigator.Show<CustomRateUsWindow>();
}

// Players like the game better when they have just been given something than when they have just paid for a region, so
// this asks after a chest. If the window may not open then, it waits for the next chest.
Flow<> AskAfterChest(FreeScreen& screen, UndisturbedPlay& undisturbed, Navigator& navigator, RewardService& rewards) {
    do {
        co_await rewards.ChestOpened.Next();
        co_await AwaitWhatFollows(navigator);
    } while (!screen.TryTakeTurn(Interruption::Rating));
    undisturbed.isRatingDue = false;
    co_await navigator.Show<CustomRateUsWindow>();
}

void AskForRatings(TryUnlockSectorCommand& sectors, FreeScreen& screen, UndisturbedPlay& undisturbed,
                   Navigator& navigator, RewardService& rewards, const PublisherSettings& publisher, Scope& scope) {
    if (undisturbed.isRatingDue) scope.Start(AskForRating(screen, undisturbed, navigator));
    sectors.showRateUs = [&] {
        if (publisher.storePage.empty()) return false;  // there is nowhere to rate the game
        undisturbed.isRatingDue = true;
        scope.Start(screen.AreInterruptionsSpaced() ? AskAfterChest(screen, undisturbed, navigator, rewards)
                                                    : AskForRating(screen, undisturbed, navigator));
        return true;
    };
}

}  // namespace

// Installed on both maps.
void InstallSettings(Container& scene) {
    BindWindow<SettingsWindow, ISettingsWindow>(scene, "SettingsWindow", {.lazy = true});
    AddHudRow(scene, {.layout = "SettingsButton",
                      .side = HudSide::Top,
                      .order = 100,
                      .click = [](PopupsController& popups, Navigator& navigator) {
                          popups.CloseAll();
                          return navigator.Show<SettingsWindow>();
                      }});
}

// Installs the main map's windows that belong to no other feature.
void InstallWindows(Container& scene) {
    InstallLevelMap(scene);
    BindWindow<RocketWindow>(scene, "RocketWindow", {.lazy = true});
    BindWindow<CustomRateUsWindow>(scene, "CustomRateUsWindow", {.lazy = true});
    scene.Bind<RocketWindowInvoker>();
    scene.Bind<RocketLaunch>().As<ILevelEnding>();
    scene.Bind<RocketLiftOff>().As<IMapLayer>();
    AddStep(scene, Phase::Initialize, anywhere, AskForRatings);
    AddStep(scene, Phase::Initialize, "RocketWindowInvoker", Make<RocketWindowInvoker>);
    AddStep(scene, Phase::Initialize, "NoInternetWindowInvoker", [](NetworkReachabilityService& network, Scene& own) {
        own.GetScope().Start(NoInternetWindowInvoker::Guard(network, own.root));
    });
}

}  // namespace mapwright
