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

// What is switched on in a scene, in order. A room switches its feature on in a step at the feature's place:
//
//     AddStep(scene, Phase::Initialize, "HubFeature", [](RuntimeFeaturesComposer& features, Hub& hub, MapSectors& map)
//     {
//         features.ActivateFeature(hub, [&] { return map.Current() >= 2; }, map.SectorUnlocked);
//     });
class ActiveFeatures {
public:
    // The features are switched off when the scope ends, while they and all services still live.
    explicit ActiveFeatures(Scope& scene) : sceneEnds_(scene.Ended().Connect([this] { Dispose(); })) {}
    virtual ~ActiveFeatures() = default;

    // Switches the feature on now if there is no condition or it holds, else as soon as it does after one of the
    // events. One that is on already stays as it is. One that can't initialize is left out, and its failure goes on.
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

    // For a feature that works before the player may use it: it starts and is disposed with the others, active or not.
    void InitializeFeature(IGameplayFeature& feature);
    // For one that another feature drives, like a timed event: the queries find it, and that is all.
    void CountAsActive(IGameplayFeature& feature, bool isActive);

    // Starts those that haven't, in order; one that comes later starts at once. A step at an earlier place starts its
    // feature before the rest.
    void StartLogic();
    void StartFeature(IGameplayFeature& feature);
    void Tick();

    bool IsFeatureActive(const IGameplayFeature& feature) const;
    template <class Feature>
    bool IsFeatureActive() const {
        return TryGetActiveFeature<Feature>() != nullptr;
    }
    // The first one of that kind, or nullptr.
    template <class Feature>
    Feature* TryGetActiveFeature() const {
        for (auto* features : {&features_, &driven_})
            for (auto* feature : *features)
                if (auto* found = dynamic_cast<Feature*>(feature)) return found;
        return nullptr;
    }

    // At the scene's end only the core features are told of as disabled.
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

// The features that depend on the player's progress, and those that belong to every scene. Both are told apart by whom
// a service asks.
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
