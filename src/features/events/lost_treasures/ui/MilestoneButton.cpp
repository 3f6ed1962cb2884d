#include "features/events/lost_treasures/ui/MilestoneButton.h"

#include "features/events/lost_treasures/LostTreasuresMilestoneService.h"
#include "features/events/lost_treasures/LostTreasuresTexts.h"
#include "features/events/lost_treasures/ui/MilestonePanel.h"
#include "features/events/ui/Milestones.h"
#include "shell/ui/WindowKit.h"

namespace mapwright {
namespace {

constexpr int pulses = 3;

}  // namespace

void MilestoneButton::OnActivated() {
    auto& scope = node.ActiveScope();
    scope.Add(milestones_.Changed.Connect([this] { UpdateView(); }));
    StartOnClick(scope, {&node.Get<Button>()}, [this] { return navigator_.Show<MilestonePanel>(); });
    UpdateView();
}

void MilestoneButton::UpdateView() {
    const int next = milestones_.FirstUnclaimedIndex();
    auto& progress = node.Find<Text>("Progress");
    if (next < 0)
        progress.SetKey(Constants::Localization::LostTreasures::MILESTONES_COMPLETED);
    else
        progress.Set(fmt::format("{}/{}", ToKFormat(milestones_.SpendPickaxeCount()),
                                 ToKFormat(milestones_.Milestones()[next].pickaxeCount)));
    SetAvailable(milestones_.IsReadyToClaim(next));
}

void MilestoneButton::SetAvailable(bool isAvailable) {
    node.Find("Available").SetActive(isAvailable);
    auto& chest = node.Get<MilestoneChestAnimation>();
    if (isAvailable)
        chest.ShowAnimation(pulses);
    else
        chest.Stop();
}

}  // namespace mapwright
