#include <gmock/gmock.h>

#include "RealGame.h"
#include "engine/nodes/Canvas.h"
#include "engine/nodes/Stage.h"
#include "engine/widgets/Visuals.h"
#include "features/guides/GuideManager.h"
#include "services/core/ids/GuideNames.h"
#include "services/core/ids/ResourceIds.h"
#include "services/core/texts/HintTexts.h"
#include "services/core/texts/LocalizationKeys.h"
#include "shell/ui/FlyResourceController.h"
#include "shell/ui/GenericMessageWindow.h"
#include "shell/ui/HintPopupService.h"
#include "shell/ui/UiComposer.h"

namespace mapwright {
namespace {

using testing::ElementsAre;

struct Stall : Window {
    using Window::Window;
};
struct Village : Window {
    using Window::Window;
};
struct Welcome : Window {
    using Window::Window;
};
struct Street : Window {
    using Window::Window;
};

class UiTest : public testing::Test, protected RealGame {
protected:
    UiTest() : RealGame(InstallTestWindows, {}, OnlyGuides({INVENTORY_GUIDE})) { Get<WalletService>().Coin().Set(0); }
    static void InstallTestWindows(Container& services) {
        const auto kinds = [](auto... kind) { return std::vector<ResourceKind>{kind...}; };
        using enum ResourceKind;
        BindWindow<Stall>(services, "Stall", {.layout = "Styles/Window", .bars = kinds(Coin, Crystal, Star)});
        BindWindow<Village>(services, "Village",
                            {.layout = "Styles/Window", .hidesHud = true, .bars = kinds(Hammer, Potion)});
        BindWindow<Street>(services, "Street", {.layout = "Styles/Card", .parent = "Village"});
        BindWindow<Welcome>(services, "Welcome", {.layout = "Styles/Window", .locksCurrencyBars = true});
    }

    template <class T, class... Data>
    void Open(Data... data) {
        scope.Start([](Navigator& navigator, Data... data) -> Flow<> {
            co_await navigator.ShowWindow<T>(std::move(data)...);
        }(Get<Navigator>(), std::move(data)...));
        tester.Run(0.5f);
    }
    std::vector<std::string> Bars() {
        std::vector<std::string> shown;
        Get<UiHierarchyProvider>().currencyContainer.ForEach<CurrencyBar>([&](CurrencyBar& bar) {
            if (bar.node.Active()) shown.push_back(bar.node.name + " " + bar.node.Find<Text>("Amount").text);
        });
        return shown;
    }

    Scope scope;
};

TEST_F(UiTest, BarsShowTheWalletAsTheTopWindowWants) {
    EXPECT_THAT(Bars(), ElementsAre("Coin 0", "Crystal 0"));
    Get<WalletService>().Accrue(PriceAward{ResourceId(Constants::UserResource::COIN), 12345}, "test");
    EXPECT_THAT(Bars(), ElementsAre("Coin 12.3K", "Crystal 0"));
    Open<Stall>();
    EXPECT_THAT(Bars(), ElementsAre("Coin 12.3K", "Crystal 0", "Star 0"));
    auto& interface = Get<UiHierarchyProvider>();
    EXPECT_TRUE(interface.hud.Active());
    EXPECT_FALSE(interface.backHud.Active());
    Open<Village>();
    EXPECT_THAT(Bars(), ElementsAre("Hammer 0", "Potion 0"));
    EXPECT_FALSE(interface.hud.Active());
    Open<Welcome>();
    EXPECT_FALSE(interface.hud.Active()) << "the village still lies below";
    Get<Navigator>().CloseAll();
    EXPECT_THAT(Bars(), ElementsAre("Coin 12.3K", "Crystal 0"));
    EXPECT_TRUE(interface.hud.Active());
    EXPECT_TRUE(interface.backHud.Active());
}

TEST_F(UiTest, ABarOpensForAGainThatFliesToIt) {
    Get<GuideManager>().TrySkipGuide(INVENTORY_GUIDE);  // the shop opens
    Open<Village>();
    Get<FlyResourceController>().FlyFrom({500, 600}, Constants::UserResource::CRYSTAL);
    tester.Run(1);
    EXPECT_THAT(Bars(), ElementsAre("Crystal 0", "Hammer 0", "Potion 0"));
    EXPECT_FALSE(tester.CanSee("Crystal/Plus"));
    tester.Tap("Crystal");
    EXPECT_TRUE(Get<Navigator>().TryGetTopScreen<Village>());
    tester.Run(1.5f);
    EXPECT_THAT(Bars(), ElementsAre("Hammer 0", "Potion 0"));
}

TEST_F(UiTest, BarsLeadToTheShopOnceThereIsOne) {
    auto& navigator = Get<Navigator>();
    tester.Tap("Coin");
    EXPECT_FALSE(navigator.IsAnyWindowOpened());
    Get<GuideManager>().TrySkipGuide(INVENTORY_GUIDE);
    auto& plus = tester.Find("Coin/Plus");
    EXPECT_TRUE(plus.Active());
    {
        const CanvasLock lesson(plus.GetStage());
        tester.Run(0.1f);
        EXPECT_LT(plus.alpha, 1) << "it doesn't answer";
    }
    tester.Run(0.1f);
    EXPECT_EQ(plus.alpha, 1);

    Open<Welcome>();
    tester.Tap("Coin");
    EXPECT_EQ(navigator.TryGetTopScreen<IShopWindow>(), nullptr);
    navigator.CloseAll();

    tester.Tap("Coin");
    tester.Run(0.2f);
    tester.Tap("Crystal");
    tester.Run(0.2f);
    EXPECT_TRUE(navigator.TryGetTopScreen<IShopWindow>());
    navigator.Back();
    EXPECT_FALSE(navigator.IsAnyWindowOpened());
}

TEST_F(UiTest, AHintPointsAtItsPlaceUntilTheNextTouch) {
    auto& hints = Get<HintPopupService>();
    auto& canvas = Get<UiHierarchyProvider>().guideCanvas;
    hints.Show("", Vec2{500, 500});
    EXPECT_FALSE(canvas.TryFind("HintPopup"));

    auto& bar = tester.Find("Coin");
    hints.Show(Constants::Localization::Hint::NOT_ENOUGH_CURRENCY, bar);
    auto& popup = canvas.Find("HintPopup");
    EXPECT_EQ(popup.StagePoint().y, bar.StageBounds().y + bar.StageBounds().height);
    tester.Run(1);
    hints.Show(Constants::Localization::Hint::ADS_NOT_AVAILABLE, Vec2{1070, 900});
    const auto bubble = popup.Find("Bubble").StageBounds();
    EXPECT_LE(bubble.x + bubble.width, 1080);
    tester.Run(1.6f);
    EXPECT_TRUE(popup.Active()) << "it began anew";
    tester.Run(0.2f);
    EXPECT_FALSE(popup.Active());

    hints.Show(Constants::Localization::Hint::ADS_NOT_AVAILABLE, Vec2{500, 900});
    tester.Run(0.2f);
    tester.Tap({100, 100});
    EXPECT_FALSE(popup.Active());
}

TEST_F(UiTest, AMessageActsOnceHoweverOftenItCameToTheFocus) {
    int agreed = 0, closed = 0;
    const GenericMessageWindow::Data question{"generic_message_confirmation",
                                              "not_enough_currency",
                                              "offline_earnings_popup_button_claim",
                                              "",
                                              [&] { ++agreed; },
                                              [&] { ++closed; }};
    Open<GenericMessageWindow>(question);
    EXPECT_EQ(tester.Find("Ok/Label").Get<Text>().text, "Claim");
    EXPECT_EQ(tester.Find("Cancel/Label").Get<Text>().text, "Cancel");
    Open<Welcome>();
    Get<Navigator>().Back();
    tester.Run(0.5f);
    tester.Tap("Ok");
    EXPECT_EQ(agreed, 1);
    EXPECT_FALSE(Get<Navigator>().IsAnyWindowOpened());

    tester.Run(0.5f);
    Open<GenericMessageWindow>(question);
    tester.Tap("Cancel");
    tester.Run(0.5f);
    EXPECT_EQ(closed, 1);
    Open<GenericMessageWindow>(GenericMessageWindow::Data{"generic_message_confirmation", "not_enough_currency"});
    EXPECT_THROW(tester.Find("ButtonBlock"), Commands::Error);
    tester.Press("back");
    EXPECT_TRUE(Get<Navigator>().IsAnyWindowOpened());
    tester.Tap("Close");
    EXPECT_EQ(closed, 1);
    EXPECT_FALSE(Get<Navigator>().IsAnyWindowOpened());
}

TEST_F(UiTest, TheXClosesAWindowWithItsPageAndNoOther) {
    Open<Welcome>();
    Open<Street>();
    tester.Tap("Close");
    tester.Run(0.5f);
    EXPECT_TRUE(Get<Navigator>().TryGetTopScreen<Welcome>());
    tester.Tap("Close");
    EXPECT_FALSE(Get<Navigator>().IsAnyWindowOpened());
}

TEST_F(UiTest, AMessageRightAfterAnotherHasItsOwnButtons) {
    auto askTwice = [](Navigator& navigator) -> Flow<> {
        GenericMessageWindow::Data question{"generic_message_confirmation", "not_enough_currency",
                                            "offline_earnings_popup_button_claim", "offer_popup_sale", [] {}};
        co_await navigator.Show<GenericMessageWindow>(question);
        question.okLabelKey = question.cancelLabelKey = "";
        co_await navigator.Show<GenericMessageWindow>(question);
    };
    Scope scope;
    scope.Start(askTwice(Get<Navigator>()));
    tester.Run(0.5f);
    EXPECT_EQ(tester.Find("Ok/Label").Get<Text>().text, "Claim");
    tester.Tap("Ok");
    tester.Run(0.5f);
    EXPECT_EQ(tester.Find("Ok/Label").Get<Text>().text, "OK");
    EXPECT_EQ(tester.Find("Cancel/Label").Get<Text>().text, "Cancel");
}

}  // namespace
}  // namespace mapwright
