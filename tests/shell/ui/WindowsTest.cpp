#include <gmock/gmock.h>

#include "RealGame.h"
#include "engine/widgets/Buttons.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Visuals.h"
#include "services/core/ids/ContentNames.h"
#include "services/wrapper/LocalizationManager.h"
#include "shell/overlays/BuildingPopup.h"
#include "shell/ui/Navigator.h"
#include "shell/ui/UiHierarchyProvider.h"
#include "world/economy/OpenHexCommand.h"

namespace mapwright {
namespace {

struct Device {
    std::string name;
    int width, height;
    SystemLanguage language = SystemLanguage::English;
    friend void PrintTo(const Device& device, std::ostream* out) { *out << device.name; }
};

class WindowsTest : public testing::TestWithParam<Device>, protected RealGame {
protected:
    WindowsTest() : RealGame({}, {.width = GetParam().width, .height = GetParam().height}) {
        Get<LocalizationManager>().OverrideSystemLanguage(GetParam().language);
    }

    void ExpectReadable(const Text& text) {
        const auto where = text.node.Path() + ": " + text.text;
        const bool isKnown = Get<LocalizationManager>().Has(text.Key());
        EXPECT_TRUE(text.Key().empty() || isKnown) << text.Key() << " has no text, at " << where;
        if (text.text.empty()) return;
        EXPECT_GE(text.DrawnSize(), 28) << where;
        const auto* pill = text.node.TryGet<Shape>();
        const float round = pill ? std::min(pill->style.radius, text.node.Size().y / 2) : 0;
        EXPECT_LE(text.TextSize().x, text.node.Size().x - round + 1) << where;
        EXPECT_LE(text.TextSize().y, text.node.Size().y * 1.35f) << where;  // the lower parts of letters may stick out
    }
    // Some buttons slide in later, and some are the background of a whole window.
    bool CanBeSeen(const Node& button) {
        const Vec2 screen = application.stage.Size();
        return button.Active() && button.Size().x < screen.x &&
               Rect(0, 0, screen.x, screen.y).Contains(button.StageBounds().Center());
    }
    void ExpectOnScreen(const Node& node) {
        const auto bounds = node.StageBounds(), screen = application.stage.SafeArea();
        EXPECT_GE(bounds.x, screen.x) << node.Path();
        EXPECT_GE(bounds.y, screen.y) << node.Path();
        EXPECT_LE(bounds.x + bounds.width, screen.x + screen.width) << node.Path();
        EXPECT_LE(bounds.y + bounds.height, screen.y + screen.height) << node.Path();
    }
};

// Missing nodes, missing pictures and mistakes in layouts log warnings, which fail the test.
TEST_P(WindowsTest, EveryWindowIsWholeAndReadable) {
    auto& windows = Get<ScreenStack>();
    ASSERT_FALSE(windows.Table().empty());
    for (auto* row : windows.Table()) {
        SCOPED_TRACE(row->id);
        application.commands.Run("window " + row->id);
        tester.Run(1);
        application.stage.LayOut();
        application.Draw();
        auto& view = windows.Current()->node;
        view.ForEach<Text>([this](Text& text) {
            if (text.node.Active()) ExpectReadable(text);
        });
        view.ForEach<Button>([this](Button& button) {
            EXPECT_GE(button.node.Size().y, 96) << button.node.Path();
            if (CanBeSeen(button.node) && !button.node.FindAbove<ScrollView>()) ExpectOnScreen(button.node);
        });
        if (auto* panel = view.TryFind("Panel")) ExpectOnScreen(*panel);
        if (auto* close = view.TryFind("Close"); close && close->Active()) {
            tester.Run(1.5f);  // an offer's close button works only after a while
            if (close->place.scale.x == 0) tester.Run(2);
            tester.Tap("Close");
            EXPECT_FALSE(windows.Current() && &windows.Current()->Row() == row) << "the X does nothing";
        }
        windows.PopAll();
        tester.Run(0.5f);
    }
}

TEST_P(WindowsTest, EveryRowOfTheHudIsReadable) {
    auto& hud = Get<UiHierarchyProvider>().hud;
    for (auto* side : {"TopRow", "LeftColumn", "RightColumn", "BottomBar"}) {
        hud.Find(side).SetActive(true);
        for (auto& row : hud.Find(side).Children()) row->SetActive(true);
    }
    application.stage.LayOut();
    application.Draw();
    hud.ForEach<Text>([this](Text& text) {
        if (text.node.Active()) ExpectReadable(text);
    });
}

TEST_P(WindowsTest, EveryBuildingsPopupIsReadable) {
    application.commands.Run("grant currency_coins 1000000");
    auto& popup = Get<BuildingPopup>();
    for (auto& building : Get<Buildings>().All()) {
        Get<OpenHexCommand>().OpenHexForFree(building.hex);
        if (!popup.Open(building)) continue;
        tester.Run(0.5f);
        auto expectWhole = [&] {
            application.stage.LayOut();
            application.Draw();
            const Rect panel = popup.View().StageBounds();
            popup.View().ForEach<Text>([&](Text& text) {
                if (!text.node.Active()) return;
                ExpectReadable(text);
                const Rect bounds = text.node.StageBounds();
                EXPECT_GE(bounds.x, panel.x) << text.text;
                EXPECT_LE(bounds.x + bounds.width, panel.x + panel.width) << text.text;
            });
        };
        expectWhole();
        if (!IsProducer(building.Type())) continue;
        // The names of all other mines and factories have to fit beside as many stars.
        for (auto* part : {"Stars", "Star1", "Star2", "Star3", "LevelUpArrow"}) popup.View().Find(part).SetActive(true);
        for (auto type : {BuildingTypes::Mine, BuildingTypes::Factory})
            for (auto& kind : Get<BuildingSettingProvider>().GetAllByType(type)) {
                popup.View().Find<Text>("Name").SetKey(kind.localizationNameKey);
                expectWhole();
            }
        break;
    }
}

INSTANTIATE_TEST_SUITE_P(Devices, WindowsTest,
                         testing::Values(Device{"Phone", 1080, 1920}, Device{"TallPhone", 1080, 2340},
                                         Device{"Tablet", 1536, 2048},
                                         Device{"UkrainianPhone", 1080, 1920, SystemLanguage::Ukrainian},
                                         Device{"UkrainianTablet", 1536, 2048, SystemLanguage::Ukrainian}),
                         [](auto& device) { return device.param.name; });

}  // namespace
}  // namespace mapwright
