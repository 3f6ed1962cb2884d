#include "services/core/lifecycle/Features.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "services/core/lifecycle/Lifecycle.h"
#include "services/core/session/GuideStatus.h"

namespace mapwright {

bool ActiveFeatures::TryActivate(IGameplayFeature& feature, const std::function<bool()>& condition) {
    if (condition && !condition()) return false;
    if (IsFeatureActive(feature)) return true;
    features_.push_back(&feature);
    try {
        feature.Initialize();
    } catch (...) {
        std::erase(features_, &feature);
        throw;
    }
    FeatureEnable.Raise(feature);
    return true;
}

void ActiveFeatures::StartLogic() {
    for (std::size_t i = 0; i < features_.size(); ++i) features_[i]->StartLogic();
}

void ActiveFeatures::Tick() {
    for (std::size_t i = 0; i < features_.size(); ++i) features_[i]->Tick();
}

void ActiveFeatures::Dispose() {
    chances_.clear();
    while (!features_.empty()) {
        auto& feature = *features_.back();
        features_.pop_back();
        try {
            feature.Dispose();
        } catch (...) { Log::Failure("ActiveFeatures", std::current_exception()); }
        FeatureDisable.Raise(feature);
    }
}

bool ActiveFeatures::IsFeatureActive(const IGameplayFeature& feature) const {
    return std::ranges::find(features_, &feature) != features_.end();
}

void InstallFeatures(Container& scene) {
    scene.Bind<GuideStatus>();
    scene.Bind<CoreFeaturesComposer>();
    scene.Bind<RuntimeFeaturesComposer>();
    AddStep(scene, Phase::StartLogic, "CoreFeaturesComposer", [](CoreFeaturesComposer& core) { core.StartLogic(); });
    AddStep(scene, Phase::Tick, "RuntimeFeaturesComposer", [](RuntimeFeaturesComposer& runtime) { runtime.Tick(); });
}

}  // namespace mapwright
