#include "CaptureGame.h"
#include "Snapshot.h"
#include "features/capture/bots/CtBotService.h"
#include "features/capture/ui/CtIntroductionAnimation.h"
#include "services/audio/AudioService.h"
#include "shell/overlays/BuildingPopup.h"
#include "shell/ui/CurrencyBar.h"
#include "shell/ui/FlyResourceController.h"
#include "shell/ui/HudNames.h"
#include "shell/ui/WindowKit.h"
#include "world/connections/DragCamera.h"
#include "world/economy/OpenHexCommand.h"

namespace mapwright {
namespace {

using testing::Contains;
using testing::ElementsAre;
using testing::IsEmpty;

class CaptureUiTest : public CaptureGame {
protected:
    static constexpr Hex home{0, -6}, rivalsCity{-6, 6};

    ~CaptureUiTest() override { Quit(); }

    UiHierarchyProvider& Interface() { return Get<UiHierarchyProvider>(); }
    std::vector<std::string> Bars() {
        std::vector<std::string> shown;
        Interface().currencyContainer.ForEach<CurrencyBar>([&](CurrencyBar& bar) {
            if (bar.node.SwitchedOn()) shown.push_back(bar.node.name);
        });
        return shown;
    }
    void TapMap(Hex hex) {
        Get<DragCamera>().MoveCameraToHex(hex);
        tester->Run(0.2f);
        tester->Tap(Get<DragCamera>().MainCamera().WorldToScreen(hexLayout.HexToPixel3(hex)).point);
        tester->Run(0.5f);
    }
    Hex HexOfNobody() {
        const auto tiles = Get<Map>().Tiles();
        return std::ranges::find_if(tiles, [](auto& tile) { return tile.owner.empty() && tile.Free(); })->hex;
    }
};

}  // namespace

TEST_F(CaptureUiTest, ANewcomerIsShownAroundOnce) {
    Launch();
    Do("scene CaptureTerritoriesEvent");
    ASSERT_TRUE(application->loop.RunUntil([&] { return State("scene") == Json("CaptureTerritoriesEvent"); }));
    std::vector<std::string> people;
    std::vector<Hex> seen;
    float seconds = 0;
    for (; !Record().run.hasSeenStartAnimation && seconds < 30; seconds += 0.1f) {
        tester->Run(0.1f);
        if (Record().run.hasSeenStartAnimation) break;
        EXPECT_EQ(Interface().hud.alpha, 0);
        if (auto* card = Interface().guideCanvas.TryFind("IntroductionCard"))
            if (auto name = card->Find<Text>("Name").text; people.empty() || people.back() != name)
                people.push_back(name);
    }
    // Three seconds for the whole map, two for each of the four cities, and a little for the scene to begin.
    EXPECT_GT(seconds, 10);
    EXPECT_LT(seconds, 13);
    std::vector<std::string> bots;
    for (std::string id : {"bot_1", "bot_2", "bot_3"})
        for (auto& bot : Get<CtBotService>().Bots())
            if (bot.Data().botId == id) bots.push_back(bot.Data().botName);
    ASSERT_EQ(people.size(), 4u);
    EXPECT_THAT(std::vector(people.begin(), people.end() - 1), testing::UnorderedElementsAreArray(bots));
    EXPECT_EQ(Interface().hud.alpha, 1);
    EXPECT_FALSE(Interface().fade.SwitchedOn());
    EXPECT_FALSE(Interface().guideCanvas.TryFind("IntroductionCard"));

    auto& tour = static_cast<CtIntroductionAnimation&>(Get<ICtIntroductionAnimation>());
    for (auto* city : tour.EnumerateCitiesInClockwiseDirection()) seen.push_back(city->hex);
    EXPECT_THAT(seen, ElementsAre(Hex(-6, 6), Hex(0, 6), Hex(6, -6), home));

    GoTo(Constants::Scene::GAMEPLAY);
    Do("scene CaptureTerritoriesEvent");
    tester->Run(4);
    EXPECT_EQ(Interface().hud.alpha, 1);
    EXPECT_FALSE(Interface().fade.SwitchedOn());
}

TEST_F(CaptureUiTest, BarsShowTheEventsMoneyAndLeadToMore) {
    Enter();
    EXPECT_THAT(Bars(), ElementsAre("EventCoin", "Crystal", "EventStar"));
    Tap("EventStar");
    EXPECT_EQ(TopWindow(), "");
    Tap("EventCoin");
    EXPECT_EQ(TopWindow(), "CtRoyalMachineWindow");
    EXPECT_THAT(Bars(), ElementsAre("EventToken"));
    EXPECT_TRUE(Interface().hud.SwitchedOn());
    Tap("EventToken");
    EXPECT_EQ(TopWindow(), "CtShopWindow");
    EXPECT_THAT(Bars(), ElementsAre("Crystal", "Star", "EventToken"));
    EXPECT_FALSE(Interface().hud.SwitchedOn());
    Tap("Crystal");
    EXPECT_EQ(State("windows").Size(), 2u);  // the open shop scrolls, and no other opens
    for (auto* window : {"MainRewardWindow", "ChestInfoWindow"}) {
        Get<Navigator>().CloseAll();
        tester->Run(1);
        Do(fmt::format("window {}", window));
        tester->Run(1);
        ASSERT_EQ(TopWindow(), window);
        EXPECT_THAT(Bars(), IsEmpty()) << window;
    }
    // Tools cost the main map's stars here too.
    Get<Navigator>().CloseAll();
    tester->Run(1);
    Do("window CtItemUpgradeWindow");
    tester->Run(1);
    EXPECT_THAT(Bars(), ElementsAre("Crystal", "Star"));
}

TEST_F(CaptureUiTest, WhatFliesToItsBarIsHeard) {
    Enter();
    Interface().currencyContainer.ForEach<CurrencyBar>([&](CurrencyBar& bar) {
        if (!bar.Storage()) return;
        const auto sounds = Get<AudioService>().GetDefaultResourceAudioKey(bar.Storage()->Resource());
        EXPECT_FALSE(sounds.spawnAudioSample.empty() || sounds.collectAudioSample.empty()) << bar.node.name;
    });
}

TEST_F(CaptureUiTest, GainsFlyToTheBarThatShowsOrElseToTheAdvisors) {
    Enter();
    for (auto coin : {CtConstants::Resource::COIN, Constants::UserResource::COIN})
        EXPECT_EQ(Get<FlyResourceController>().GetDefaultResourceDestination(coin),
                  tester->Find("Bars/EventCoin/Icon").StageBounds().Center());
    for (auto gain : {CtConstants::Resource::STAR, Constants::UserResource::Hub::HAMMER})
        EXPECT_EQ(Get<FlyResourceController>().GetDefaultResourceDestination(gain),
                  tester->Find(HudRows::ADVISORS).StageBounds().Center());
}

TEST_F(CaptureUiTest, TheVillagesBarsLeadToItsOwnSources) {
    Enter();
    Do("open_hub");
    Do("window HubTownHallWindow");
    tester->Run(1);
    EXPECT_THAT(Bars(), ElementsAre("Crystal", "Hammer", "Potion"));
    Tap("CurrencyContainer/Potion");
    EXPECT_EQ(TopWindow(), "HubElixirMineWindow");
}

TEST_F(CaptureUiTest, CapturesAreHeardAndPopupsBelongToTheOwner) {
    PlayedSounds sounds;
    extra = [&](Container& scene) { scene.Give<IAudioService>(sounds); };
    Enter();
    sounds.played.clear();
    const Hex hex = HexOfNobody();
    auto& hexes = Get<OpenHexCommand>();
    hexes.Capture(hex, "Player");
    EXPECT_THAT(sounds.played, testing::Not(Contains("hex_won")));
    hexes.Capture(hex, "bot_1");
    EXPECT_THAT(sounds.played, Contains("hex_lost"));
    hexes.Capture(hex, "Player");
    EXPECT_THAT(sounds.played, Contains("hex_won"));

    TapMap(rivalsCity);
    EXPECT_FALSE(Get<BuildingPopup>().Shown());
    sounds.played.clear();
    TapMap(home);
    ASSERT_TRUE(Get<BuildingPopup>().Shown());
    EXPECT_EQ(Get<BuildingPopup>().Shown()->hex, home);
    EXPECT_THAT(sounds.played, testing::Not(Contains("small_popup")));
    hexes.Capture(home, "bot_1");
    tester->Run(0.1f);
    EXPECT_FALSE(Get<BuildingPopup>().Shown());
}

TEST_F(CaptureUiTest, ABorderRunsBetweenThePlayersLandAndARivals) {
    Enter();
    const auto borderBeside = [&](std::string_view owner) {
        Get<OpenHexCommand>().Capture({0, 0}, "Player");
        Get<OpenHexCommand>().Capture({1, 0}, owner);
        Get<DragCamera>().MoveCameraToHex(Hex{0, 0});
        tester->Run(5);
        const Vec3 between = hexLayout.HexToPixel3({0.5, 0});
        return Snapshot(*application)
            .Count(Color{}, Get<DragCamera>().MainCamera().WorldToScreen(between).point, {15, 10});
    };
    EXPECT_GT(borderBeside("bot_1"), 50);
    EXPECT_EQ(borderBeside("Player"), 0);
}

TEST_F(CaptureUiTest, TheWayHomeIsAButtonAndNobodyIsCalledBack) {
    Enter();
    Do("skip_guides");
    Tap("CtExitButton");
    tester->Run(8);
    EXPECT_EQ(State("scene"), Json(Constants::Scene::GAMEPLAY));
    EXPECT_NE(TopWindow(), "CtInfoWindow");
}

}  // namespace mapwright
