#include "debug/InstallDebug.h"

#include "debug/FollowGuide.h"
#include "debug/HexGraphDebug.h"
#include "debug/Ledger.h"
#include "debug/LiveLayouts.h"
#include "debug/MapCheats.h"
#include "debug/PublisherCommands.h"
#include "debug/UiSamples.h"
#include "debug/cheats/CaptureCheats.h"
#include "debug/cheats/MainCheats.h"
#include "debug/console/Authentication.h"
#include "debug/console/DebugConsole.h"
#include "debug/console/DebugConsoleGameObj.h"
#include "debug/console/FpsOverlay.h"
#include "engine/widgets/Layouts.h"
#include "services/core/session/RuntimeVariables.h"
#include "shell/ui/AdsBannerController.h"

namespace mapwright {
namespace {

void InstallDebug(Container& application) {
    application.Bind<LiveLayouts>();
    application.Bind<PublisherCommands>();
    application.Bind<Ledger>();
    application.Bind<Authentication>();
    application.Bind<ShareLogsController>();
    application.Get<Layouts>().Register<FpsOverlay>();
    AddStep(application, Phase::Initialize, anywhere, Make<LiveLayouts>);
    AddStep(application, Phase::Initialize, anywhere, Make<PublisherCommands>);
    AddStep(application, Phase::Initialize, anywhere, Make<Ledger>);
}

void HideBannerUnderConsole(DebugConsole& console, AdsBannerController& banner, Scope& scope) {
    scope.Add(console.Opened.Connect([&] { banner.OnConsoleOpened(); }));
    scope.Add(console.Closed.Connect([&] { banner.OnConsoleClosed(); }));
}

// This has to be the last module: the modules before it fill the console, each group in a step of its own. The console
// shows the groups in the order of those steps.
void InstallConsole(Container& scene) {
    scene.Bind<Cheats>();
    scene.Bind<DebugConsole>();
    scene.Bind<DebugConsoleGameObj>();
    AddStep(scene, Phase::StartLogic, anywhere, Make<DebugConsoleGameObj>);
    AddStep(scene, Phase::StartLogic, anywhere, HideBannerUnderConsole);
    AddStep(scene, Phase::StartCore, anywhere, &DebugConsoleGameObj::TurnOffAds);
}

void InstallMapCheats(Container& scene) {
    scene.Bind<HexGraphDebug>().As<IMapLayer>();
    AddStep(scene, Phase::StartLogic, anywhere, AddMapCheats);
}
void InstallLedger(Container& scene) {
    AddStep(scene, Phase::Initialize, anywhere,
            [](Ledger& ledger, GlobalInventoryStorage& cards, Scope& scope) { ledger.FollowCards(cards, scope); });
}
void InstallWork(Container& scene) { AddStep(scene, Phase::StartLogic, anywhere, AddWork); }
void InstallFollowGuide(Container& scene) { AddStep(scene, Phase::StartLogic, anywhere, AddFollowGuide); }

}  // namespace

ExtraModules DebugModules(DebugBuild build) {
    auto markBuild = [build](RuntimeVariables& thisRun) { thisRun.isDebugBuild = build == DebugBuild::Yes; };
    return {.application = {InstallDebug,
                            [markBuild](Container& application) {
                                AddStep(application, Phase::Initialize, anywhere, markBuild);
                            }},
            .gameplay = {InstallLedger, InstallUiSamples, InstallMapCheats, InstallFollowGuide, InstallMainCheats,
                         InstallConsole},
            .capture = {InstallLedger, InstallWork, InstallFollowGuide, InstallCaptureCheats, InstallConsole}};
}

}  // namespace mapwright
