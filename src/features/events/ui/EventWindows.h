#pragma once
#include "features/events/IRuntimeEvent.h"
#include "services/core/resources/RewardData.h"
#include "shell/ui/EventRuleWindowAnimation.h"
#include "shell/ui/Window.h"

namespace mapwright {

class RewardService;

// The usual windows of timed events. An event derives its own class from each that it uses, so that lessons and the
// navigator can tell them apart, and its layout inherits from the one that is named after the class here.

// Introduces a running event and shows how much time is left.
class EventWelcomeWindow : public Window {
public:
    EventWelcomeWindow(Node& view, const IRuntimeEvent& event) : Window(view), event_(event) {}

protected:
    void OnFocus() override;
    virtual void OnStartButtonClicked() = 0;

private:
    const IRuntimeEvent& event_;
};

// Explains the event: the children of "Rows" come down one after another. A tap anywhere shows all of them at once, and
// the next tap closes the window.
class EventRuleWindow : public Window {
public:
    using Window::Window;

protected:
    void OnFocus() override;

private:
    void Hide();

    EventRuleWindowAnimation animation_;
};

// Shows the rewards that were left when an event ended, with one button that claims them all.
class ForgottenRewardsWindow : public Window {
public:
    ForgottenRewardsWindow(Node& view, const RewardService& rewards) : Window(view), rewards_(rewards) {}

protected:
    void OnFocus() override;
    virtual std::vector<RewardData> Rewards() const = 0;  // one for each kind
    virtual void Claim(Vec2 flyFrom) = 0;                 // called right after `Close`

private:
    const RewardService& rewards_;
};

}  // namespace mapwright
