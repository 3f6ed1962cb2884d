#include "features/guides/OnlyGuides.h"

#include "features/guides/GuideManager.h"

namespace mapwright {

Room OnlyGuides(std::vector<std::string_view> names) {
    return [names](Container& scene) {
        AddStep(scene, Phase::Initialize, "GuideManager",
                [names](GuideManager& guides) { guides.SkipAllGuides(names); });
    };
}

}  // namespace mapwright
