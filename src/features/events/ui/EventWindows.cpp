#include "features/events/ui/EventWindows.h"

#include "features/events/ui/BattlePassWindowRewardElement.h"
#include "shell/ui/WindowKit.h"

namespace mapwright {

void EventWelcomeWindow::OnFocus() {
    node.Find<Countdown>("Timer").SetEndTime(event_.EndTime);
    focused.Add(node.Find<Button>("Start").Clicked.Connect([this] { OnStartButtonClicked(); }));
}

void EventRuleWindow::OnFocus() {
    auto& closeButton = node.Find("Continue");
    for (auto* button : {&closeButton, &node.Find("Backdrop")})
        focused.Add(button->Get<Button>().Clicked.Connect([this] { Hide(); }));
    std::vector<Node*> rows;
    for (auto& row : node.Find("Rows").Children()) rows.push_back(row.get());
    animation_.StartShowAnimation(rows, closeButton);
}

void EventRuleWindow::Hide() {
    if (animation_.AnimationSequence.IsPlaying())
        animation_.Complete();
    else
        Close();
}

// Refills the list on each focus, since the next event may have ended while the window was open.
void ForgottenRewardsWindow::OnFocus() {
    ShowRewards(node.Find("Cell"), Rewards(), rewards_);
    focused.Add(node.Find<Button>("Claim").Clicked.Connect([this] {
        Close();
        Claim(node.StagePoint());
    }));
}

}  // namespace mapwright
