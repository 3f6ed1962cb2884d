#include "features/level_features/overload/ui/OverloadView.h"
#include "services/core/lifecycle/Lifecycle.h"
#include "services/wrapper/KwoWrapperGameConfig.h"

namespace mapwright {

void InstallOverload(Container& scene) {
    scene.Bind<BuildingOverloadFeature>();
    scene.Bind<OverloadView>().As<IMapLayer>().As<IBuildingOverload>();
    AddStep(scene, Phase::Initialize, "BuildingOverloadFeature",
            [](RuntimeFeaturesComposer& features, BuildingOverloadFeature& overload) {
                features.ActivateFeature(overload, [&] { return overload.CanBeEnabled(); });
            });
}

}  // namespace mapwright
