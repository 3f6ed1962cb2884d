#include "features/events/lost_treasures/ui/LostTreasuresWindow.h"

#include "features/events/lost_treasures/LostTreasuresAnalytics.h"
#include "features/events/lost_treasures/ui/LostTreasuresDiscoveryPage.h"
#include "features/events/lost_treasures/ui/LostTreasuresEventWindows.h"
#include "services/core/lifecycle/GuideStatus.h"
#include "shell/ui/CurrencyBar.h"
#include "shell/ui/SecondTaps.h"
#include "shell/ui/WindowKit.h"

namespace mapwright {
namespace {

using enum LostTreasuresPage;

constexpr float slideSeconds = 0.5f;

struct PageInfo {
    LostTreasuresPage page;
    std::string_view node;  // the page, and its tab
    std::string_view windowName;
};
constexpr std::array<PageInfo, 3> pages{{{Goals, "Goals", "LostTreasuresGoalsWindow"},
                                         {Discovery, "Discovery", "LostTreasuresDiscoveryWindow"},
                                         {Shop, "Shop", "LostTreasuresShopWindow"}}};

Node& PageOf(Node& window, const PageInfo& info) { return window.Find("Pages").Find(info.node); }
Node& TabOf(Node& window, const PageInfo& info) { return window.Find("Tabs").Find(info.node); }

}  // namespace

LostTreasuresWindow::LostTreasuresWindow(Node& view, LostTreasuresEvent& event, LostTreasuresInfo& info,
                                         LostTreasuresAnalytics& analytics, const GuideStatus& guides,
                                         Navigator& navigator)
    : Window(view), event_(event), info_(info), analytics_(analytics), guides_(guides), navigator_(navigator) {}

void LostTreasuresWindow::OnShow() {
    node.Find<Countdown>("Timer").SetEndTime(event_.EndTime);
    StartOnClick(shown, {&node.Find<Button>("Info")}, [this] { return ShowInfo(); });
    shown.Add(node.Find<CurrencyBar>("Pickaxes").OnClick.Connect([this] { ShowPage(Shop); }));
    for (auto& info : pages)
        shown.Add(TabOf(node, info).Get<Button>().Clicked.Connect([this, page = info.page] { ShowPage(page); }));
    shown.Add(Loop::Current().On(StepPhase::LateTick, [this] { Refresh(); }));

    page_.reset();
    Switch(FirstPage(), 0);
}

// There may be a stone where the player has just closed a reward, and it can cost many pickaxes.
void LostTreasuresWindow::OnFocus() { focused.Start(IgnoreTapsUnderFinger(node.Find("Excavation/Board"))); }

LostTreasuresPage LostTreasuresWindow::FirstPage() const {
    const auto& excavation = info_.record->excavationPassProgress;
    const bool isAtStart = excavation.selectedTopRewardDataIndex < 0 && excavation.stageIndex == 0;
    if (guides_.IsAnyGuideStarted() || isAtStart) return Discovery;
    if (event_.NotificationsCount(Goals) > 0) return Goals;
    const bool hasSeenShop = info_.record->eventData.isShopWindowShowedAfterReset;
    return !hasSeenShop && event_.NotificationsCount(Shop) > 0 ? Shop : Discovery;
}

void LostTreasuresWindow::ShowPage(LostTreasuresPage page) { Switch(page, slideSeconds); }

void LostTreasuresWindow::Switch(LostTreasuresPage page, float seconds) {
    auto& eventData = info_.record->eventData;
    eventData.isGoalsWindowShowedAfterReset |= page == Goals;
    eventData.isShopWindowShowedAfterReset |= page == Shop;
    if (page_ == page) return;

    // All pages from the old one to the new one are visible during the slide.
    const auto [first, last] = std::minmax({page_.value_or(page), page});
    for (auto& info : pages)
        if (info.page >= first && info.page <= last) PageOf(node, info).SetActive(true);
    page_ = page;
    for (auto& info : pages) {
        auto& tab = TabOf(node, info);
        tab.catchesTouches = info.page != page;
        tab.Find("Lit").SetActive(info.page == page);
    }
    node.Find("Pickaxes").catchesTouches = page != Shop;
    slide_ = Scope();
    slide_.EndWith(shown);
    slide_.Start(Slide(page, seconds));
}

Flow<> LostTreasuresWindow::Slide(LostTreasuresPage page, float seconds) {
    auto& strip = node.Find("Pages");
    auto move = [&strip](float left) { strip.place.anchorMin.x = left, strip.place.anchorMax.x = left + 1; };
    const auto target = static_cast<float>(static_cast<int>(Discovery) - static_cast<int>(page));
    if (seconds > 0) co_await Animate(strip, move, strip.place.anchorMin.x, target, seconds, {.ease = Ease::OutCubic});
    move(target);
    for (auto& info : pages) PageOf(node, info).SetActive(info.page == page);
    analytics_.TrackScreenOpen(pages[static_cast<std::size_t>(page)].windowName);
}

// The player can't leave while a stone is being opened.
void LostTreasuresWindow::Refresh() {
    const bool isFree = !node.Find<LostTreasuresDiscoveryPage>("Pages/Discovery").IsOpeningStone();
    node.Find("Header").catchesTouches = node.Find("Tabs").catchesTouches = isFree;
    for (auto& info : pages) TabOf(node, info).Find<Badge>("Badge").SetCount(event_.NotificationsCount(info.page));
}

Flow<> LostTreasuresWindow::ShowInfo() { co_await navigator_.ShowWindow<LostTreasuresInfoWindow>(); }

}  // namespace mapwright
