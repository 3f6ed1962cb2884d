#include <gmock/gmock.h>

#include "RealGame.h"
#include "debug/UiSamples.h"
#include "engine/base/Log.h"
#include "features/guides/GuideManager.h"
#include "services/core/ids/GuideNames.h"
#include "services/core/ids/ResourceIds.h"
#include "services/persistence/GameStateDataLayer.h"
#include "services/wrapper/IAdsManager.h"
#include "services/wrapper/LocalizationManager.h"
#include "services/wrapper/RateUsManager.h"
#include "shell/overlays/PointerService.h"
#include "shell/overlays/PopupsController.h"
#include "shell/ui/FlyResourceController.h"
#include "shell/ui/HudController.h"
#include "shell/ui/HudNames.h"
#include "shell/ui/LeftHudController.h"
#include "shell/ui/ShopData.h"
#include "shell/ui/WindowKit.h"
#include "world/levels/SceneManagerService.h"

namespace mapwright {
namespace {

struct Post {
    Post() = default;
    bool isOpen = false, isUsable = true;
    int letters = 0, visits = 0, asked = 0;
    Event<> Left;

    Flow<int> Visit() {
        ++visits;
        co_await Left.Next();
        co_return letters;
    }
};

bool Overlap(Rect a, Rect b) {
    const auto way = a.Center() - b.Center();
    return 2 * std::abs(way.x) < a.width + b.width && 2 * std::abs(way.y) < a.height + b.height;
}

Scope HideTheGamesOwnRows(Hud& hud) {
    using namespace HudRows;
    Scope hidden;
    for (auto row : {SHOP, INVENTORY, UPGRADES, GOALS, GOALS_BAR})
        hidden.Add(hud.SetButtonActive(row, HudRowState::Hidden));
    return hidden;
}

constexpr std::string_view button = "HudButton";

TEST(HudTest, ARowFollowsItsRulesAndDropsClicksWhileItsFlowRuns) {
    RealGame game{[](Container& scene) {
        scene.Bind<Post>();
        AddHudRow(scene, {.layout = "HudButton",
                          .side = HudSide::Bottom,
                          .shown = [](Post& post) { return ++post.asked, post.isOpen; },
                          .usable = [](const Post& post) { return post.isUsable; },
                          .badge = [](Post& post) { return post.letters; },
                          .click = [](Post& post, Navigator&) { return post.Visit(); }});
    }};
    auto& [application, tester] = game;
    auto& post = game.Get<Post>();
    const auto alone = HideTheGamesOwnRows(game.Get<Hud>());
    post.asked = 0;
    tester.Run(1);
    EXPECT_EQ(post.asked, 60);
    EXPECT_FALSE(tester.CanSee("BottomBar"));
    EXPECT_FALSE(game.Get<Anchors>().Find(button));

    post.isOpen = true;
    application.loop.Step();
    EXPECT_EQ(game.Get<Anchors>().Find(button).Get(), &tester.Find(button));
    EXPECT_FALSE(tester.CanSee("HudButton/Badge"));
    post.letters = 12;
    tester.Tap(button);
    tester.Tap(button);
    EXPECT_EQ(post.visits, 1);
    EXPECT_EQ(tester.Find("Badge/Count").Get<Text>().text, "12");

    post.Left.Raise();
    post.isUsable = false;
    application.loop.Step();
    tester.Tap(button);
    EXPECT_EQ(post.visits, 1);
    EXPECT_FALSE(tester.CanSee("HudButton/Badge") || tester.CanSee("HudButton/Label"));
    EXPECT_TRUE(tester.CanSee("HintPopup")) << "a grey button says why nothing happens";
    post.isUsable = true;
    application.loop.Step();
    tester.Tap(button);
    EXPECT_EQ(post.visits, 2);
    EXPECT_TRUE(tester.CanSee("HudButton/Badge") && tester.CanSee("HudButton/Label"));
}

TEST(HudTest, RowsStandInTheirOrderInsideTheSafeAreaAndApart) {
    std::vector<int> clicked;
    auto fill = [&](Container& scene) {
        for (auto side : {HudSide::Top, HudSide::Left, HudSide::Right, HudSide::AboveBar, HudSide::Bottom})
            for (int order : {3, 1, 4, 2, 0})
                AddHudRow(scene, {.layout = "HudButton", .side = side, .order = order, .click = [&clicked, order] {
                                      clicked.push_back(order);
                                  }});
    };
    RealGame game{fill};
    const auto alone = HideTheGamesOwnRows(game.Get<Hud>());
    const Rect safe{0, 60, 1080, 1760};
    game.application.stage.SetScreen({1080, 1920}, safe);
    game.tester.Run(0.5f);
    std::vector<Rect> taken{game.tester.Find("Bars/Coin").StageBounds(),
                            game.tester.Find("Bars/Crystal").StageBounds()};
    for (auto* side : {"TopRow", "LeftColumn", "RightColumn", "AboveBar", "BottomBar"}) {
        clicked.clear();
        for (int i = 0; i < 5; ++i) {
            const auto name = fmt::format("{}/HudButton[{}]", side, i);
            game.tester.Tap(name);
            const auto own = game.tester.Find(name).StageBounds();
            EXPECT_TRUE(safe.Contains({own.x, own.y}) && safe.Contains({own.x + own.width, own.y + own.height}))
                << name;
            for (auto& other : taken) EXPECT_FALSE(Overlap(own, other)) << name;
            taken.push_back(own);
        }
        EXPECT_THAT(clicked, testing::ElementsAre(0, 1, 2, 3, 4)) << side;
    }
}

TEST(HudTest, AGuideOverrulesRowsAndHoldsThoseThatWaitForIt) {
    bool isDue = false;
    RealGame game{[&](Container& scene) {
        AddHudRow(scene, {.layout = "HudButton", .shown = [&](Hud&) { return isDue; }, .waitsForGuide = true});
    }};
    auto& hud = game.Get<Hud>();
    auto isShown = [&] { return game.application.loop.Step(), game.tester.CanSee(button); };
    {
        const auto forced = hud.SetButtonActive(button, HudRowState::Usable);
        EXPECT_TRUE(isShown());
    }
    EXPECT_FALSE(isShown());
    hud.IsLockedByGuide = isDue = true;
    EXPECT_FALSE(isShown());
    hud.IsLockedByGuide = false;
    EXPECT_TRUE(isShown());
}

TEST(HudTest, TheBottomBarOpensUpLessonByLesson) {
    struct Goals : IGoalFunctionality {
        Goals() = default;
        bool IsGoalFunctionalityVisible() const override { return true; }
    };
    RealGame game{[](Container& scene) { scene.Bind<Goals>().As<IGoalFunctionality>(); },
                  {},
                  OnlyGuides({MAP_UPGRADE_GUIDE, SOFT_UPGRADES_GUIDE, GOALS_GUIDE})};
    auto& rules = game.Get<HudController>();
    auto& guides = game.Get<GuideManager>();
    EXPECT_FALSE(rules.IsBarShown() || rules.IsShopAndInventoryShown() || rules.MayShowDailyRewards());
    game.Get<KwoWrapperGameConfig>().show_all_offers = 1;
    EXPECT_TRUE(rules.IsShopAndInventoryShown() && rules.IsShopAndInventoryUsable() && !rules.IsBarShown());
    guides.TrySkipGuide(MAP_UPGRADE_GUIDE);
    EXPECT_TRUE(rules.IsBarShown() && !rules.IsUpgradesUsable());
    guides.TrySkipGuide(SOFT_UPGRADES_GUIDE);
    guides.TrySkipGuide(GOALS_GUIDE);
    EXPECT_TRUE(rules.IsUpgradesUsable() && rules.MayShowDailyRewards());
}

TEST(HudTest, ABarHasAPlusOnlyWhereAShopIsAndTheInventoryHidesTheHud) {
    RealGame game;
    auto& tester = game.tester;
    tester.Run(3);
    EXPECT_EQ(tester.CanSee("Coin/Plus"), game.Get<Navigator>().HasWindow<IShopWindow>());
    tester.Tap("Coin");
    game.Get<Navigator>().CloseAll();

    tester.Tap(HudRows::INVENTORY);
    tester.Run(0.5f);
    EXPECT_FALSE(tester.CanSee("BottomBar"));
    tester.Tap("Close");
    tester.Run(0.5f);
    EXPECT_TRUE(tester.CanSee("BottomBar"));
}

TEST(HudTest, OnlyWhatIsNewGlittersAndANewSceneComesOutOfTheDark) {
    bool isOpen = false;
    RealGame game{
        [&](Container& scene) { AddHudRow(scene, {.layout = "HudButton", .shown = [&](Hud&) { return isOpen; }}); }};
    game.Get<SceneManagerService>().RestartCurrentScene();
    int glittering = 0, dark = 0;
    for (int frame = 0; frame < 400; ++frame) {
        game.application.loop.Step();
        glittering += game.tester.CanSee("HudSparkles");
        dark += game.tester.CanSee("Dark");
    }
    EXPECT_TRUE(game.tester.CanSee(HudRows::SHOP));
    EXPECT_EQ(glittering, 0);
    EXPECT_GT(dark, 10);
    EXPECT_LT(dark, 40);
    isOpen = true;
    game.tester.Run(0.1f);
    EXPECT_TRUE(game.tester.CanSee("HudSparkles"));
}

struct FarPlaces : IEdgeSignSource {
    void AddSigns(std::vector<EdgeSign>& signs) override {
        for (Hex hex : {Hex(-60, 8), Hex(60, 8), Hex(35, -50), Hex(-25, 70)})
            signs.push_back({&PointerSettings::CityPointer, hex});
    }
};

TEST(HudTest, WithEveryFeatureOnNothingOverlapsAndTheMapKeepsItsRoom) {
    for (auto screen : {ScreenSettings{.width = 1080, .height = 1920}, ScreenSettings{.width = 1080, .height = 2340},
                        ScreenSettings{.width = 1536, .height = 2048}}) {
        SCOPED_TRACE(screen.height);
        RealGame game{InstallUiSamples, screen};
        auto& [application, tester] = game;
        tester.Run(3);
        game.Get<KwoWrapperGameConfig>().isBannerEnabled = 1;
        application.preferences.SetInt(RateUsManager::SHOW_RATE_US_DEV_BUILD, 1);
        game.Get<IAdsManager>().SetBannerEnable(true);
        application.commands.Run("full_hud");
        tester.Run(1.5f);

        const auto free = game.Get<Hud>().FreeArea();
        const Vec2 size = application.stage.Size();
        EXPECT_GT(free.width * free.height, size.x * size.y * 0.38f);
        std::vector<Rect> taken{free, {0, 0, size.x, 144}};
        auto expectRoom = [&](Button& own) {
            if (!own.node.Active()) return;
            auto bounds = own.node.StageBounds();
            bounds = {bounds.x + 1, bounds.y + 1, bounds.width - 2, bounds.height - 2};
            EXPECT_GE(bounds.height, 76) << own.node.Path();
            EXPECT_TRUE(Rect(0, 0, size.x, size.y).Contains(bounds.Center())) << own.node.Path();
            for (auto& other : taken) EXPECT_FALSE(Overlap(bounds, other)) << own.node.Path();
            taken.push_back(bounds);
        };
        game.Get<UiHierarchyProvider>().hud.ForEach<Button>(expectRoom);
        game.Get<UiHierarchyProvider>().currencyContainer.ForEach<Button>(expectRoom);
        ASSERT_GE(taken.size(), 23u);

        for (auto& building : game.Get<Buildings>().All()) {
            if (!game.Get<BuildingPopup>().Open(building)) continue;
            tester.Run(0.3f);
            const auto popup = game.Get<BuildingPopup>().View().StageBounds();
            for (auto& other : taken | std::views::drop(1)) EXPECT_FALSE(Overlap(popup, other));
        }

        FarPlaces farPlaces;
        game.Get<PointerService>().SetSources({&farPlaces});
        tester.Run(0.5f);
        for (int i = 0; i < 4; ++i) {
            const auto sign = tester.Find(fmt::format("CityPointer[{}]", i)).StageBounds();
            for (auto& other : taken | std::views::drop(1)) EXPECT_FALSE(Overlap(sign, other)) << i;
        }
    }
}

TEST(HudTest, EachResourceFliesToItsOwnPlace) {
    using namespace Constants::UserResource;
    RealGame game{InstallUiSamples};
    game.application.commands.Run("full_hud");
    game.tester.Run(1);
    auto expect = [&](std::string_view resource, std::string_view target) {
        EXPECT_EQ(game.Get<FlyResourceController>().GetDefaultResourceDestination(resource),
                  game.tester.Find(target).StageBounds().Center())
            << target;
    };
    expect(CRYSTAL, "Bars/Crystal/Icon");
    expect(CtConstants::Resource::COIN, "Bars/Coin/Icon");
    expect(STAR, HudRows::INVENTORY);
    expect(COIN_PACK_2, HudRows::SHOP);
    expect(SKIP_TICKET, HudRows::SHOP);
    expect(CtConstants::Resource::BOOK, HudRows::UPGRADES);
    expect(Hub::HAMMER, HudRows::HUB);
    expect(LostTreasures::PICKAXE, HudRows::LOST_TREASURES);
    expect(LostTreasures::MULTIPLIER, HudRows::INVENTORY);

    game.tester.Find("Bars/Coin").Parent()->Find("Hammer").SetActive(true);
    const auto counter =
        game.Get<Anchors>().Add(std::string(FlyTargets::SKIP_TICKETS), game.tester.Find(HudRows::CAPTURE_TERRITORIES));
    expect(Hub::HAMMER, "Bars/Hammer/Icon");
    expect(SKIP_TICKET, HudRows::CAPTURE_TERRITORIES);
}

struct OfferWindow : Window, IOfferPackWindow, INoAdsWindow {
    using Window::Window;
    void SetData(const OfferPackData& given) override { data = given; }
    OfferPackData data;
};

class OfferColumnTest : public testing::Test, protected RealGame {
protected:
    OfferColumnTest()
        : RealGame([](Container& scene) {
              BindWindow<OfferWindow, IOfferPackWindow, INoAdsWindow>(scene, "OfferWindow",
                                                                      {.layout = "Styles/Window"});
          }) {}

    HudOffer Offer(std::string id, std::int64_t seconds = 90) {
        return {id, "Assets/Pictures/Icons/gift.svg", "",
                Get<AlarmOfflineClockManager>().StartOfflineClock(id, seconds)};
    }

    LeftHudController& column = Get<LeftHudController>();
};

TEST_F(OfferColumnTest, ItKeepsItsCapacityAndItsOrder) {
    using enum TrackResult;
    auto extra = Offer("extra"), unlimited = Offer("unlimited"), unseen = Offer("unseen");
    extra.isAdditional = true;
    unlimited.isLimited = false;
    unseen.icon = {};
    EXPECT_EQ(column.TrackOffer(unlimited), Done);
    EXPECT_EQ(column.TryTrackOffer(Offer("over", 0)), Done);
    for (auto* id : {"a", "b", "b", "c"}) EXPECT_EQ(column.TryTrackOffer(Offer(id)), Done);
    EXPECT_EQ(column.TryTrackOffer(Offer("d")), ColumnFull);
    EXPECT_EQ(column.TrackOffer(extra), Done);
    EXPECT_EQ(column.TryTrackOffer(Offer("d")), ColumnFull);
    EXPECT_THAT(column.AllOffers(), testing::ElementsAre("a", "b", "c", "extra", "unlimited"));

    for (auto* id : {"a", "unlimited", "unknown"}) column.RemoveOfferItem(id);
    EXPECT_EQ(column.TryTrackOffer(Offer("d")), Done);
    EXPECT_EQ(column.FindItem("d")->Index(), 2);
    EXPECT_EQ(column.FindItem("extra")->Index(), 3);
    EXPECT_FALSE(column.FindItem("unlimited"));

    Log::Capture log;
    EXPECT_EQ(column.TryTrackOffer(unseen), NoVisuals);
    EXPECT_TRUE(log.Contains("Didn't find visual settings"));
}

TEST_F(OfferColumnTest, ButtonsTellTheTimeAndOpenTheirWindows) {
    auto starter = Offer("starter", 0);
    starter.isStarterPack = true;
    ASSERT_EQ(column.TryTrackOffer(starter), TrackResult::Done);
    ASSERT_EQ(column.TryTrackOffer(Offer("timed")), TrackResult::Done);
    tester.Run(2);
    EXPECT_TRUE(column.FindItem("starter")->Find("NewPack").Active());
    EXPECT_THAT(column.FindItem("timed")->Find<Text>("Timer").text, testing::MatchesRegex("1m 2[89]s"));
    tester.Tap("LeftHudItem[1]");
    auto* window = Get<Navigator>().TryGetTopScreen<OfferWindow>();
    ASSERT_TRUE(window);
    EXPECT_EQ(window->data.offerId, "timed");
    EXPECT_EQ(window->data.placement, "MainWindow");
    window->Close();

    EXPECT_FALSE(tester.CanSee("NoAdsHudButton"));
    Get<GameStateDataLayer>()->isNoAdsButtonAvailable = true;
    tester.Run(0.5f);
    tester.Tap("NoAdsHudButton");
    EXPECT_TRUE(Get<Navigator>().IsAnyWindowOpened());
    Get<GameStateDataLayer>().SetNoAds(true);
    tester.Run(0.1f);
    EXPECT_FALSE(tester.CanSee("NoAdsHudButton"));
}

TEST_F(OfferColumnTest, APurchaseHidesTheNoAdsButtonFromTestersUntilTheNextScene) {
    auto isShown = [&] {
        Get<KwoWrapperGameConfig>().show_all_offers = 1;
        return tester.Run(0.1f), tester.CanSee("NoAdsHudButton");
    };
    EXPECT_TRUE(isShown());
    Get<GameStateDataLayer>().SetNoAds(true);
    EXPECT_FALSE(isShown());
    Get<SceneManagerService>().RestartCurrentScene();
    tester.Run(5);
    EXPECT_TRUE(isShown());
}

TEST_F(OfferColumnTest, TapsOnAnOfferThatIsHeldBackOpenItOnce) {
    auto& navigator = Get<Navigator>();
    ASSERT_EQ(column.TryTrackOffer(Offer("timed")), TrackResult::Done);
    tester.Run(1);
    auto lock = navigator.Lock<>();
    for (int i = 0; i < 2; ++i) tester.Tap("LeftHudItem");
    lock.reset();
    tester.Run(0.5f);
    ASSERT_TRUE(navigator.TryClose<OfferWindow>());
    tester.Run(0.5f);
    EXPECT_FALSE(navigator.IsAnyWindowOpened());
}

TEST_F(OfferColumnTest, TheLongestTimeFitsItsButtonInUkrainian) {
    Get<LocalizationManager>().OverrideSystemLanguage(SystemLanguage::Ukrainian);
    ASSERT_EQ(column.TryTrackOffer(Offer("timed", 20 * 3600 + 49 * 60)), TrackResult::Done);
    tester.Run(1);
    application.Draw();
    auto& timer = column.FindItem("timed")->Find<Text>("Timer");
    EXPECT_LE(timer.TextSize().x, timer.node.Size().x) << timer.text;
}

}  // namespace
}  // namespace mapwright
