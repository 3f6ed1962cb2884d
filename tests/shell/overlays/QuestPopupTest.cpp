#include "SmallGame.h"
#include "engine/widgets/Buttons.h"
#include "engine/widgets/Visuals.h"
#include "shell/overlays/PopupsController.h"

namespace mapwright {
namespace {

using testing::Contains;
using testing::HasSubstr;

constexpr Hex camp{1, 0}, otherCamp{-1, 0};
constexpr auto crystal = Constants::UserResource::CRYSTAL, ticket = Constants::UserResource::SKIP_TICKET;

class QuestPopupTest : public testing::Test, protected SmallGame {
protected:
    QuestPopupTest() {
        settings.globalResources =
            ResourcesSettings{{{.guid = crystal, .icon = "Assets/Pictures/Resources/crystal.svg"}}};
        config.questCrystalRewardSequence = "[5]";
        for (Hex hex : {camp, otherCamp})
            AddQuest(hex, {.tasks = {Goods("wood", 10)},
                           .awards = {Goods(Constants::UserResource::COIN, 1), Goods(crystal, 1)}});
        Start();
        told.Listen(Get<AnalyticsManager>());
    }
    void Fulfil(Hex hex) {
        At(hex).FindByResource("wood")->Set(10);
        Play(0.1f);
    }
    void Open(Hex hex) {
        Get<PopupsController>().CloseAll();
        game->tester.Tap(game->PointOf(hex));
        Play(0.4f);
    }
    Amount Own(ResourceId currency) { return Get<WalletService>().GetAmount(currency); }
    std::string DoublingText() { return game->tester.Find("X2Button").Find<Text>("Label").text; }
    auto Offers() { return std::ranges::count(told.Take(), "trackRewardedOffer ad_rewarded_x2_quest 1"); }

    ToldAnalytics told;
};

TEST_F(QuestPopupTest, ItOffersTheDoubledRewardOnceForEachShowingOfAFulfilledQuest) {
    Open(camp);
    EXPECT_THAT(game->tester.Find("RewardLabel").Get<Text>().text,
                testing::MatchesRegex("[0-9]+ <sprite name=coin><space=1em>5 <sprite name=.*crystal.*>"));
    EXPECT_FALSE(game->tester.CanSee("RewardButton"));
    EXPECT_EQ(Offers(), 0);

    Fulfil(camp);
    EXPECT_EQ(DoublingText(), "<sprite name=ads> <cspace=-5>x2</cspace>");
    EXPECT_EQ(Offers(), 1);
    Open(camp);
    EXPECT_EQ(Offers(), 1);

    game->tester.Tap("RewardButton");
    EXPECT_EQ(Own(crystal), 5);
    EXPECT_FALSE(game->tester.CanSee("BuildingPopup"));
    EXPECT_EQ(Get<Buildings>().TryGetBuilding(camp), nullptr);
    Play(0.2f);
    EXPECT_TRUE(game->tester.CanSee("IconFlyResource"));
}

TEST_F(QuestPopupTest, TwoTapsSpendOneTicketAndPayTwice) {
    Get<WalletService>().Accrue(PriceAward{ticket, 2}, "test");
    Fulfil(camp);
    Open(camp);
    EXPECT_EQ(Offers(), 0);
    EXPECT_EQ(DoublingText(), fmt::format("{}<cspace=-5>x2</cspace>", Constants::Icons::SKIP_TICKET));
    const Vec2 button = game->tester.Find("X2Button").StageBounds().Center();
    game->tester.Tap(button);
    game->tester.Tap(button);
    EXPECT_EQ(Own(ticket), 1);
    EXPECT_EQ(Own(crystal), 10);
    EXPECT_THAT(ads.shown, testing::Not(Contains(HasSubstr("quest"))));
}

TEST_F(QuestPopupTest, AnAdPaysTheQuestItWasWatchedForAndOnlyWhileThatWaits) {
    Fulfil(camp);
    Fulfil(otherCamp);
    Open(camp);
    game->tester.Tap("X2Button");
    ads.OnRewardedStateClose.Raise(false);
    EXPECT_EQ(Own(crystal), 0);

    Play(0.5f);
    game->tester.Tap("X2Button");
    game->tester.Tap("X2Button");
    EXPECT_EQ(std::ranges::count(ads.shown, "ad_rewarded_x2_quest"), 2);
    Open(otherCamp);
    ads.OnRewardedStateClose.Raise(true);
    EXPECT_EQ(Own(crystal), 10);
    EXPECT_EQ(Get<Buildings>().TryGetBuilding(camp), nullptr);
    EXPECT_EQ(Get<BuildingPopup>().Shown(), &At(otherCamp));

    Play(0.5f);
    game->tester.Tap("X2Button");
    game->tester.Tap("RewardButton");
    ads.OnRewardedStateClose.Raise(true);
    EXPECT_EQ(Own(crystal), 15);
}

}  // namespace
}  // namespace mapwright
