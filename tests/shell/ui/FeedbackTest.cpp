#include "shell/ui/FeedbackService.h"

#include <gmock/gmock.h>

#include "HeadlessApplication.h"
#include "app/InstallApplication.h"
#include "engine/run/Tester.h"
#include "engine/widgets/Buttons.h"
#include "shell/ui/InstallUi.h"

namespace mapwright {
namespace {

using testing::ElementsAre;

struct LoudWindow : Window {
    using Window::Window;
};
struct SilencingWindow : Window, IDisableBuildingSound {
    using Window::Window;
};

struct FeedbackTest : testing::Test {
    FeedbackTest() {
        InstallApplication(application);
        application.scenes.Know("Test", {.begin = [this](Scene& scene) {
                                    services = &scene.container;
                                    InstallUi(*services, scene.root);
                                    BindWindow<LoudWindow>(*services, {.layout = "Styles/Layer"});
                                    BindWindow<SilencingWindow>(*services, {.layout = "Styles/Layer"});
                                    services->Get<FeedbackService>();
                                    services->Get<BuildingSoundService>();
                                }});
        application.scenes.Show("Test");
        application.loop.RunUntil([this] { return services != nullptr; });
        application.sound.TakePlayed();
    }
    std::vector<std::string> Played() {
        auto names = application.sound.TakePlayed();
        for (auto& name : names) name = std::filesystem::path(name).stem();
        return names;
    }

    HeadlessApplication application;
    Container* services = nullptr;
    Tester finger{application};
    Scope scope;
};

TEST_F(FeedbackTest, PressesAndWindowsAreHeardAndFelt) {
    auto add = [&](float y) -> Node& {
        auto& node = application.stage.Root().AddChild();
        node.place = {.anchorMin = {0, 0}, .anchorMax = {0, 0}, .position = {200, y}, .size = {100, 100}};
        node.Add<Button>();
        return node;
    };
    add(200);
    add(400).Add<FeedbackItem>().audioFeedbackKey = "click";
    add(600).interactable = false;
    finger.Run(0.1f);
    for (float y : {200.f, 400.f, 600.f, 800.f}) finger.Tap(Vec2{200, y});
    EXPECT_THAT(Played(), ElementsAre("click_action", "click"));
    EXPECT_THAT(application.haptics.TakePlayed(), ElementsAre(HapticPreset::LightImpact));

    scope.Start(
        [](Navigator& navigator) -> Flow<> { co_await navigator.Show<LoudWindow>(); }(services->Get<Navigator>()));
    EXPECT_THAT(Played(), ElementsAre("submenu_open"));
}

TEST_F(FeedbackTest, BuildingsAreSilentWhileAWindowWantsThemSo) {
    auto& navigator = services->Get<Navigator>();
    auto& audio = services->Get<AudioService>();
    const float loud = audio.BuildingsLevel();
    auto open = [&]<class T>(std::type_identity<T>) {
        scope.Start([](Navigator& stack) -> Flow<> { co_await stack.Show<T>(); }(navigator));
        finger.Run(0.6f);
    };
    open(std::type_identity<LoudWindow>());
    EXPECT_EQ(audio.BuildingsLevel(), loud);
    navigator.CloseAll();
    open(std::type_identity<SilencingWindow>());
    EXPECT_EQ(audio.BuildingsLevel(), 0);
    open(std::type_identity<LoudWindow>());
    EXPECT_EQ(audio.BuildingsLevel(), 0) << "the other one is still open below";
    navigator.CloseAll();
    finger.Run(0.6f);
    EXPECT_EQ(audio.BuildingsLevel(), loud);
}

}  // namespace
}  // namespace mapwright
