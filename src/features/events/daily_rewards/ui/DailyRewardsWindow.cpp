#include "features/events/daily_rewards/ui/DailyRewardsWindow.h"

#include "features/events/daily_rewards/DailyRewardsFeature.h"
#include "features/events/daily_rewards/DailyRewardsTexts.h"
#include "features/events/daily_rewards/ui/DailyRewardPanel.h"
#include "features/events/daily_rewards/ui/QuestsPanel.h"
#include "services/core/ids/GuideNames.h"
#include "services/core/lifecycle/GuideStatus.h"
#include "shell/ui/TabButton.h"
#include "shell/ui/WindowKit.h"

namespace mapwright {
namespace {

using enum DailyRewardsPage;

struct PageRow {
    DailyRewardsPage page;
    std::string_view panel, button, titleKey;
};

constexpr std::array<PageRow, 3> pages{{
    {DailyQuests, "DailyQuests", "DailyQuestsButton", Constants::Localization::DailyRewards::DAILY_QUESTS_HEADER},
    {WeeklyQuests, "WeeklyQuests", "WeeklyQuestsButton", Constants::Localization::DailyRewards::WEEKLY_QUESTS_HEADER},
    {Calendar, "DailyRewards", "DailyRewardsButton", Constants::Localization::DailyRewards::DAILY_REWARD_HEADER},
}};

constexpr const PageRow& RowOf(DailyRewardsPage page) { return pages.at(static_cast<std::size_t>(page)); }

}  // namespace

DailyRewardsWindow::DailyRewardsWindow(Node& view, DailyRewardsFeature& feature, const GuideStatus& guides)
    : Window(view), feature_(feature), guides_(guides) {}

Node& DailyRewardsWindow::ButtonOf(DailyRewardsPage page) const { return node.Find(RowOf(page).button); }

QuestsPanel& DailyRewardsWindow::DailyQuestsPanel() const { return node.Find<QuestsPanel>(RowOf(DailyQuests).panel); }

void DailyRewardsWindow::OnFocus() {
    for (auto& row : pages)
        focused.Add(ButtonOf(row.page).Get<Button>().Clicked.Connect([this, page = row.page] { ShowPage(page); }));
    focused.Add(Loop::Current().On(StepPhase::LateTick, [this] { ShowBadges(); }));
    ShowBadges();
    ShowPage(PageToOpen());
}

DailyRewardsPage DailyRewardsWindow::PageToOpen() const {
    if (!guides_.IsGuideComplete(DAILY_REWARDS_GUIDE)) return DailyQuests;
    if (opening_ == DailyRewardsOpening::AtCalendar || feature_.dailyRewardManager.CanClaimReward()) return Calendar;
    auto& waiting = feature_.notificationManager;
    return waiting.DailyQuestsNotificationsCount() == 0 && waiting.WeeklyQuestsNotificationsCount() > 0 ? WeeklyQuests
                                                                                                        : DailyQuests;
}

// The page stays up to date while another window lies over this one.
void DailyRewardsWindow::ShowPage(DailyRewardsPage page) {
    page_ = page;
    showingPage_.End();
    showingPage_ = Scope();
    showingPage_.EndWith(shown);
    for (auto& row : pages) {
        node.Find(row.panel).SetActive(row.page == page);
        SetTabActive(ButtonOf(row.page), row.page == page);
    }
    node.Find<Text>("Title").SetKey(RowOf(page).titleKey);

    auto& panel = node.Find(RowOf(page).panel);
    if (page == Calendar) {
        panel.Get<DailyRewardPanel>().Show(showingPage_);
        showingPage_.Start(panel.Get<DailyRewardPanel>().ScrollOnTop());
    } else {
        auto& quests = page == DailyQuests ? feature_.dailyQuestsManager : feature_.weeklyQuestsManager;
        panel.Get<QuestsPanel>().Show(quests, showingPage_);
        showingPage_.Start(panel.Get<QuestsPanel>().ScrollOnTop());
    }
}

void DailyRewardsWindow::ShowBadges() {
    auto& waiting = feature_.notificationManager;
    const std::array counts{waiting.DailyQuestsNotificationsCount(), waiting.WeeklyQuestsNotificationsCount(),
                            waiting.DailyRewardNotificationsCount()};
    for (std::size_t index = 0; index < pages.size(); ++index)
        if (std::exchange(badges_.at(index), counts.at(index)) != counts.at(index))
            ButtonOf(pages.at(index).page).Find<Badge>("Badge").SetCount(counts.at(index));
}

}  // namespace mapwright
