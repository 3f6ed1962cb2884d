#include "features/events/secrets_of_the_sea/ui/SecretsOfTheSeaWindowChest.h"

#include <numbers>

#include "shell/ui/StateView.h"

namespace mapwright {
namespace {

constexpr float bounceSeconds = 2, bounceHeight = 50, bounceGrowth = 0.1f, shakeDegrees = 15, shakeFrequency = 3;

// Jumps up and comes down, then rests for the same time.
Tween Bounce(Node& picture) {
    auto hop = [&picture, floor = picture.place.position.y](float time) {
        const float height = std::sin(time * std::numbers::pi_v<float>);
        picture.place.position.y = floor + height * bounceHeight;
        picture.place.scale = Vec2{1, 1} * (1 + height * bounceGrowth);
    };
    return Sequence(TweenSettings::endless)
        .Then(Animate(picture, hop, 0, 1, bounceSeconds, {.ease = Ease::Linear, .hold = bounceSeconds}))
        .With(Shake(picture, picture.place.rotation, shakeDegrees, bounceSeconds, shakeFrequency,
                    {.hold = bounceSeconds}));
}

}  // namespace

void SecretsOfTheSeaWindowChest::SetAsReadyToClaim() {
    node.Get<StateView>().SetCurrent("Ready");
    if (!bounceSequence_.IsPlaying()) bounceSequence_ = Bounce(node.Find("Picture"));
}

void SecretsOfTheSeaWindowChest::SetState(std::string_view state) {
    node.Get<StateView>().SetCurrent(state);
    bounceSequence_.Complete();
}

}  // namespace mapwright
