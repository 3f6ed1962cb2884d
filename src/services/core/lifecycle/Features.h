#pragma once
#include <functional>
#include <memory>
#include <vector>

#include "engine/flow/Scope.h"

namespace mapwright {

class Container;

// A part of the game that a scene switches on when its conditions hold, and off when the scene ends.
class IGameplayFeature {
public:
    virtual ~IGameplayFeature() = default;
    virtual void Initialize() {}
    virtual void StartLogic() {}
    virtual void Tick() {}
    virtual void Dispose() {}
};

// The features that are switched on in a scene, in order. A module switches its feature on in a step at the feature's
// place:
//
//     AddStep(scene, Phase::Initialize, "HubFeature",
//             [](RuntimeFeaturesComposer& features, HubFeature& hub, MapSectors& map) {
//                 features.ActivateFeature(hub, [&] { return map.Current() >= 2; }, map.SectorUnlocked);
//             });
class ActiveFeatures {
public:
    // Switches the features off when the scope ends, while they and all services still exist.
    explicit ActiveFeatures(Scope& scene) : sceneEnds_(scene.Ended().Connect([this] { Dispose(); })) {}
    virtual ~ActiveFeatures() = default;

    // Switches the feature on now if there is no condition or it holds. Otherwise checks again after each of the
    // events, until it holds. A feature that is already on stays as it is. If its Initialize throws, the feature stays
    // off and the caller gets the exception.
    template <class... Events>
    void ActivateFeature(IGameplayFeature& feature, std::function<bool()> condition = {}, Events&... events) {
        if (TryActivate(feature, condition) || sizeof...(events) == 0) return;
        auto chance = std::make_shared<Chance>();
        auto retry = [this, &feature, condition, chance = std::weak_ptr(chance)] {
            auto waiting = chance.lock();
            if (waiting && TryActivate(feature, condition)) waiting->clear();
        };
        (chance->push_back(events.Connect(retry)), ...);
        chances_.push_back(std::move(chance));
    }

    // Prepares a feature that has to work before the player may use it. It is started and disposed with the others,
    // whether or not it is active.
    void InitializeFeature(IGameplayFeature& feature);
    // Makes the queries below find a feature that another one runs, such as a timed event. Nothing else changes.
    void CountAsActive(IGameplayFeature& feature, bool isActive);

    // Starts the features that haven't been started yet, in order. A feature that is initialized later starts at once.
    // To start a feature before the rest, call `StartFeature` in a step at an earlier place.
    void StartLogic();
    void StartFeature(IGameplayFeature& feature);
    void Tick();

    bool IsFeatureActive(const IGameplayFeature& feature) const;
    template <class Feature>
    bool IsFeatureActive() const {
        return TryGetActiveFeature<Feature>() != nullptr;
    }
    // Returns the first active feature of that class, or nullptr.
    template <class Feature>
    Feature* TryGetActiveFeature() const {
        for (auto* features : {&features_, &driven_})
            for (auto* feature : *features)
                if (auto* found = dynamic_cast<Feature*>(feature)) return found;
        return nullptr;
    }

    // At the end of the scene, FeatureDisable is raised for core features only.
    Event<IGameplayFeature&> FeatureEnable, FeatureDisable;

private:
    using Chance = std::vector<Connection>;
    bool TryActivate(IGameplayFeature& feature, const std::function<bool()>& condition);
    void Dispose();  // the active ones in their order, then the others
    virtual void OnDisposed(IGameplayFeature&) {}

    std::vector<IGameplayFeature*> features_, initialized_, started_, driven_;
    bool isStarted_ = false;
    std::vector<std::shared_ptr<Chance>> chances_;
    Connection sceneEnds_;
};

// Core features are the basic ones, such as the inventory; all others, such as events, are runtime features. They are
// two types, so that a service can ask for either. `InstallFeatures` starts only core features, and ticks only runtime
// features.
class RuntimeFeaturesComposer : public ActiveFeatures {
public:
    using ActiveFeatures::ActiveFeatures;
};
class CoreFeaturesComposer : public ActiveFeatures {
public:
    using ActiveFeatures::ActiveFeatures;

private:
    void OnDisposed(IGameplayFeature& feature) override { FeatureDisable.Raise(feature); }
};

void InstallFeatures(Container& scene);

}  // namespace mapwright
