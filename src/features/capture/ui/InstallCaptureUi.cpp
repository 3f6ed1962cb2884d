#include "engine/flow/Commands.h"
#include "features/capture/CaptureAnalyticsNames.h"
#include "features/capture/bots/CtBotService.h"
#include "features/capture/pass/CtBattlePassEvent.h"
#include "features/capture/ui/CtBuildingPointers.h"
#include "features/capture/ui/CtCupLabel.h"
#include "features/capture/ui/CtCurrencyContainerController.h"
#include "features/capture/ui/CtInfoWindow.h"
#include "features/capture/ui/CtIntroductionAnimation.h"
#include "features/capture/ui/CtLands.h"
#include "features/capture/ui/CtPremiumWindow.h"
#include "services/audio/AudioService.h"
#include "services/core/ids/ContentNames.h"
#include "services/core/ids/SoundIds.h"
#include "services/core/lifecycle/Lifecycle.h"
#include "shell/ui/WindowKit.h"
#include "world/economy/OpenHexCommand.h"
#include "world/levels/SceneManagerService.h"

namespace mapwright {
namespace {

// Plays the sounds of captures. They are heard everywhere if the player wins a hex from a rival or loses one, and only
// nearby for other captures by rivals. A lost hex also shows the rival who took it. Captures made during the player's
// absence are ignored.
void ShowCaptures(CtBuildingPointers& pointers, const CtBotService& bots, IAudioService& audio, AudioService& map,
                  Signals& signals, Scope& scope) {
    namespace Sounds = Constants::Sound::Buildings;
    static constexpr auto player = CtConstants::Global::PLAYER_ID;
    scope.Add(signals.Get<CtMapOpenTileSignal>().Connect([&](const CtMapOpenTileSignal& capture) {
        if (bots.AreReturning()) return;
        if (capture.previousOwner == player) {
            pointers.ShowTakeover(capture.hex, capture.owner);
            audio.Play(Sounds::HEX_LOST);
        } else if (capture.owner != player) {
            map.PlayIfNear(Sounds::HEX_TAKEN, hexLayout.HexToPixel3(capture.hex));
        } else if (!capture.previousOwner.empty()) {
            audio.Play(Sounds::HEX_WON);
        }
    }));
}

// Waits until the scene change starts, so that further taps are ignored.
Flow<> Leave(SceneManagerService& scenes) {
    scenes.LoadNextSceneWithTransitionScene(Constants::Scene::GAMEPLAY);
    co_await scenes.SceneChangeStarted.Next();
}

}  // namespace

// Installs the part of the interface that only the event's map has.
void InstallCaptureUi(Container& scene) {
    scene.Bind<CtCurrencyContainerController>().As<ICurrencyContainerController>();
    scene.Bind<CtOwnerFaces>();
    scene.Bind<CtBuildingPointers>().As<ILabelSource>();
    scene.Bind<CtLands>().As<IMapLayer>();
    scene.Bind<CtIntroductionAnimation>().As<ICtIntroductionAnimation>();
    AddStep(scene, Phase::StartCore, "CameraIntro", ShowCaptures);

    AddHudRow(scene, {.layout = "CtExitButton", .side = HudSide::Right, .order = 10, .click = Leave});
    scene.Get<Layouts>().Register<CtCupLabel>();
    AddHudRow(scene, {.layout = "CtCupButton", .side = HudSide::Right, .order = 20, .click = [](Navigator& navigator) {
                          return navigator.Show<CtInsideInfoWindow>(CtInfoPage::Leaderboard);
                      }});
    AddHudRow(scene, {.layout = "CtVipButton",
                      .side = HudSide::Right,
                      .order = 30,
                      .shown = [](CtBattlePassEvent& pass) { return !pass.HasPremium(); },
                      .click =
                          [](Navigator& navigator) {
                              return navigator.Show<CtPremiumWindow>(
                                  CtPremiumWindow::Data{.placement = CtConstants::AnalyticsPlacements::BP_HUD_BUTTON});
                          }});
}

}  // namespace mapwright
