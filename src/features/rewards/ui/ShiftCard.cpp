#include "features/rewards/ui/ShiftCard.h"

#include "engine/data/Record.h"
#include "engine/widgets/Visuals.h"
#include "services/audio/IAudioService.h"
#include "services/core/catalogues/ColorSettings.h"
#include "services/core/ids/SoundIds.h"

namespace mapwright {
namespace {

constexpr std::string_view chargeSound = "card_charge";
constexpr float chargeSeconds = 1.5f;

}  // namespace

void ShiftCard::Fields(RecordFields& field) { field("animationDelay", animationDelay); }

void ShiftCard::SetRarity(Rarity rarity, std::string_view back) {
    rarity_ = rarity;
    node.Find<Image>("Back").Set(back);
    node.Find<Image>("Halo").style.tint = ColorSettings::GetRarityColorForDarkTheme(rarity);
    node.place.scale = {};
}

Tween ShiftCard::Fly(Vec2 to, float scale, float seconds) {
    return Sequence()
        .Then(Animate(node, node.place.scale, {}, {scale, scale}, seconds))
        .With(Animate(node, node.place.position, to, seconds))
        .With(Animate(node, node.place.rotation, 25, 0, seconds, {.ease = Ease::OutBack}));
}

Tween ShiftCard::Whirl(float seconds) {
    auto &back = node.Find("Back"), &halo = node.Find("Halo");
    const auto halfTurns = static_cast<float>(3 + ToWeight(rarity_));
    return Sequence()
        .Call([this] {
            audio_.Play(Constants::Sound::UI::CARD_ROTATION);
            node.Find("Gathering").SetActive(true);
        })
        .Then(Animate(back, back.place.tilt.y, 0, 180 * halfTurns + 90, seconds, {.ease = Ease::InQuad}))
        .With(Animate(halo, halo.place.scale, {1.6f, 1.6f}, seconds, {.ease = Ease::InQuad}))
        .With(Sequence().Pause(std::max(seconds - chargeSeconds, 0.f)).Call([this] { audio_.Play(chargeSound); }))
        .Call([this] { node.SetActive(false); });
}

void ShiftCard::OnDeactivated() { audio_.Stop(chargeSound); }

}  // namespace mapwright
