#include "shell/ui/FeedbackService.h"

#include <gmock/gmock.h>

#include "RealGame.h"
#include "engine/widgets/Buttons.h"
#include "engine/widgets/Visuals.h"
#include "shell/ui/HintPopupService.h"
#include "shell/ui/UiHierarchyProvider.h"

namespace mapwright {
namespace {

using testing::ElementsAre;

struct LoudWindow : Window {
    using Window::Window;
};
struct SilencingWindow : Window, IDisableBuildingSound {
    using Window::Window;
};

void InstallTestWindows(Container& scene) {
    BindWindow<LoudWindow>(scene, "LoudWindow", {.layout = "Styles/Layer"});
    BindWindow<SilencingWindow>(scene, "SilencingWindow", {.layout = "Styles/Layer"});
}

struct FeedbackTest : testing::Test, RealGame {
    FeedbackTest() : RealGame(InstallTestWindows) {
        tester.Run(3);  // the camera flies in, and the buildings grow louder
        application.sound.TakePlayed();
    }
    std::vector<std::string> Played() {
        auto names = application.sound.TakePlayed();
        for (auto& name : names) name = std::filesystem::path(name).stem();
        return names;
    }

    Scope scope;
};

TEST_F(FeedbackTest, PressesAndWindowsAreHeardAndFelt) {
    auto& cover = application.layouts.Build("Styles/Layer", Get<UiHierarchyProvider>().windowCanvas);
    cover.Add<TouchArea>();
    auto add = [&](float y) -> Node& {
        auto& node = cover.AddChild();
        node.place = {.anchorMin = {0, 0}, .anchorMax = {0, 0}, .position = {200, y}, .size = {100, 100}};
        node.Add<Button>();
        return node;
    };
    auto& below = add(200).AddChild();
    below.place = {.position = {0, -70}, .size = {100, 40}};
    below.Add<TouchArea>();
    add(400).Add<FeedbackItem>().audioFeedbackKey = "click";
    add(600).interactable = false;
    tester.Run(0.1f);
    for (float y : {200.f, 130.f, 400.f, 600.f, 800.f}) tester.Tap(Vec2{200, y});
    EXPECT_THAT(Played(), ElementsAre("click_action", "click_action", "click"));
    EXPECT_THAT(application.haptics.TakePlayed(), ElementsAre(HapticPreset::LightImpact, HapticPreset::LightImpact));

    scope.Start([](Navigator& navigator) -> Flow<> { co_await navigator.Show<LoudWindow>(); }(Get<Navigator>()));
    EXPECT_THAT(Played(), ElementsAre("submenu_open"));
}

TEST_F(FeedbackTest, ARefusalIsHeardEachTimeItIsExplained) {
    for (int time = 0; time < 2; ++time) {
        Get<HintPopupService>().Show("reward_waits_in_shop", {500, 900}, HintTone::Info);
        tester.Run(2);
        EXPECT_THAT(Played(), testing::IsEmpty()) << "good news";
        Get<HintPopupService>().Show("not_enough_coins", {500, 900});
        tester.Run(2);
        EXPECT_THAT(Played(), ElementsAre("refused"));
    }
}

TEST_F(FeedbackTest, WindowsOfAllFeaturesSilenceTheBuildings) {
    for (std::string name :
         {"ShopWindow", "InventoryWindow", "ChestWindow", "SingleRewardWindow", "MainRewardWindow", "NoAdsWindow",
          "HubWindow", "HubMarketWindow", "HubAdvisorSelectWindow", "HubAdvisorUpgradeWindow", "HubOfferPackWindow",
          "HubSummoningCrystalGuideWindow", "LostTreasuresWindow"}) {
        SCOPED_TRACE(name);
        application.commands.Run("window " + name);
        EXPECT_TRUE(Get<Navigator>().IsControllerActiveInHistory<IDisableBuildingSound>());
        Get<Navigator>().CloseAll();
        tester.Run(0.6f);
    }
}

TEST_F(FeedbackTest, BuildingsAreSilentWhileAWindowWantsThemSo) {
    auto& navigator = Get<Navigator>();
    auto& audio = Get<AudioService>();
    const float loud = audio.BuildingsLevel();
    auto open = [&]<class T>(std::type_identity<T>) {
        scope.Start([](Navigator& stack) -> Flow<> { co_await stack.Show<T>(); }(navigator));
        tester.Run(0.6f);
    };
    open(std::type_identity<LoudWindow>());
    EXPECT_EQ(audio.BuildingsLevel(), loud);
    navigator.CloseAll();
    open(std::type_identity<SilencingWindow>());
    EXPECT_EQ(audio.BuildingsLevel(), 0);
    open(std::type_identity<LoudWindow>());
    EXPECT_EQ(audio.BuildingsLevel(), 0) << "the other one is still open below";
    navigator.CloseAll();
    tester.Run(0.6f);
    EXPECT_EQ(audio.BuildingsLevel(), loud);
}

}  // namespace
}  // namespace mapwright
