#pragma once
#include "shell/ui/Window.h"

namespace mapwright {

class DailyRewardsFeature;
class GuideStatus;
class QuestsPanel;

enum class DailyRewardsPage { DailyQuests, WeeklyQuests, Calendar };
enum class DailyRewardsOpening { WhereSomethingWaits, AtCalendar };

// A window with three pages: the daily quests, the weekly quests and the calendar of gifts.
class DailyRewardsWindow : public Window {
public:
    DailyRewardsWindow(Node& view, DailyRewardsFeature& feature, const GuideStatus& guides);
    void SetData(DailyRewardsOpening opening) { opening_ = opening; }
    static DailyRewardsOpening Sample() { return DailyRewardsOpening::WhereSomethingWaits; }

    bool IsPageShown(DailyRewardsPage page) const { return page == page_; }
    Node& ButtonOf(DailyRewardsPage page) const;
    QuestsPanel& DailyQuestsPanel() const;

private:
    void OnFocus() override;
    DailyRewardsPage PageToOpen() const;
    void ShowPage(DailyRewardsPage page);
    void ShowBadges();

    DailyRewardsFeature& feature_;
    const GuideStatus& guides_;
    DailyRewardsOpening opening_ = DailyRewardsOpening::WhereSomethingWaits;
    DailyRewardsPage page_ = DailyRewardsPage::DailyQuests;
    std::array<int, 3> badges_{};
    Scope showingPage_;
};

}  // namespace mapwright
