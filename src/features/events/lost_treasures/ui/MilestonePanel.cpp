#include "features/events/lost_treasures/ui/MilestonePanel.h"

#include "engine/device/Haptics.h"
#include "features/events/ui/Milestones.h"
#include "shell/ui/WindowKit.h"

namespace mapwright {
namespace {

constexpr float gapBetweenItems = 30;
constexpr int pulses = 3;

}  // namespace

// Shifts all milestones except the last to the right by a growing distance, so that the first ones don't overlap.
MilestoneBar::MilestoneBar(const std::vector<LostTreasuresMilestone>& milestones, float length, float gap)
    : milestones_(milestones), length_(length) {
    const auto most = static_cast<float>(milestones.back().pickaxeCount);
    for (auto& milestone : milestones) {
        const auto count = static_cast<float>(milestone.pickaxeCount);
        const auto place = static_cast<float>(positions_.size() + 1);
        positions_.push_back(length * count / most + (count == most ? 0 : gap * place));
    }
}

float MilestoneBar::FillAmount(Amount spent) const {
    const auto most = static_cast<float>(milestones_.back().pickaxeCount);
    float fill = 0;
    Amount previous = 0;
    for (std::size_t index = 0; index < milestones_.size(); ++index) {
        const Amount next = milestones_[index].pickaxeCount;
        if (spent < next)
            return fill + (1 - fill) * static_cast<float>(next) / most *
                              (static_cast<float>(spent - previous) / static_cast<float>(next - previous));
        fill = positions_[index] / length_;
        previous = next;
    }
    return 1;
}

MilestonePanel::MilestonePanel(Node& view, LostTreasuresMilestoneService& milestones, Anchors& anchors,
                               Haptics& haptics)
    : Window(view),
      milestones_(milestones),
      anchors_(anchors),
      haptics_(haptics),
      milestoneTemplate_(view.Find("Milestone")) {}

void MilestonePanel::OnShow() {
    shown.Add(milestones_.Changed.Connect([this] { UpdateView(); }));
    UpdateView();
}

void MilestonePanel::UpdateView() {
    auto& bar = node.Find<RoundedProgressBar>("Bar");
    const MilestoneBar places(milestones_.Milestones(), bar.node.Size().x, gapBetweenItems);
    bar.SetFillAmount(places.FillAmount(milestones_.SpendPickaxeCount()), Fill::AtOnce);
    FillList(milestoneTemplate_, milestones_.Milestones(),
             [&](Node& item, const LostTreasuresMilestone& milestone, int index) {
                 item.place.position.x = places.PositionOf(index);
                 item.Find<Text>("Count").Set(std::to_string(milestone.pickaxeCount));
                 ShowItem(item, index);
             });
}

void MilestonePanel::ShowItem(Node& item, int index) {
    const bool isClaimed = milestones_.IsMilestoneClaimed(index), isReady = milestones_.IsReadyToClaim(index);
    item.Find("Closed").SetActive(!isClaimed);
    item.Find("Open").SetActive(isClaimed);
    item.Find("Current").SetActive(isReady);
    if (isReady) item.Get<MilestoneChestAnimation>().ShowAnimation(pulses);
    auto& claim = item.Find<Button>("Claim");
    item.LifeScope().Add(claim.Clicked.Connect([this, index] { OnMilestoneClaimButtonClicked(index); }));
    if (index == 0) item.LifeScope().Add(anchors_.Add("lost_treasures_first_milestone", claim.node));
}

void MilestonePanel::OnMilestoneClaimButtonClicked(int index) {
    auto& chest = RowList::Of(milestoneTemplate_).At(index).Find("Chest");
    auto& milestones = milestones_.Milestones();
    if (milestones_.TryCollectMilestone(index, chest.StagePoint()).IsDone())
        haptics_.Play(HapticPreset::Success);
    else if (!milestones_.IsMilestoneClaimed(index))
        node.Find<MilestoneRewardsPanel>("Rewards").Show(milestones[index].chest.ConvertToRewardData(), chest,
                                                         index + 1 == std::ssize(milestones));
}

}  // namespace mapwright
