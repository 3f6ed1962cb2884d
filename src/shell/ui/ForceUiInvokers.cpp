#include "shell/ui/ForceUiInvokers.h"

#include "services/persistence/GameStateDataLayer.h"
#include "shell/ui/FreeScreen.h"

namespace mapwright {

ForceUiInvokers::ForceUiInvokers(std::vector<IUiInvoker*> invokers, const GuideStatus& guides, Navigator& navigator,
                                 RuntimeFeaturesComposer& features, GameStateDataLayer& gameState, Scope& scene)
    : invokers_(std::move(invokers)), guides_(guides), navigator_(navigator), gameState_(gameState) {
    scope_.EndWith(scene);
    scope_.Add(features.FeatureEnable.Connect([this](IGameplayFeature& feature) { OnFeatureEnabled(feature); }));
}

Flow<> ForceUiInvokers::Show() {
    co_await navigator_.AwaitAllWindowsClose();
    if (guides_.IsAnyGuideStarted()) {
        isFirstWelcomeOwed_ = true;
        StartSequence();
    } else if (auto* invoker = ChooseWelcome()) {
        Welcome(*invoker);
    }
    co_await navigator_.AwaitAllWindowsClose();
    GameStartOfferDue.Raise();
}

// Rewards that wait come first; else the running events take turns from start to start.
IUiInvoker* ForceUiInvokers::ChooseWelcome() {
    std::vector<IUiInvoker*> active;
    for (auto* invoker : invokers_) {
        if (invoker->HasUnclaimedRewards()) return invoker;
        if (invoker->IsEventActive()) active.push_back(invoker);
    }
    if (active.empty()) return nullptr;
    auto& saved = gameState_->featureWindowIndex;
    const auto turn = static_cast<std::uint32_t>(saved);
    saved = static_cast<std::int32_t>(turn + 1);
    return active[turn % active.size()];
}

void ForceUiInvokers::Welcome(IUiInvoker& invoker) {
    std::erase_if(activatedFeaturesShowQueue_, [&](auto& entry) { return entry.second == &invoker; });
    invoker.InvokeWelcomeWindow();
}

void ForceUiInvokers::OnFeatureEnabled(const IGameplayFeature& feature) {
    for (auto* invoker : invokers_)
        if (auto priority = invoker->PriorityFor(feature)) {
            activatedFeaturesShowQueue_.emplace(*priority, invoker);
            return StartSequence();
        }
}

void ForceUiInvokers::StartSequence() {
    if (!sequence_ || sequence_->IsOver()) sequence_ = scope_.Start(ShowSequence());
}

// The first frames are for events that begin together to join.
Flow<> ForceUiInvokers::ShowSequence() {
    auto& queue = activatedFeaturesShowQueue_;
    while (isFirstWelcomeOwed_ || !queue.empty()) {
        co_await Frames(5);
        co_await AwaitFreeScreen(navigator_, guides_);
        if (std::exchange(isFirstWelcomeOwed_, false)) {
            if (auto* invoker = ChooseWelcome()) Welcome(*invoker);
        } else if (!queue.empty()) {
            Welcome(*queue.begin()->second);
        }
    }
}

}  // namespace mapwright
