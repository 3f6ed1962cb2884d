#include "BuiltInConfig.h"
#include "SideIncomeGame.h"
#include "debug/AutoPlayer.h"
#include "engine/base/Log.h"
#include "features/level_features/boosters/BoosterFeature.h"
#include "features/level_features/investor/ui/InvestorWindow.h"
#include "services/wrapper/LocalizationManager.h"

namespace mapwright {
namespace {

using namespace Constants::UserResource;
using testing::Contains;
using testing::ElementsAre;

class InvestorTest : public SideIncomeGame {
public:
    InvestorFeature& Investor() { return Get<InvestorFeature>(); }
    InvestorRewardData NextOffer(Amount gpm = 0) {
        Get<SavedGpm>().gpm = gpm;
        Run("next_investor");
        return *Investor().CurrentInvestorRewardData();
    }
    void OpenWindow() {
        Play(0.5f);
        Tap("InvestorButton");
        Play(0.5f);
    }
    void Tune(std::string_view reward) {
        config.investorInfoJson = fmt::format(R"({{"investorLifetime": 30, "investorInterval": 30, "minCoinAmount": 100,
            "minCrystalAmount": 3, "maxCrystalAmount": 3, "rewardInfo": [{}]}})",
                                              reward);
    }
};

TEST_F(InvestorTest, HeComesAndGoesByTheClockAndOffersHisListInTurn) {
    Start();
    ToldAnalytics analytics;
    analytics.Listen(Get<AnalyticsManager>());
    const auto secondsUntil = [&](bool isActive) {
        const double start = Get<Loop>().Seconds();
        Get<Loop>().RunUntil([&] { return Investor().IsActive() == isActive; }, 4000);
        return Get<Loop>().Seconds() - start;
    };
    secondsUntil(true);
    EXPECT_NEAR(Get<Loop>().Seconds(), 30, 0.1);
    EXPECT_THAT(analytics.Take(), Contains(testing::HasSubstr("trackRewardedOffer ad_rewarded_investor")).Times(1));
    Play(10);
    Investor().ForceActivate();
    EXPECT_EQ(TextOf("InvestorButton/Reward"), "100 <sprite name=coin>");
    EXPECT_NEAR(game->tester.Find("InvestorButton/Life").Get<RoundedProgressBar>().value, 2 / 3.f, 0.01f);
    EXPECT_NEAR(secondsUntil(false), 20, 0.1);
    Play(1);
    EXPECT_FALSE(Sees("InvestorButton"));
    EXPECT_NEAR(secondsUntil(true), 29, 0.1);

    std::vector<PriceAward> offered;
    for (int visit = 3; visit <= 12; ++visit) offered.push_back(NextOffer().ActiveRewardsWithBonus.at(0));
    const PriceAward coins{COIN, 100}, crystals{CRYSTAL, 9}, stars{STAR, 80};
    EXPECT_THAT(offered, ElementsAre(crystals, coins, coins, stars, coins, coins, coins, coins, coins, crystals));
}

TEST_F(InvestorTest, NoAmountInTheHudKeepsTheSignsOfTheOldLanguage) {
    Tune(R"({"rewardType": "currency_coins", "value": 1, "isForAds": true})");
    Start();
    Get<WalletService>().Coin().Set(45'600);
    NextOffer(12'300);
    Play(1);
    const auto amounts = [&] {
        std::vector<std::string> shown;
        game->application.stage.Root().ForEach<Text>([&](Text& text) {
            if (text.node.Active() && text.text.find('K') != text.text.npos) shown.push_back(text.text);
        });
        return shown;
    };
    EXPECT_THAT(amounts(), testing::UnorderedElementsAre("45.6K", "12.3K <sprite name=coin>"));
    Get<LocalizationManager>().OverrideSystemLanguage(SystemLanguage::Ukrainian);
    EXPECT_THAT(amounts(), testing::UnorderedElementsAre("45,6K", "12,3K <sprite name=coin>"));
}

TEST_F(InvestorTest, CoinsFollowTheIncomeWithinTheBoundsOfThePreviousOffer) {
    Tune(R"({"rewardType": "currency_coins", "value": 1, "isForAds": true})");
    config.investorNextMinDeltaPercent = 10;
    Start();
    const auto coinsAt = [&](Amount gpm) { return NextOffer(gpm).ActiveRewardsWithBonus.at(0).amount; };
    EXPECT_EQ(coinsAt(1'000), 1'000);
    EXPECT_EQ(coinsAt(900), 990);
    EXPECT_EQ(coinsAt(1'000'000), 49'500);
    constexpr Amount most = std::numeric_limits<Amount>::max();
    for (int visit = 0; visit < 10; ++visit) coinsAt(most);
    EXPECT_EQ(coinsAt(most), most);

    Item("InvestorMoneyBonus").LevelUp();
    Get<KwoWrapperGameConfig>().investorNextMinDeltaPercent = 0;
    EXPECT_EQ(coinsAt(10'000), 10'500);
}

TEST_F(InvestorTest, ExtraCrystalsJoinCrystalsAndFollowAnyOtherReward) {
    Tune(R"({"rewardType": "currency_crystals", "value": 9}, {"rewardType": "currency_stars", "value": 80})");
    Start();
    RaiseToTop("InvestorCrystalsChance");
    std::set<std::vector<Amount>> seen;
    for (int visit = 0; visit < 400; ++visit) {
        std::vector<Amount> amounts;
        const auto offer = NextOffer();
        for (auto& reward : offer.ActiveRewardsWithBonus) amounts.push_back(reward.amount);
        if (offer.ActiveCrystalBonus > 0) seen.insert(amounts);
    }
    EXPECT_THAT(seen, ElementsAre(ElementsAre(12), ElementsAre(80, 3)));
}

TEST_F(InvestorTest, AnAdPaysTheOfferOnceEvenAfterHeHasLeft) {
    Start();
    const auto offer = NextOffer();
    OpenWindow();
    ads.isAvailable = false;
    Tap("Claim");
    EXPECT_TRUE(Sees("HintPopup"));
    ads.isAvailable = true;
    Tap("Claim");
    Tap("Claim");
    game->tester.Press("back");  // while the ad is playing
    Play(35);
    EXPECT_FALSE(Investor().IsActive());
    EndAd();
    EXPECT_THAT(ads.shown, ElementsAre("ad_rewarded_investor"));
    EXPECT_FALSE(Get<Navigator>().IsAnyWindowOpened());
    EXPECT_EQ(Investor().ClaimRewards(offer), Refusal::NotAvailable);
    EXPECT_EQ(Coins(), 1'100);
    EXPECT_THAT(Stored("walletUserData"), testing::HasSubstr("1100"));
}

TEST_F(InvestorTest, AnOfferThatIsStillOpenSendsNobodyAwayWhoComesNext) {
    Start();
    const auto offer = NextOffer();
    OpenWindow();
    Play(61);
    ASSERT_TRUE(Investor().IsActive());
    EXPECT_EQ(Investor().ClaimRewards(offer), Refusal::None);
    game->tester.Press("back");
    Play(0.5f);
    EXPECT_TRUE(Investor().IsActive());
    EXPECT_EQ(Investor().ClaimRewards(*Investor().CurrentInvestorRewardData()), Refusal::None);
}

TEST_F(InvestorTest, AnOfferForCrystalsLeadsToTheShopUntilItCanBePaid) {
    Tune(R"({"rewardType": "currency_stars", "value": 80, "crystalPrice": 25})");
    Start();
    Purse(CRYSTAL).Set(24);
    NextOffer();
    OpenWindow();
    Tap("Claim");
    Play(0.5f);
    EXPECT_TRUE(Get<Navigator>().TryGetTopScreen<IShopWindow>());
    Purse(CRYSTAL).Set(30);
    Get<Navigator>().Back();
    Play(0.5f);
    Tap("Claim");
    EXPECT_EQ(Purse(CRYSTAL).Count(), 5);
    EXPECT_EQ(Purse(STAR).Count(), 80);
    EXPECT_FALSE(Investor().IsActive());
}

TEST_F(InvestorTest, TheWindowCountsTheBonusInAndAdvertisesTheItemThatHelpsMost) {
    Start();
    Item("InvestorMoneyBonus").LevelUp();
    Get<Scope>().Start(Get<Navigator>().Show<InvestorWindow>(InvestorRewardData{
        .ActiveRewardsWithBonus = {{COIN, 1'200}, {CRYSTAL, 1}}, .ActiveCoinBonus = 1.2f, .ActiveCrystalBonus = 1}));
    Play(0.5f);
    EXPECT_EQ(TextOf("currency_coins/Amount"), "1000");
    EXPECT_THAT(TextOf("currency_coins/Bonus"), testing::HasSubstr("200"));
    EXPECT_FALSE(Sees("currency_crystals/Bonus"));
    Play(2);
    EXPECT_EQ(TextOf("currency_coins/Amount"), "1200");

    EXPECT_EQ(TextOf("PurchasePanel/Name"), "Briefcase");
    RaiseToTop("InvestorCrystalsChance");
    EXPECT_EQ(TextOf("PurchasePanel/Name"), "Calculator");
    Tap("GetItem");
    Play(0.5f);
    EXPECT_TRUE(Get<Navigator>().TryGetTopScreen<IItemOfferWindow>());
    Get<Navigator>().Back();
    RaiseToTop("InvestorMoneyBonus");
    Play(0.5f);
    EXPECT_FALSE(Sees("PurchasePanel"));
    Tap("Item1");
    Play(0.5f);
    EXPECT_TRUE(Get<Navigator>().TryGetTopScreen<InvestorWindow>());
}

TEST_F(InvestorTest, TheAutomaticPlayerSpendsCrystalsAndTicketsButWatchesNoAd) {
    auto& level = Load();
    auto& wallet = level.Get<WalletService>();
    wallet.Accrue(PriceAward{CRYSTAL, 30}, "test");
    wallet.Accrue(PriceAward{SKIP_TICKET, 2}, "test");
    AutoPlayer player(level);
    const auto play = [&](int seconds) {
        for (; seconds > 0; --seconds) player.DoSomething(), level.Play(1);
    };
    play(10);
    EXPECT_TRUE(level.Get<BoosterFeature>().IsActiveSpeedBoost() && level.Get<BoosterFeature>().IsActiveMultiplier());
    play(300);
    EXPECT_THAT(player.Deeds(),
                Contains(testing::Field(&AutoPlayer::Deed::what, testing::HasSubstr("investor"))).Times(1));
    EXPECT_LT(wallet.GetAmount(CRYSTAL), 25);
}

TEST(InvestorTuning, AUselessListGivesWayToTheShippedOne) {
    TemporaryFolder folder;
    const Files files(folder.Path());
    for (auto tuned : {"{\"rewardInfo\": []}", "{\"rewardInfo\": [{\"rewardType\": \"logs\", \"value\": 3}]}", "{["}) {
        auto config = BuiltInConfig(files);
        config.investorInfoJson = tuned;
        Log::Capture log;
        LevelWithoutWindow level("Level 1", files, GameSettings::Load(files), config);
        EXPECT_TRUE(log.Contains("investorInfoJson"));
        EXPECT_EQ(level.Get<InvestorFeature>().TotalLifetime(), 30);
    }
}

}  // namespace
}  // namespace mapwright
