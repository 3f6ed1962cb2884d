#include "services/core/lifecycle/Features.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "services/core/lifecycle/GuideStatus.h"
#include "services/core/lifecycle/Lifecycle.h"

namespace mapwright {
namespace {

bool Contains(const std::vector<IGameplayFeature*>& features, const IGameplayFeature& feature) {
    return std::ranges::find(features, &feature) != features.end();
}

}  // namespace

void ActiveFeatures::InitializeFeature(IGameplayFeature& feature) {
    if (Contains(initialized_, feature)) return;
    feature.Initialize();
    initialized_.push_back(&feature);
    if (isStarted_) StartFeature(feature);
}

void ActiveFeatures::CountAsActive(IGameplayFeature& feature, bool isActive) {
    std::erase(driven_, &feature);
    if (isActive) driven_.push_back(&feature);
}

bool ActiveFeatures::TryActivate(IGameplayFeature& feature, const std::function<bool()>& condition) {
    if (condition && !condition()) return false;
    if (IsFeatureActive(feature)) return true;
    features_.push_back(&feature);
    try {
        InitializeFeature(feature);
    } catch (...) {
        std::erase(features_, &feature);
        throw;
    }
    FeatureEnable.Raise(feature);
    return true;
}

void ActiveFeatures::StartLogic() {
    for (std::size_t i = 0; i < initialized_.size(); ++i) StartFeature(*initialized_[i]);
    isStarted_ = true;
}

void ActiveFeatures::StartFeature(IGameplayFeature& feature) {
    if (!Contains(initialized_, feature) || Contains(started_, feature)) return;
    started_.push_back(&feature);
    feature.StartLogic();
}

void ActiveFeatures::Tick() {
    for (std::size_t i = 0; i < features_.size(); ++i) features_[i]->Tick();
}

void ActiveFeatures::Dispose() {
    chances_.clear();
    while (!initialized_.empty()) {
        auto& feature = *(features_.empty() ? initialized_ : features_).front();
        std::erase(initialized_, &feature);
        try {
            feature.Dispose();
        } catch (...) { Log::Failure("ActiveFeatures", std::current_exception()); }
        if (std::erase(features_, &feature) > 0) OnDisposed(feature);
    }
}

bool ActiveFeatures::IsFeatureActive(const IGameplayFeature& feature) const {
    return Contains(features_, feature) || Contains(driven_, feature);
}

void InstallFeatures(Container& scene) {
    scene.Bind<GuideStatus>();
    scene.Bind<CoreFeaturesComposer>();
    scene.Bind<RuntimeFeaturesComposer>();
    AddStep(scene, Phase::StartLogic, "CoreFeaturesComposer", [](CoreFeaturesComposer& core) { core.StartLogic(); });
    AddStep(scene, Phase::Tick, "RuntimeFeaturesComposer", [](RuntimeFeaturesComposer& runtime) { runtime.Tick(); });
}

}  // namespace mapwright
