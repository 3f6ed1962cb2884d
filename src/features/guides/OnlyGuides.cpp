#include "features/guides/OnlyGuides.h"

#include "features/guides/GuideManager.h"
#include "services/core/session/RuntimeVariables.h"

namespace mapwright {

Module OnlyGuides(std::vector<std::string_view> names) {
    return [names](Container& scene) {
        AddStep(scene, Phase::Initialize, "GuideManager", [names](GuideManager& guides, RuntimeVariables& runtime) {
            guides.SkipAllGuides(names);
            runtime.areOffersMuted = true;
        });
    };
}

}  // namespace mapwright
