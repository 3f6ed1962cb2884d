#include <gmock/gmock.h>

#include "RealGame.h"
#include "engine/data/Preferences.h"
#include "features/guides/GuideManager.h"
#include "services/core/ids/ContentNames.h"
#include "services/persistence/GameStateDataLayer.h"
#include "services/wrapper/AnalyticsManager.h"
#include "services/wrapper/KwoWrapperGameConfig.h"
#include "services/wrapper/RateUsManager.h"
#include "shell/ui/ForceUiInvokers.h"
#include "shell/ui/GenericMessageWindow.h"
#include "shell/ui/Hud.h"
#include "world/levels/FinishLevelCommand.h"
#include "world/levels/SceneManagerService.h"

namespace mapwright {
namespace {

using testing::ElementsAre;
using Lines = std::vector<std::string>;

void OpenMessage(RealGame& game) { game.application.commands.Run("window GenericMessageWindow"); }

// Two events that write down when they greet the player, and a guide that runs until a bell rings.
class WelcomeTest : public testing::Test {
protected:
    struct TimedEvent : IUiInvoker, IGameplayFeature {
        TimedEvent(WelcomeTest& test, std::string name, WelcomePriority priority)
            : test(test), name(std::move(name)), priority(priority) {}
        bool IsEventActive() const override { return isActive; }
        bool HasUnclaimedRewards() const override { return hasRewards; }
        void InvokeWelcomeWindow() override {
            test.lines.push_back(name);
            OpenMessage(test.game);
        }
        std::optional<WelcomePriority> PriorityFor(const IGameplayFeature& feature) const override {
            return &feature == this ? std::optional(priority) : std::nullopt;
        }
        WelcomeTest& test;
        std::string name;
        WelcomePriority priority;
        bool isActive = false, hasRewards = false;
    };
    struct Ranks : TimedEvent {
        using TimedEvent::TimedEvent;
    };
    static Flow<> Await(Event<>& bell) { co_await bell.Next(); }

    void Install(Container& scene) {
        scene.Give(ranks).As<IUiInvoker>();
        scene.Give(pass).As<IUiInvoker>();
        scene.Keep(LevelGuideSettings{{}, {"Lesson"}});
        AddGuide(scene, {.name = "Lesson",
                         .invoker = "Lesson",
                         .isGuideAllowed = [this](Hud&) { return startsWithGuide; },
                         .script = [this](Hud&) { return Await(bell); }});
        AddStep(scene, Phase::StartCore, "ForceUiInvokers", [this](ForceUiInvokers& invokers, Scope& scope) {
            scope.Add(invokers.GameStartOfferDue.Connect([this] { lines.push_back("offer"); }));
        });
    }
    Lines Restart() {
        game.Get<SceneManagerService>().RestartCurrentScene();
        lines.clear();
        game.tester.Run(5);
        return std::exchange(lines, {});
    }
    Lines CloseWindow() {
        game.Get<Navigator>().Back();
        game.tester.Run(0.5f);
        return std::exchange(lines, {});
    }

    Lines lines;
    Ranks ranks{*this, "ranks", WelcomePriority::Leaderboard};
    TimedEvent pass{*this, "pass", WelcomePriority::BattlePass};
    bool startsWithGuide = false;
    Event<> bell;
    RealGame game{[this](Container& scene) { Install(scene); }, {}, OnlyGuides({"Lesson"})};
};

TEST_F(WelcomeTest, EventsTakeTurnsAtTheStartUnlessRewardsWait) {
    EXPECT_THAT(Restart(), ElementsAre("offer"));
    ranks.isActive = pass.isActive = true;
    EXPECT_THAT(Restart(), ElementsAre("ranks"));
    EXPECT_THAT(CloseWindow(), ElementsAre("offer"));
    ranks.hasRewards = true;
    EXPECT_THAT(Restart(), ElementsAre("ranks"));
    ranks.hasRewards = false;
    EXPECT_THAT(Restart(), ElementsAre("pass"));
    EXPECT_EQ(game.Get<GameStateDataLayer>()->featureWindowIndex, 2);
}

TEST_F(WelcomeTest, EventsThatBeginTogetherGreetOneAfterTheOther) {
    Restart();
    for (auto* event : std::array<TimedEvent*, 2>{&ranks, &pass}) {
        game.Get<RuntimeFeaturesComposer>().ActivateFeature(*event);
        game.application.loop.Step();
    }
    EXPECT_THAT(CloseWindow(), ElementsAre("pass"));
    EXPECT_THAT(CloseWindow(), ElementsAre("ranks"));
    EXPECT_THAT(CloseWindow(), ElementsAre());
}

TEST_F(WelcomeTest, AGuideDelaysThemAndEachStillComesOnce) {
    startsWithGuide = ranks.isActive = true;
    EXPECT_THAT(Restart(), ElementsAre("offer"));
    for (auto* event : std::array<TimedEvent*, 2>{&ranks, &pass})
        game.Get<RuntimeFeaturesComposer>().ActivateFeature(*event);
    EXPECT_THAT(CloseWindow(), ElementsAre());
    bell.Raise();
    EXPECT_THAT(CloseWindow(), ElementsAre("ranks"));
    EXPECT_THAT(CloseWindow(), ElementsAre("pass"));
    EXPECT_THAT(CloseWindow(), ElementsAre());
}

TEST_F(WelcomeTest, TheBannerComesAfterThemAndGivesWayToWindows) {
    auto& tester = game.tester;
    auto hasBannerAfter = [&](float seconds) { return tester.Run(seconds), tester.CanSee("AdBanner"); };
    game.Get<KwoWrapperGameConfig>().isBannerEnabled = 1;
    game.application.preferences.SetInt(RateUsManager::SHOW_RATE_US_DEV_BUILD, 1);
    game.Get<GameStateDataLayer>()->isAdsDisableOnStarted = false;
    pass.isActive = true;
    Restart();
    EXPECT_FALSE(hasBannerAfter(1));
    const float floor = game.Get<Hud>().FreeArea().y;
    CloseWindow();
    EXPECT_TRUE(hasBannerAfter(1));
    EXPECT_EQ(game.Get<Hud>().FreeArea().y, floor + 144);

    for (int i = 0; i < 2; ++i) {
        OpenMessage(game);
        EXPECT_FALSE(hasBannerAfter(0.6f));
        game.Get<Navigator>().Back();
        EXPECT_FALSE(hasBannerAfter(0.4f));
    }
    EXPECT_TRUE(hasBannerAfter(0.15f));
    game.Get<FinishLevelCommand>().Execute();
    EXPECT_FALSE(hasBannerAfter(1));
}

TEST_F(WelcomeTest, TheBannerSparesTheFirstOfferAndLiesJustBelowTheHud) {
    auto& tester = game.tester;
    game.Get<KwoWrapperGameConfig>().isBannerEnabled = 1;
    game.application.preferences.SetInt(RateUsManager::SHOW_RATE_US_DEV_BUILD, 1);
    game.Get<GameStateDataLayer>()->isAdsDisableOnStarted = false;
    pass.isActive = true;
    Restart();
    game.application.stage.SetScreen({1080, 1920}, {0, 60, 1080, 1760});
    const auto offering = game.Get<ForceUiInvokers>().GameStartOfferDue.Connect([&] { OpenMessage(game); });
    CloseWindow();
    tester.Run(1);
    ASSERT_TRUE(game.Get<Navigator>().IsAnyWindowOpened());
    EXPECT_FALSE(tester.CanSee("AdBanner"));

    CloseWindow();
    tester.Run(1);
    const auto banner = tester.Find("AdBanner/Strip").StageBounds();
    EXPECT_EQ(banner.y, 60);
    const auto lowest =
        tester.CanSee("BottomBar") ? tester.Find("BottomBar").StageBounds() : game.Get<Hud>().FreeArea();
    EXPECT_EQ(lowest.y, banner.y + banner.height);
}

TEST(SplashTest, ItsSupportButtonSendsTheSaveOnceATap) {
    RealGame game;
    Lines sent;
    auto listening = game.Get<AnalyticsManager>().Sent.Connect([&](const AnalyticsCall& call) {
        if (call.Line().find("db_state") != std::string::npos) sent.push_back(call.Line());
    });
    for (int shows = 1; shows <= 2; ++shows) {
        game.Get<SceneManagerService>().LoadNextSceneWithTransitionScene(Constants::Scene::GAMEPLAY);
        game.tester.Run(0.3f);
        game.tester.Tap("Splash/Support");
        ASSERT_EQ(std::ssize(sent), shows);
        EXPECT_THAT(sent.back(), testing::HasSubstr("featureWindowIndex"));
        game.tester.Run(2);
        EXPECT_FALSE(game.tester.CanSee("Splash"));
    }
}

TEST(SplashTest, WhoKeepsTappingItPressesNothingBelow) {
    RealGame game;
    auto& tester = game.tester;
    const auto place = tester.Find("SettingsButton").StagePoint();
    game.Get<SceneManagerService>().LoadNextSceneWithTransitionScene(Constants::Scene::GAMEPLAY);
    tester.Run(0.3f);
    while (tester.CanSee("Splash")) {
        tester.Tap(place);
        tester.Run(0.4f);
    }
    tester.Tap(place);
    tester.Run(1);
    EXPECT_FALSE(tester.CanSee("SettingsWindow"));
    tester.Tap(place);
    tester.Run(1);
    EXPECT_TRUE(tester.CanSee("SettingsWindow"));
}

}  // namespace
}  // namespace mapwright
