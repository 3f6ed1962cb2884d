#include "features/level_features/boosters/ui/X2EffectWorld.h"

#include "engine/flow/Loop.h"
#include "engine/flow/Tween.h"
#include "engine/widgets/Particles.h"
#include "engine/widgets/Visuals.h"

namespace mapwright {

void X2EffectWorld::PlayEffect(std::string_view coefficient, std::string_view name, const Picture& icon) {
    node.SetActive(false);
    node.SetActive(true);
    node.Find<Text>("Coefficient").Set(fmt::format("x{}", coefficient));
    node.Find<Text>("BoostName").Set(name);
    node.Find<Image>("Icon").Set(icon);
    if (node.Active()) node.ActiveScope().Start(Play());
}

Flow<> X2EffectWorld::Play() {
    constexpr float coming = 0.3f, leaving = 0.15f;
    auto& sign = node.Find("Sign");
    node.alpha = 1;
    sign.drawnScale = 0.3f;
    co_await Animate(sign, sign.drawnScale, 1, coming, {.ease = Ease::OutBack});
    co_await Seconds(node.Find<Particles>("Burst").effect.Duration() - coming - leaving);
    co_await Animate(node, node.alpha, 0, leaving);
    node.SetActive(false);
}

}  // namespace mapwright
