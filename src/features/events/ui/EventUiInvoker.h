#pragma once
#include "features/events/IRuntimeEvent.h"
#include "services/core/lifecycle/Lifecycle.h"
#include "shell/ui/ForceUiInvokers.h"
#include "shell/ui/Hud.h"
#include "shell/ui/Navigator.h"

namespace mapwright {

class FreeScreen;
class GameStateDataLayer;

// What a timed event shows on the map: its button, one greeting per run, and the window of forgotten rewards, which
// opens by itself once the event has ended and no other window is open. Each event derives its own class from this and
// adds it with `AddEventUi`.
class EventUiInvoker : public IUiInvoker {
public:
    struct Services {
        RuntimeFeaturesComposer& features;
        Navigator& navigator;
        FreeScreen& screen;
        GameStateDataLayer& gameState;
        Scope& scene;
    };

    EventUiInvoker(const IRuntimeEvent& event, std::optional<WelcomePriority> priority, const Services& services);

    bool IsEventActive() const final { return features_.IsFeatureActive(event_); }
    bool MayGreet() const final;
    void InvokeWelcomeWindow() final;
    std::optional<WelcomePriority> PriorityFor(const IGameplayFeature& feature) const final;

    // The state of the button's StateView. In the state "Timed" the button counts down to `HudTime`.
    virtual std::string_view HudFace() const { return HasUnclaimedRewards() ? "Claim" : "Timed"; }
    virtual std::int64_t HudTime() const { return event_.EndTime; }
    virtual bool IsHudButtonShown() const { return HasUnclaimedRewards() || IsEventActive(); }
    virtual int HudMarker() const = 0;  // the button bounces while this is above 0
    virtual void OnHudButtonClicked();

    void AddHudButton(Hud& hud, HudRow row, Container& services);

protected:
    virtual bool MayWelcome() const { return !IsIntroduced(); }  // whether the welcome may open by itself
    virtual bool IsIntroduced() const = 0;                       // if so, the button skips the welcome
    virtual Flow<> ShowWelcomeWindow() = 0;
    virtual Flow<> ShowMainWindow() = 0;
    virtual Flow<> ShowForgottenRewardsWindow() = 0;  // ends when the window has closed
    virtual void OnEventFinished() {}                 // called only if the event ends during play
    virtual void RedrawHudButton() {}                 // redraws what it shows besides the time and the marker
    // Closes these windows wherever they are in the history; all others stay open.
    template <class... Windows>
    void CloseWindows() {
        (Close(navigator.TryGetControllerInHistory<Windows>()), ...);
    }

    void TryInvokeForgottenRewardsWindow();

    Navigator& navigator;
    FreeScreen& screen;
    Handle<Node> hudButton;
    Scope scope;

private:
    void Welcome();
    Flow<> AwaitTurnOfForgottenRewards();
    static void Close(const std::shared_ptr<Window>& window) {
        if (window) window->Close();
    }

    const IRuntimeEvent& event_;
    const std::optional<WelcomePriority> priority_;
    RuntimeFeaturesComposer& features_;
    GameStateDataLayer& gameState_;
    RunningFlow forgottenRewards_;
};

// Binds the invoker and puts its button into the right column. The button's layout uses `EventHudButton`.
template <std::derived_from<EventUiInvoker> Invoker>
void AddEventUi(Container& scene, std::string_view buttonLayout, int order) {
    scene.Bind<Invoker>().template As<IUiInvoker>();
    AddStep(scene, Phase::StartLogic, anywhere, [&scene, buttonLayout, order](Invoker& invoker, Hud& hud) {
        invoker.AddHudButton(hud, {.layout = std::string(buttonLayout), .side = HudSide::Right, .order = order}, scene);
    });
}

}  // namespace mapwright
