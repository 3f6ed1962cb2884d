#pragma once
#include <map>

#include "services/core/lifecycle/Features.h"
#include "shell/ui/Navigator.h"

namespace mapwright {

class FreeScreen;
class GameStateDataLayer;

// The order in which events that begin together greet the player.
enum class WelcomePriority { BattlePass = 1, Leaderboard, LostTreasures, CaptureTerritories };

// Greets the player for a timed event. Each event binds one.
class IUiInvoker {
public:
    virtual ~IUiInvoker() = default;
    virtual bool IsEventActive() const = 0;
    virtual bool HasUnclaimedRewards() const = 0;
    virtual bool MayGreet() const { return true; }  // it has rewards to give, or a run that the player hasn't seen
    virtual void InvokeWelcomeWindow() = 0;         // or the window with the unclaimed rewards
    // Returns a priority for the event's own feature, if the event greets the player when this feature is switched on.
    virtual std::optional<WelcomePriority> PriorityFor(const IGameplayFeature&) const { return std::nullopt; }
};

// Opens windows by itself: one welcome and the first offer when a scene starts, and the welcome of each event that
// begins later. They wait for their turn, but rewards come at once.
class ForceUiInvokers {
public:
    ForceUiInvokers(std::vector<IUiInvoker*> invokers, FreeScreen& screen, Navigator& navigator,
                    RuntimeFeaturesComposer& features, GameStateDataLayer& gameState, Scope& scene);

    // Waits for windows to close, but not for guides: what starts after this must not depend on a lesson.
    Flow<> Show();
    Event<> GameStartOfferDue;

private:
    IUiInvoker* Next();
    IUiInvoker* ChooseWelcome() const;
    void WelcomeNext();
    void OnFeatureEnabled(const IGameplayFeature& feature);
    void StartSequence();
    Flow<> ShowSequence();

    std::vector<IUiInvoker*> invokers_;
    FreeScreen& screen_;
    Navigator& navigator_;
    GameStateDataLayer& gameState_;
    std::map<WelcomePriority, IUiInvoker*> activatedFeaturesShowQueue_;
    bool isFirstWelcomeOwed_ = false;
    RunningFlow sequence_;
    Scope scope_;
};

}  // namespace mapwright
