#pragma once
#include <functional>
#include <memory>
#include <vector>

#include "engine/flow/Event.h"

namespace mapwright {

// A part of the game that a scene switches on when its conditions hold, and off when the scene ends.
class IGameplayFeature {
public:
    virtual ~IGameplayFeature() = default;
    virtual void Initialize() {}
    virtual void StartLogic() {}
    virtual void Tick() {}
    virtual void Dispose() {}
};

// What is switched on in a scene, in order.
class ActiveFeatures {
public:
    ~ActiveFeatures() { Dispose(); }

    // A feature that is on already stays as it is. One that can't initialize is left out, and its failure goes on.
    void Activate(IGameplayFeature& feature);

    // Activates the feature now if the condition holds, else as soon as it does after one of the events.
    template <class... Events>
    void ActivateWhen(IGameplayFeature& feature, std::function<bool()> condition, Events&... events) {
        if (TryActivate(feature, condition) || sizeof...(events) == 0) return;
        auto chance = std::make_shared<Chance>();
        auto retry = [this, &feature, condition, chance = std::weak_ptr(chance)] {
            auto waiting = chance.lock();
            if (waiting && TryActivate(feature, condition)) waiting->clear();
        };
        (chance->push_back(events.Connect(retry)), ...);
        chances_.push_back(std::move(chance));
    }

    void StartLogic();
    void Tick();
    void Dispose();  // all of them, the latest first

    bool IsFeatureActive(const IGameplayFeature& feature) const;
    template <class Feature>
    bool IsFeatureActive() const {
        return TryGetActiveFeature<Feature>() != nullptr;
    }
    // The first one of that kind, or nullptr.
    template <class Feature>
    Feature* TryGetActiveFeature() const {
        for (auto* feature : features_)
            if (auto* found = dynamic_cast<Feature*>(feature)) return found;
        return nullptr;
    }

    Event<IGameplayFeature&> FeatureEnable, FeatureDisable;

private:
    using Chance = std::vector<Connection>;
    bool TryActivate(IGameplayFeature& feature, const std::function<bool()>& condition);

    std::vector<IGameplayFeature*> features_;
    std::vector<std::shared_ptr<Chance>> chances_;
};

// The features that depend on the player's progress, and those that belong to every scene. Both are told apart by whom
// a service asks.
class RuntimeFeaturesComposer : public ActiveFeatures {};
class CoreFeaturesComposer : public ActiveFeatures {};

}  // namespace mapwright
