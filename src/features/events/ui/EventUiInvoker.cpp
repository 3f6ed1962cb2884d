#include "features/events/ui/EventUiInvoker.h"

#include "services/persistence/GameStateDataLayer.h"
#include "shell/ui/FreeScreen.h"
#include "shell/ui/StateView.h"
#include "shell/ui/UiExtensions.h"
#include "shell/ui/WindowKit.h"

namespace mapwright {
namespace {

// Updates the button from its invoker, in every frame while it is on the screen.
class EventHudButton : public Component {
public:
    EventHudButton(Node& owner, const EventUiInvoker& invoker) : Component(owner), invoker_(invoker) {}

    void OnActivated() override {
        Refresh();
        node.ActiveScope().Add(Loop::Current().On(StepPhase::LateTick, [this] { Refresh(); }));
    }

private:
    void Refresh() {
        node.Get<StateView>().SetCurrent(invoker_.HudFace());
        if (const auto time = invoker_.HudTime(); std::exchange(shownTime_, time) != time)
            node.Find<Countdown>("Timer").SetEndTime(time);
        if (const int count = invoker_.HudMarker(); std::exchange(shownCount_, count) != count) UpdateMarker(count);
    }

    void UpdateMarker(int count) {
        node.Find<Badge>("Badge").SetCount(count);
        auto& face = node.Find("Face");
        if (count < 1) {
            scaleTween_.Complete();
        } else if (!scaleTween_.IsPlaying()) {
            Tween::StopAllOf(face);
            face.place.scale = {1, 1};
            scaleTween_ = CreateBounceAnimation(face, 1.1f);
        }
    }

    const EventUiInvoker& invoker_;
    std::optional<std::int64_t> shownTime_;
    int shownCount_ = 0;
    Tween scaleTween_;
};

}  // namespace

EventUiInvoker::EventUiInvoker(const IRuntimeEvent& event, std::optional<WelcomePriority> priority,
                               const Services& services)
    : navigator(services.navigator),
      screen(services.screen),
      event_(event),
      priority_(priority),
      features_(services.features),
      gameState_(services.gameState) {
    scope.EndWith(services.scene);
    scope.Add(features_.FeatureDisable.Connect([this](IGameplayFeature& feature) {
        if (&feature != &event_) return;
        OnEventFinished();
        TryInvokeForgottenRewardsWindow();
    }));
}

std::optional<WelcomePriority> EventUiInvoker::PriorityFor(const IGameplayFeature& feature) const {
    return &feature == &event_ ? priority_ : std::nullopt;
}

void EventUiInvoker::AddHudButton(Hud& hud, HudRow row, Container& services) {
    row.shown = [this] { return IsHudButtonShown(); };
    row.click = [this] { OnHudButtonClicked(); };
    hudButton = hud.Add(row, services);
    hudButton->Add<EventHudButton>(*this);
    RedrawHudButton();
}

// A player who has seen this run's welcome isn't greeted again, even if they closed it or saw it in the event's lesson.
bool EventUiInvoker::MayGreet() const {
    if (HasUnclaimedRewards()) return true;
    const auto greeted = gameState_.notes->greetedEvents.find(event_.Id());
    const bool isGreeted = greeted != gameState_.notes->greetedEvents.end() && greeted->second == event_.StartTime;
    return IsEventActive() && !isGreeted && MayWelcome();
}

void EventUiInvoker::InvokeWelcomeWindow() {
    if (HasUnclaimedRewards())
        TryInvokeForgottenRewardsWindow();
    else if (MayGreet())
        Welcome();
}

void EventUiInvoker::OnHudButtonClicked() {
    if (HasUnclaimedRewards())
        TryInvokeForgottenRewardsWindow();
    else if (IsIntroduced())
        scope.Start(ShowMainWindow());
    else
        Welcome();
}

void EventUiInvoker::Welcome() {
    gameState_.notes->greetedEvents.insert_or_assign(std::string(event_.Id()), event_.StartTime);
    scope.Start(ShowWelcomeWindow());
}

void EventUiInvoker::TryInvokeForgottenRewardsWindow() {
    if (HasUnclaimedRewards() && forgottenRewards_.IsOver())
        forgottenRewards_ = scope.Start(AwaitTurnOfForgottenRewards());
}

// This may be called while a window is closing, so it first waits for any window that follows.
Flow<> EventUiInvoker::AwaitTurnOfForgottenRewards() {
    co_await AwaitWhatFollows(navigator);
    if (co_await screen.AwaitTurn(Interruption::Payment, [this] { return HasUnclaimedRewards(); }))
        co_await ShowForgottenRewardsWindow();
}

}  // namespace mapwright
