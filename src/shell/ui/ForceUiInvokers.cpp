#include "shell/ui/ForceUiInvokers.h"

#include "services/persistence/GameStateDataLayer.h"
#include "shell/ui/FreeScreen.h"

namespace mapwright {
namespace {

Interruption AskerOf(const IUiInvoker& invoker) {
    return invoker.HasUnclaimedRewards() ? Interruption::Payment : Interruption::Greeting;
}

}  // namespace

ForceUiInvokers::ForceUiInvokers(std::vector<IUiInvoker*> invokers, FreeScreen& screen, Navigator& navigator,
                                 RuntimeFeaturesComposer& features, GameStateDataLayer& gameState, Scope& scene)
    : invokers_(std::move(invokers)), screen_(screen), navigator_(navigator), gameState_(gameState) {
    scope_.EndWith(scene);
    scope_.Add(features.FeatureEnable.Connect([this](IGameplayFeature& feature) { OnFeatureEnabled(feature); }));
}

Flow<> ForceUiInvokers::Show() {
    co_await navigator_.AwaitAllWindowsClose();
    isFirstWelcomeOwed_ = true;
    if (const auto* next = Next(); next && screen_.TryTakeTurn(AskerOf(*next)))
        WelcomeNext();
    else
        StartSequence();
    co_await navigator_.AwaitAllWindowsClose();
    GameStartOfferDue.Raise();
}

// Returns the event that greets the player next; nullptr if none has a reason to.
IUiInvoker* ForceUiInvokers::Next() {
    if (isFirstWelcomeOwed_)
        if (auto* first = ChooseWelcome()) return first;
    isFirstWelcomeOwed_ = false;
    std::erase_if(activatedFeaturesShowQueue_, [](auto& entry) { return !entry.second->MayGreet(); });
    return activatedFeaturesShowQueue_.empty() ? nullptr : activatedFeaturesShowQueue_.begin()->second;
}

// Unclaimed rewards come first; otherwise the running events take turns, one at each start.
IUiInvoker* ForceUiInvokers::ChooseWelcome() const {
    std::vector<IUiInvoker*> active;
    for (auto* invoker : invokers_) {
        if (invoker->HasUnclaimedRewards()) return invoker;
        if (invoker->IsEventActive() && invoker->MayGreet()) active.push_back(invoker);
    }
    return active.empty() ? nullptr
                          : active[static_cast<std::uint32_t>(gameState_->featureWindowIndex) % active.size()];
}

void ForceUiInvokers::WelcomeNext() {
    auto* invoker = Next();
    if (!invoker) return;
    auto& turn = gameState_->featureWindowIndex;
    if (std::exchange(isFirstWelcomeOwed_, false) && !invoker->HasUnclaimedRewards())
        turn = static_cast<std::int32_t>(static_cast<std::uint32_t>(turn) + 1);
    std::erase_if(activatedFeaturesShowQueue_, [&](auto& entry) { return entry.second == invoker; });
    invoker->InvokeWelcomeWindow();
}

void ForceUiInvokers::OnFeatureEnabled(const IGameplayFeature& feature) {
    for (auto* invoker : invokers_)
        if (auto priority = invoker->PriorityFor(feature)) {
            activatedFeaturesShowQueue_.emplace(*priority, invoker);
            return StartSequence();
        }
}

void ForceUiInvokers::StartSequence() {
    if (sequence_.IsOver()) sequence_ = scope_.Start(ShowSequence());
}

// The pause of a few frames lets events that begin together join the queue.
Flow<> ForceUiInvokers::ShowSequence() {
    while (true) {
        co_await Frames(5);
        const auto* next = Next();
        if (!next) co_return;
        // Rewards may have been claimed in the meantime, and a mere greeting has to wait longer.
        const auto isStillDue = [this, asker = AskerOf(*next)] {
            const auto* due = Next();
            return due && AskerOf(*due) == asker;
        };
        if (co_await screen_.AwaitTurn(AskerOf(*next), isStillDue)) WelcomeNext();
    }
}

}  // namespace mapwright
