#include "debug/UiSamples.h"

#include "debug/Monitors.h"
#include "debug/widgets/CustomButton.h"
#include "debug/widgets/SmallWidgets.h"
#include "engine/flow/Commands.h"
#include "features/hub/HubFeature.h"
#include "services/core/lifecycle/Lifecycle.h"
#include "services/core/resources/KnownResources.h"
#include "shell/ui/ConfirmationScreen.h"
#include "shell/ui/FlyResourceController.h"
#include "shell/ui/HandHintService.h"
#include "shell/ui/HudNames.h"
#include "shell/ui/LeftHudController.h"
#include "shell/ui/NavigationContext.h"
#include "shell/ui/TabsScreen.h"
#include "shell/ui/WindowKit.h"

namespace mapwright {
namespace {

struct SampleQuestion : ConfirmationScreen {
    using ConfirmationScreen::ConfirmationScreen;
};

struct SampleWidgetsPage : Window {
    using Window::Window;
    void OnShow() override {
        shown.Add(node.Find<CustomButton>("Earn").Click.Connect([this] {
            taps = taps % 4 + 1;
            node.Find<RoundedProgressBar>("Progress").SetProgress(taps * 12'500, 50'000);
            AnimateTextCounter(node.Find<Text>("Earn/Label"), 0, taps * 12'500, 0.3f, "+");
        }));
    }
    int taps = 0;
};

struct SampleTextPage : Window {
    using Window::Window;
};

struct SampleTabs : TabsScrollScreen {
    SampleTabs(Node& view, ScreenStack& stack) : TabsScreen(view, stack, "SampleWidgetsPage") {}
    void OnCreate() override {
        for (auto& tab : node.Find("Tabs").Children())
            node.LifeScope().Add(
                tab->Get<Button>().Clicked.Connect([this, page = tab->Index()] { PageChangedEventHandler(page); }));
    }
    void ScrollTo(int pageIndex) override {
        for (auto& tab : node.Find("Tabs").Children()) tab->Get<Shape>().muted = tab->Index() != pageIndex;
    }
};

// Adds the samples to the window table only when a tester asks for them.
class SampleWindows {
public:
    SampleWindows(WindowRowOf<SampleQuestion>& question, WindowRowOf<SampleTabs>& tabs,
                  WindowRowOf<SampleWidgetsPage>& widgets, WindowRowOf<SampleTextPage>& text, ScreenStack& stack)
        : rows_{&question, &tabs, &widgets, &text}, stack_(stack) {}

    void Open(std::string_view name) {
        if (name != "tabs" && name != "question") throw Commands::Error("the samples are tabs and question");
        if (!context_) context_.emplace(rows_, stack_);
        stack_.Push(
            stack_.GetScreen(name == "tabs" ? stack_.Row(typeid(SampleTabs)) : stack_.Row(typeid(SampleQuestion))));
    }

private:
    std::vector<WindowRow*> rows_;
    ScreenStack& stack_;
    std::optional<NavigationContext> context_;
};

// Buttons that otherwise appear only with their event, with an offer or on a later level.
constexpr std::string_view lateRows[] = {"NoAdsHudButton",
                                         HudRows::BATTLE_PASS,
                                         HudRows::LEADERBOARD,
                                         HudRows::LOST_TREASURES,
                                         HudRows::SECRETS_OF_THE_SEA,
                                         HudRows::CAPTURE_TERRITORIES,
                                         HudRows::DAILY_REWARDS,
                                         HudRows::HUB};

std::string PictureAddress(std::string_view name) { return fmt::format("Assets/Pictures/{}.svg", name); }

void FillHud(Container& scene) {
    auto& hud = scene.Get<Hud>();
    scene.Get<RuntimeFeaturesComposer>().ActivateFeature(scene.Get<HubFeature>());
    for (auto row : lateRows) scene.Get<Scope>().Add(hud.SetButtonActive(row, HudRowState::Usable));

    std::int64_t seconds = 0;
    for (std::string icon : {"Resources/coin_pouch", "Chests/chest_epic", "Resources/crystal", "Icons/x2_income"}) {
        HudOffer offer{.id = icon, .icon = PictureAddress(icon), .isStarterPack = seconds == 0};
        offer.isAdditional = icon.starts_with("Icons");
        seconds += 4'000;
        offer.clock = std::make_shared<AlarmOfflineClock>(scene.Get<TimeService>(),
                                                          scene.Get<TimeService>().GetCurrentTimeStamp() + seconds);
        offer.click = [] {};
        if (scene.Get<LeftHudController>().TryTrackOffer(offer) != TrackResult::Done) break;
    }
}

void ToggleOverlay(Node& layer) {
    if (auto* overlay = layer.TryFind("Monitors")) return overlay->Remove();
    layer.GetStage().layouts.Build("Monitors", layer);
}

void ShowHand(HandHintService& hands, std::string_view kind, Vec2 middle) {
    const HandOptions untilTouched{.destroyOnTap = true};
    if (kind == "tap")
        hands.ShowTapHandOnScreen(middle, untilTouched).Release();
    else if (kind == "drag")
        hands.ShowDragHand(middle * 0.6f, middle * 1.3f, untilTouched).Release();
    else if (kind == "pinch")
        hands.ShowScaleUpHand(untilTouched).Release();
    else
        throw Commands::Error("a hand can tap, drag or pinch");
}

void AddCommands(Commands& commands, Scope& scope, Container& scene, UiHierarchyProvider& interface) {
    auto middle = [&stage = interface.root.GetStage()] { return stage.Size() / 2; };
    scope.Add(commands.Add("full_hud", "", [&] { FillHud(scene); }));
    scope.Add(commands.Add("overlay", "", [&] { ToggleOverlay(interface.debugObject); }));
    scope.Add(
        commands.Add("sample", "tabs|question", [&](std::string name) { scene.Get<SampleWindows>().Open(name); }));
    scope.Add(commands.Add("hand", "tap|drag|pinch", [&scene, middle](std::string kind) {
        ShowHand(scene.Get<HandHintService>(), kind, middle());
    }));
    scope.Add(commands.Add("fly", "RESOURCE", [&scene, middle](std::string name) {
        scene.Get<FlyResourceController>().FlyFrom(middle(), ResourceId(IdToGuidConverter::GetGuid(name)));
    }));
    scope.Add(commands.AddState("hud_offers", [&] { return scene.Get<LeftHudController>().AllOffers(); }));
}

}  // namespace

void InstallUiSamples(Container& scene) {
    auto& layouts = scene.Get<Layouts>();
    layouts.Register<CustomButton>();
    layouts.Register<CanvasGroupComposite>("canvasGroups");
    layouts.Register<ImageScrollEffect>("speed");
    layouts.Register<SetRectTransformTopOffset>("followRectTransform");
    layouts.Register<PriceShortUI>();
    layouts.Register<NavigationDebug>();
    layouts.Register<FpsCounter>();
    layouts.Register<ProfilerMonitor>();
    const WindowOptions page{.parent = "SampleTabs"};
    scene.Bind<WindowRowOf<SampleQuestion>>(WindowRow{{}, "SampleQuestion"});
    scene.Bind<WindowRowOf<SampleTabs>>(WindowRow{{}, "SampleTabs"});
    scene.Bind<WindowRowOf<SampleWidgetsPage>>(WindowRow{page, "SampleWidgetsPage"});
    scene.Bind<WindowRowOf<SampleTextPage>>(WindowRow{page, "SampleTextPage"});
    scene.Bind<SampleWindows>();
    AddStep(scene, Phase::StartLogic, anywhere, AddCommands);
}

}  // namespace mapwright
