#include "features/rewards/ui/CardRevealWindow.h"

#include "engine/widgets/Buttons.h"

namespace mapwright {
namespace {

constexpr float timeBeforeNextCard = 4.7f;

}  // namespace

void CardRevealWindow::OnShow() {
    Cards().RemoveChildren();
    node.Find("ContinueHint").SetActive(false);
    shown.Add(Taps().Connect([this] { CompleteSequence(); }));
    shown.Add(node.Find<Button>("Skip").Clicked.Connect([this] { OnSkip(); }));
    shown.Start(Present());
}

Event<>& CardRevealWindow::Taps() { return node.Find<Button>("ClickObject").Clicked; }

Flow<> CardRevealWindow::Play(Tween sequence) {
    currentSequence_ = sequence;
    co_await sequence;
}

Flow<> CardRevealWindow::Rest() {
    auto& hint = node.Find("ContinueHint");
    hint.SetActive(true);
    hint.alpha = 0;
    Animate(hint, hint.alpha, 1, 0.3f);
    co_await Any(Taps().Next(), Seconds(timeBeforeNextCard));
    while (State() == ScreenState::Blur) co_await NextFrame();
    hint.SetActive(false);
}

}  // namespace mapwright
