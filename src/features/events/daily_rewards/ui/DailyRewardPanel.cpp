#include "features/events/daily_rewards/ui/DailyRewardPanel.h"

#include "engine/device/Haptics.h"
#include "engine/widgets/Groups.h"
#include "features/events/daily_rewards/DailyRewardsFeature.h"
#include "features/events/daily_rewards/DailyRewardsTexts.h"
#include "services/core/catalogues/ColorSettings.h"
#include "shell/ui/RewardItemIcon.h"
#include "shell/ui/StateView.h"
#include "shell/ui/UiExtensions.h"
#include "shell/ui/WindowKit.h"

namespace mapwright {

namespace Texts = Constants::Localization::DailyRewards;

DailyRewardPanel::DailyRewardPanel(Node& owner, DailyRewardsFeature& feature, const RewardService& rewards,
                                   Haptics& haptics)
    : Component(owner), calendar_(feature.dailyRewardManager), rewards_(rewards), haptics_(haptics) {}

void DailyRewardPanel::Show(Scope& scope) {
    SetupDailyRewards();
    scope.Add(calendar_.DailyRewardClaimed.Connect([this] { UpdateView(); }));
    scope.Add(calendar_.OnDailyRewardResetAlarmClockComplete.Connect([this] { SetupDailyRewards(); }));
    auto& claimButton = node.Find<Button>("Claim");
    scope.Add(
        claimButton.Clicked.Connect([this, &claimButton] { Claim(calendar_.ReadyToCollect(), claimButton.node); }));
    auto& topButton = node.Find<Button>("TopReward");
    scope.Add(topButton.Clicked.Connect([this, &topButton] {
        if (auto* top = calendar_.TopReward()) Claim({*top}, topButton.node);
    }));
}

void DailyRewardPanel::SetupDailyRewards() {
    FillList(node.Find("Day"), calendar_.Days(), [this](Node& cell, const DailyReward& day) { ShowDay(cell, day); });
    WidenLastDay();
    ShowTopReward();
    UpdateView();
}

void DailyRewardPanel::ShowDay(Node& cell, const DailyReward& day) {
    cell.Find<RewardItemIcon>("Picture").SetVisuals(rewards_.GetInfo(day.reward));
    cell.Find<Text>("Amount").Set(fmt::format("x{}", ToKFormat(day.reward.Amount)));
    cell.Find<Text>("Number").SetKey(Texts::DAILY_REWARD_DAY, {std::to_string(calendar_.CycledDayIndex() + day.day)});
    cell.LifeScope().Add(cell.Get<Button>().Clicked.Connect([this, &cell, day] { Claim({day}, cell); }));
}

// The last day, with the best gift of the page, fills the rest of its row.
void DailyRewardPanel::WidenLastDay() {
    constexpr Color white, gold = Color::FromHex(0xFFE08A);
    const auto& grid = node.Find<Grid>("Days/Content");
    const float step = grid.cell.x + grid.spacing.x;
    const int columns = static_cast<int>((grid.node.Size().x + grid.spacing.x) / step);
    const int count = static_cast<int>(calendar_.Days().size()), before = columns > 0 ? (count - 1) % columns : 0;
    for (int index = 0; index < count; ++index) {
        auto& cell = CellAt(index);
        cell.ignoresLayout = index == count - 1 && before > 0;
        cell.Get<Shape>().style.fill = cell.ignoresLayout ? gold : white;
        if (!cell.ignoresLayout) continue;
        cell.place.anchorMin = cell.place.anchorMax = cell.place.pivot = {1, 0};
        cell.place.position = {};
        cell.place.size = {step * static_cast<float>(columns - before) - grid.spacing.x, grid.cell.y};
    }
}

void DailyRewardPanel::ShowTopReward() {
    auto& header = node.Find("TopReward");
    auto* top = calendar_.TopReward();
    header.SetActive(top != nullptr);
    if (!top) return;
    const auto info = rewards_.GetInfo(top->reward);
    const auto color = ColorSettings::headerColors.at(static_cast<std::size_t>(info.rarity.value_or(Rarity::Common)));
    const auto name = Localized(rewards_.GetRewardNameKey(top->reward.Guid));
    header.Find<RewardItemIcon>("Picture").SetVisuals(info);
    header.Find<Text>("Amount").Set(fmt::format("x{}", ToKFormat(top->reward.Amount)));
    header.Find<Text>("Description")
        .SetKey(Texts::DAILY_REWARD_DESCRIPTION, {std::to_string(calendar_.CycledDayIndex() + top->day),
                                                  fmt::format("<color=#{:06X}>{}</color>", color, name)});
}

void DailyRewardPanel::UpdateView() {
    for (std::size_t index = 0; auto& day : calendar_.Days()) {
        const auto state = calendar_.IsTaken(day)            ? "Collected"
                           : calendar_.IsReadyToCollect(day) ? "Current"
                                                             : "Future";
        CellAt(index++).Get<StateView>().SetCurrent(state);
    }
    node.Find("Claim").interactable = calendar_.CanClaimReward();
}

void DailyRewardPanel::Claim(const std::vector<DailyReward>& days, const Node& flyOrigin) {
    if (calendar_.TryClaimReward(days, flyOrigin.StagePoint()).IsDone()) haptics_.Play(HapticPreset::Success);
}

Flow<> DailyRewardPanel::ScrollOnTop() {
    constexpr float averageSpeed = 1000;
    const int day = calendar_.CurrentDay();
    auto* today = day > 0 ? &CellAt(static_cast<std::size_t>(day - 1)) : nullptr;
    return ScrollToRow(node.Find<ScrollView>("Days"), today, node.Find("FirstItemAnchor"), averageSpeed);
}

Node& DailyRewardPanel::CellAt(std::size_t index) { return RowList::Of(node.Find("Day")).At(static_cast<int>(index)); }

}  // namespace mapwright
