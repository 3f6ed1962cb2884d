#pragma once
#include "features/events/IRuntimeEvent.h"
#include "services/core/resources/RewardData.h"
#include "shell/ui/EventRuleWindowAnimation.h"
#include "shell/ui/Window.h"

namespace mapwright {

class RewardService;

// The windows that every timed event has. An event derives a class from each, so that lessons and the navigator can
// tell them apart, and its layout begins with the one of the same name.

// Introduces an event that runs, with the time that is left.
class EventWelcomeWindow : public Window {
public:
    EventWelcomeWindow(Node& view, const IRuntimeEvent& event) : Window(view), event_(event) {}

protected:
    void OnFocus() override;
    virtual void OnStartButtonClicked() = 0;

private:
    const IRuntimeEvent& event_;
};

// The children of "Rows" come down one after another. A tap anywhere shows all of them; the next one closes.
class EventRuleWindow : public Window {
public:
    using Window::Window;

protected:
    void OnFocus() override;

private:
    void Hide();

    EventRuleWindowAnimation animation_;
};

// What was left when an event ended, and the one button that takes it.
class ForgottenRewardsWindow : public Window {
public:
    ForgottenRewardsWindow(Node& view, const RewardService& rewards) : Window(view), rewards_(rewards) {}

protected:
    void OnFocus() override;
    virtual std::vector<RewardData> Rewards() const = 0;  // one for each kind
    virtual void Claim(Vec2 flyFrom) = 0;                 // the window has closed

private:
    const RewardService& rewards_;
};

}  // namespace mapwright
