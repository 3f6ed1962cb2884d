#include "features/hub/ui/HubCloudAnimation.h"

#include "engine/base/Random.h"
#include "engine/data/Record.h"
#include "engine/flow/Loop.h"
#include "engine/flow/Tween.h"

namespace mapwright {

void HubCloudAnimation::Fields(RecordFields& field) { field("cloudsSpeed", cloudsSpeed); }

void HubCloudAnimation::OnActivated() {
    for (auto& cloud : node.Children()) node.ActiveScope().Start(Drift(*cloud));
}

Flow<> HubCloudAnimation::Drift(Node& cloud) {
    auto& place = cloud.place.position;
    cloud.alpha = 0;
    co_await NextFrame();  // until then the sky has no size
    cloud.alpha = 1;
    const auto sky = node.Size() * 0.5f;
    const float beyond = sky.x + cloud.Size().x / 2;
    place = {Random::Range(-sky.x, sky.x), Random::Range(-sky.y, sky.y)};
    while (true) {
        auto passing = AnimateAtSpeed(cloud, place, {beyond, place.y}, Random::Range(cloudsSpeed.x, cloudsSpeed.y),
                                      {.ease = Ease::Linear});
        const float seconds = passing.Duration();
        auto fadingIn = Animate(cloud, cloud.alpha, 1, 1, {.ease = Ease::Linear});
        auto fadingOut = Animate(cloud, cloud.alpha, 0, 1, {.ease = Ease::Linear});
        co_await Sequence().Then(passing).With(fadingIn).At(std::max(seconds - 1, 0.f), fadingOut);
        place = {-beyond, Random::Range(-sky.y, sky.y)};
    }
}

}  // namespace mapwright
