#pragma once
#include <map>

#include "services/core/lifecycle/Features.h"
#include "shell/ui/Navigator.h"

namespace mapwright {

class FreeScreen;
class GameStateDataLayer;

// The order in which events that begin together greet the player.
enum class WelcomePriority { BattlePass = 1, Leaderboard, LostTreasures, CaptureTerritories };

// Each timed event binds one.
class IUiInvoker {
public:
    virtual ~IUiInvoker() = default;
    virtual bool IsEventActive() const = 0;
    virtual bool HasUnclaimedRewards() const = 0;
    virtual bool MayGreet() const { return true; }  // it has rewards to give, or a run that the player hasn't seen
    virtual void InvokeWelcomeWindow() = 0;         // or that of the unclaimed rewards
    // For the event's own feature, if it greets the player when it is switched on.
    virtual std::optional<WelcomePriority> PriorityFor(const IGameplayFeature&) const { return std::nullopt; }
};

// The windows that open unasked: one welcome and the first offer when a scene starts, and the welcome of each event
// that begins later. They wait for their turn, but rewards come at once.
class ForceUiInvokers {
public:
    ForceUiInvokers(std::vector<IUiInvoker*> invokers, FreeScreen& screen, Navigator& navigator,
                    RuntimeFeaturesComposer& features, GameStateDataLayer& gameState, Scope& scene);

    // It waits for windows, but for no guide: what starts after it must not hang on a lesson.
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
