#include "shell/ui/InstallUi.h"

#include "engine/data/Files.h"
#include "engine/data/Json.h"
#include "engine/flow/Commands.h"
#include "engine/flow/Tween.h"
#include "engine/nodes/Canvas.h"
#include "engine/run/Scenes.h"
#include "engine/widgets/Layouts.h"
#include "engine/widgets/Visuals.h"
#include "services/core/ids/ContentNames.h"
#include "services/core/lifecycle/Lifecycle.h"
#include "services/core/session/RuntimeVariables.h"
#include "services/persistence/DatabaseService.h"
#include "shell/ui/AccidentalPayments.h"
#include "shell/ui/AdsBannerController.h"
#include "shell/ui/Anchors.h"
#include "shell/ui/AnimatedRays.h"
#include "shell/ui/AppearanceSound.h"
#include "shell/ui/Badge.h"
#include "shell/ui/BuyButton.h"
#include "shell/ui/Countdown.h"
#include "shell/ui/FeedbackService.h"
#include "shell/ui/FlyResourceController.h"
#include "shell/ui/ForceUiInvokers.h"
#include "shell/ui/FreeScreen.h"
#include "shell/ui/GenericMessageWindow.h"
#include "shell/ui/GuideCanvas.h"
#include "shell/ui/HandHintService.h"
#include "shell/ui/HintPopupService.h"
#include "shell/ui/Hud.h"
#include "shell/ui/HudController.h"
#include "shell/ui/InactivityInterstitialAdManager.h"
#include "shell/ui/LeftHudController.h"
#include "shell/ui/LoadingSpinnerController.h"
#include "shell/ui/RewardCell.h"
#include "shell/ui/RewardItemIcon.h"
#include "shell/ui/RewardedAds.h"
#include "shell/ui/RoundedProgressBar.h"
#include "shell/ui/SaveWarning.h"
#include "shell/ui/SecondTaps.h"
#include "shell/ui/StateView.h"
#include "shell/ui/TweenBehaviour.h"
#include "shell/ui/UiComposer.h"
#include "world/economy/AdsService.h"
#include "world/economy/EconomyAnalyticsNames.h"

namespace mapwright {

namespace {

void KeepBannerMargin(Hud& hud, const IAdsManager& ads, const KwoWrapperGameConfig& config, IntervalTickService& ticks,
                      Scope& scene) {
    auto check = [&] { hud.SetAdMarginActive(ads.MayShowBanner() && config.isBannerEnabled == 1); };
    check();
    scene.Add(ticks.SecondTicks(check));
}

// Keeps ads from interrupting a busy player, unless the configuration lets interruptions come at any time. A player who
// opens a hex or upgrades a building always counts as busy.
void KeepAdsFromBusyPlayer(AdsService& ads, FreeScreen& screen) {
    ads.awaitQuietMoment = [&screen] { return screen.AwaitQuietMoment(Interruption::Ad); };
    ads.mayInterrupt = [&screen](std::string_view placement) {
        using namespace Constants::AdsPlacements;
        if (!screen.AreInterruptionsSpaced()) return true;
        const bool isHandPlaying = placement == TILE_OPEN_INTERSTITIAL || placement == HOUSE_UPGRADE_INTERSTITIAL;
        return !isHandPlaying && !screen.IsPlayerBusy(Interruption::Ad) &&
               screen.TryTakeTurn(Interruption::Ad, "AdInterstitial");
    };
}

// Returns the latest interruptions since the game was started, with the undisturbed play before each.
Json DescribeInterruptions(const UndisturbedPlay& undisturbed) {
    std::vector<Json> latest;
    for (auto& report : undisturbed.latest)
        latest.push_back(Json::Object({{"what", report.what},
                                       {"asker", NameOf(report.asker)},
                                       {"seconds", report.seconds},
                                       {"touches", report.touches},
                                       {"pays", report.asker == Interruption::Payment}}));
    return Json::Array(std::move(latest));
}

// Fades in a scene that replaces another one, unless a splash covers the change.
void ComeOutOfTheDark(Scene& scene, const Scenes& scenes, const RuntimeVariables& thisRun) {
    const bool isCovered = scenes.Find(Constants::Scene::FIRST_ENTER) || scenes.Find(Constants::Scene::TRANSITION);
    if (thisRun.isFirstEnter || isCovered) return;
    auto& dark = scene.root.AddChild("Dark");
    dark.place = {.anchorMin = {0, 0}, .anchorMax = {1, 1}};
    dark.Add<Canvas>().order = 85;
    dark.Add<Shape>().style.fill = {0, 0, 0, 1};
    Animate(dark, dark.alpha, 0, 0.4f).OnComplete([&dark] { dark.Remove(); });
}

}  // namespace

void InstallUi(Container& scene) {
    auto& layouts = scene.Get<Layouts>();
    layouts.Register<AnimatedRays>();
    layouts.Register<Badge>();
    layouts.Register<HintAnchor>("name");
    layouts.Register<BuyButton>("freeKey");
    layouts.Register<CurrencyBar>("currency");
    layouts.Register<Countdown>("parts");
    layouts.Register<RewardCell>();
    layouts.Register<RewardItemIcon>();
    layouts.Register<FeedbackItem>("audio");
    layouts.Register<AppearanceSound>("sample");
    layouts.Register<RoundedProgressBar>("value");
    layouts.Register<StateView>("states");
    layouts.Register<TweenBehaviour>("tweens");

    scene.BindResultOf([&layouts](Container& services) {
        return UiHierarchyProvider(layouts.Build("Interface", services.Get<Scene>().root));
    });
    auto buildView = [&layouts, interface = Late<UiHierarchyProvider>(scene)](auto& layout, Node* parent) {
        return &layouts.Build(layout, parent ? *parent : interface->windowCanvas, Birth::Inactive);
    };
    scene.Bind<ScreenStack>(ScreenStack::BuildView(buildView));
    scene.Bind<Navigator>();
    scene.Bind<Anchors>();
    scene.Bind<GuideCanvas>();
    scene.Bind<UiComposer>();
    scene.Bind<CurrencyContainerController>().As<ICurrencyContainerController>();
    scene.Bind<CurrencyContainerManager>();
    scene.Bind<Hud>();
    scene.Bind<HudController>();
    scene.Bind<LeftHudController>();
    scene.Bind<AdsBannerController>();
    scene.Bind<FreeScreen>();
    scene.Bind<ForceUiInvokers>();
    scene.BindResultOf([](Container& services) { return FlyResourceSettings::Load(services.Get<Files>()); });
    scene.Bind<FlyResourceController>();
    scene.Bind<HandHintService>();
    scene.Bind<HintPopupService>();
    scene.Bind<RewardedAds>();
    scene.Bind<FeedbackService>();
    scene.Bind<BuildingSoundService>();
    scene.Bind<LoadingSpinnerController>();
    scene.Bind<InactivityInterstitialAdManager>();
    scene.Bind<SecondTaps>();
    scene.Bind<AccidentalPayments>();
    BindWindow<GenericMessageWindow>(scene, "GenericMessageWindow", {.lazy = true});

    AddStep(scene, Phase::Initialize, "FeedbackService", Make<FeedbackService>);
    AddStep(scene, Phase::Initialize, "FeedbackService", KeepAdsFromBusyPlayer);
    AddStep(scene, Phase::Initialize, "InactivityInterstitialAdManager", Make<InactivityInterstitialAdManager>);
    AddStep(scene, Phase::Initialize, "AdsBannerController", Make<AdsBannerController>);
    AddStep(scene, Phase::Initialize, "UiComposer", KeepBannerMargin);
    AddStep(scene, Phase::Initialize, "BuildingSoundService", Make<BuildingSoundService>);
    AddStep(scene, Phase::Initialize, "UiComposer", &UiComposer::Initialize);
    AddStep(scene, Phase::Initialize, "UiComposer", ComeOutOfTheDark);
    AddStep(scene, Phase::Initialize, anywhere, Make<SecondTaps>);
    AddStep(scene, Phase::Initialize, anywhere, Make<AccidentalPayments>);
    AddStep(scene, Phase::StartLogic, "UiComposer", &UiComposer::StartLogic);
    AddStep(scene, Phase::StartLogic, anywhere,
            [](Commands& commands, const UndisturbedPlay& undisturbed, Scope& scope) {
                scope.Add(
                    commands.AddState("interruptions", [&undisturbed] { return DescribeInterruptions(undisturbed); }));
            });
    AddStep(scene, Phase::StartLogic, anywhere,
            [](DatabaseService& database, Navigator& navigator, GuideStatus& guides, UiHierarchyProvider& interface,
               RuntimeVariables& thisRun, Scope& scope) {
                scope.Start(WarnWhenSavesFail(database, navigator, guides, interface, thisRun));
                scope.Start(TellOfOtherSave(database, navigator));
            });
    AddStep(scene, Phase::StartCore, "ForceUiInvokers", Make<ForceUiInvokers>);
    AddStep(scene, Phase::StartCore, "ForceUiInvokers.Show", &ForceUiInvokers::Show);
    AddStep(scene, Phase::LateTick, anywhere, &Hud::Refresh);
    AddStep(scene, Phase::LateTick, anywhere, &CurrencyContainerManager::FadeWhileLocked);
}

}  // namespace mapwright
