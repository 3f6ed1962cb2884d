#include "CaptureGame.h"
#include "features/capture/shop/CtFreePacks.h"
#include "features/capture/shop/ui/CtShopWindow.h"
#include "services/wrapper/LocalizationManager.h"
#include "shell/ui/WindowKit.h"

namespace mapwright {
namespace {

using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

constexpr auto token = "ct_currency_roulette_token", freePack = "mapwright_ct_roulette_token_free_pack";

class CaptureShopTest : public CaptureGame {
protected:
    void OpenShop() {
        Enter();
        Tap("ShopButton");
        ASSERT_EQ(TopWindow(), "CtShopWindow");
    }
    Node& Pack(std::string_view offerId) {
        return Get<UiHierarchyProvider>().windowCanvas.Find(fmt::format("CtShopWindow/{}", offerId));
    }
    std::string ButtonOf(std::string_view offerId) { return Pack(offerId).Find<Text>("Buy/Label").text; }
    void Buy(std::string_view offerId) { Tap(fmt::format("{}/Buy", offerId)); }

    ~CaptureShopTest() override { Quit(); }

    ShownAds ads;
};

}  // namespace

TEST_F(CaptureShopTest, TheFirstFreePackIsAGiftAndTheNextCostsAnAd) {
    extra = [this](Container& scene) { scene.Give<IAdsManager>(ads); };
    OpenShop();
    EXPECT_EQ(ButtonOf(freePack), "A gift");
    EXPECT_EQ(Owned(token), 0);
    Buy(freePack);
    EXPECT_THAT(ads.shown, IsEmpty());
    EXPECT_EQ(Owned(token), 10);
    EXPECT_EQ(Owned(freePack), 4);

    EXPECT_THAT(ButtonOf(freePack), HasSubstr("sprite name=ads"));
    ads.isAvailable = false;
    Buy(freePack);
    EXPECT_EQ(Owned(token), 10);
    ads.isAvailable = true;
    Buy(freePack);
    Buy(freePack);
    EXPECT_THAT(ads.shown, ElementsAre("ad_rewarded_tokens_feature_capture_territories"));
    EXPECT_EQ(Owned(token), 10);
    ads.OnRewardedStateClose.Raise(true);
    tester->Run(1);
    EXPECT_EQ(Owned(token), 20);
    EXPECT_EQ(Owned(freePack), 3);

    // The interval continues after a kill, and ends with a gift. An ad that is already playing doesn't use that up.
    Kill();
    OpenShop();
    EXPECT_THAT(ButtonOf(freePack), HasSubstr("sprite name=ads"));
    Buy(freePack);
    SkipTime(hour);
    tester->Run(2);
    ads.OnRewardedStateClose.Raise(true);
    tester->Run(1);
    EXPECT_EQ(Owned(token), 30);
    EXPECT_EQ(ButtonOf(freePack), "A gift");
}

TEST_F(CaptureShopTest, WithoutPacksItCountsDownToTheNextDay) {
    OpenShop();
    ASSERT_TRUE(Get<WalletService>().TryWithdraw({IdToGuidConverter::GetGuid(freePack), 4}, "test"));
    Buy(freePack);
    EXPECT_EQ(Owned(freePack), 0);
    EXPECT_THAT(ButtonOf(freePack), HasSubstr("Free again in"));
    for (auto language : {SystemLanguage::Ukrainian, SystemLanguage::English}) {
        Get<LocalizationManager>().OverrideSystemLanguage(language);
        tester->Run(0.1f);
        auto& button = Pack(freePack).Find("Buy");
        EXPECT_LT(button.Find<Text>("Label").TextSize().x, button.LocalRect().width) << ButtonOf(freePack);
    }
    Buy(freePack);
    EXPECT_ANY_THROW(Do(fmt::format("buy_offer {}", freePack)));
    EXPECT_EQ(Owned(token), 10);
    SkipTime(day);
    tester->Run(2);
    EXPECT_EQ(Owned(freePack), 5);
    EXPECT_EQ(ButtonOf(freePack), "A gift");
}

TEST_F(CaptureShopTest, TicketsPayForOneFreePackAfterTheOther) {
    OpenShop();
    Buy(freePack);
    Give("currency_skip_ticket", 9);
    tester->Run(2);
    const Amount tickets = Owned("currency_skip_ticket");
    for (int pack = 0; pack < 3; ++pack) {
        Buy(freePack);
        tester->Run(0.8f);
    }
    EXPECT_EQ(tickets - Owned("currency_skip_ticket"), 3);
    EXPECT_EQ(Owned(freePack), 1);
}

TEST_F(CaptureShopTest, TokensCostCrystals) {
    OpenShop();
    const Amount before = Owned("currency_crystals");
    ASSERT_LT(before, 150);
    Give("currency_crystals", 40 - before);
    Buy("mapwright_ct_roulette_token_pack2");
    EXPECT_EQ(Owned(token), 0);
    Buy("mapwright_ct_roulette_token_pack1");
    EXPECT_EQ(Owned(token), 30);
    EXPECT_EQ(Owned("currency_crystals"), 10);
    EXPECT_EQ(TopWindow(), "CtShopWindow");
}

}  // namespace mapwright
