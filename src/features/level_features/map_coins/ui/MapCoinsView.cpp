#include "features/level_features/map_coins/ui/MapCoinsView.h"

#include <numbers>

#include "engine/device/Haptics.h"
#include "services/audio/IAudioService.h"
#include "services/core/catalogues/ResourceSettingsProvider.h"
#include "services/core/ids/SoundIds.h"
#include "shell/overlays/WorldSpaceUI.h"
#include "shell/view/MapAnimations.h"
#include "shell/view/MapAttention.h"
#include "shell/view/MapEffects.h"
#include "world/economy/GameplaySignals.h"
#include "world/map/HexLayout.h"

namespace mapwright {
namespace {

constexpr float secondsToGrow = 0.5f, secondsToLeap = 0.35f;
constexpr float width = 0.8f;

Vec3 PlaceOf(Hex hex, float rise = 0) { return At(hexLayout.HexToPixel(hex) - Vec2{0, 0.25f}, openRise + rise); }

std::string PictureOf(ResourceId currency, const ResourceSettingsProvider& resources) {
    auto* known = resources.TryGetResourceType(currency);
    return known ? known->icon : "Assets/Pictures/Resources/coin.svg";
}

}  // namespace

MapCoinsView::MapCoinsView(const Services& services)
    : services_(services),
      coin_(services.pictures.Load(PictureOf(services.settings.awardCurrency, services.resources), "MapCoinsView")),
      shadow_(services.pictures.Load("Assets/Pictures/Effects/disc.svg", "MapCoinsView")) {
    listeners_.Add(services.signals.Get<CoinRegisterUISignal>().Connect(
        [this](auto& laid) { laidAt_[laid.hex] = services_.buildings.now; }));
    listeners_.Add(services.coins.Removed.Connect([this](const MapCoin& coin, std::string_view thief) {
        const double now = services_.buildings.now;
        laidAt_.erase(coin.hex);
        takenAt_[coin.hex] = now;
        services_.effects.Play("CoinGlints", PlaceOf(coin.hex), now);
        services_.worldSpace.ShowGain(hexLayout.HexToPixel3(coin.hex), coin.award.currency, coin.award.amount, thief);
    }));
    listeners_.Add(services.coins.Collected.Connect([this] {
        services_.haptics.Play(HapticPreset::LightImpact);
        services_.audio.Stop(Constants::Sound::UI::COINS_COLLECT_SINGLE);  // only one of several is heard
        services_.audio.Play(Constants::Sound::UI::COINS_COLLECT_SINGLE);
    }));
}

void MapCoinsView::AddTo(const MapFrame& frame) {
    for (auto [hex, start] : laidAt_) {
        constexpr float secondsBetweenTurns = 3;
        const auto age = static_cast<float>(frame.now - start);
        AddCoin(frame, hex,
                {.scale = Eased(Ease::OutQuad, age, secondsToGrow),
                 .rise = 0.16f + 0.07f * std::sin(age * 3),
                 .turns = Eased(Ease::InOutSine, std::fmod(age, secondsBetweenTurns), 0.8f)});
    }
    std::erase_if(takenAt_, [&](auto& taken) { return frame.now - taken.second >= secondsToLeap; });
    for (auto [hex, start] : takenAt_) {
        const auto age = static_cast<float>(frame.now - start);
        AddCoin(frame, hex,
                {.scale = 1 - Eased(Ease::InBack, age, secondsToLeap),
                 .rise = 0.16f + 1.2f * Eased(Ease::OutQuad, age, secondsToLeap),
                 .turns = age / secondsToLeap});
    }
}

void MapCoinsView::AddCoin(const MapFrame& frame, Hex hex, Pose pose) const {
    if (!frame.Shows(PlaceOf(hex))) return;
    const float size = width * pose.scale;
    const float face = std::max(0.15f, std::abs(std::cos(pose.turns * 2 * std::numbers::pi_v<float>)));
    const float alpha = services_.attention.Alpha();
    frame.batch.Add(MapDepth::Marks, WorldSprite{.picture = shadow_,
                                                 .place = PlaceOf(hex),
                                                 .size = {size * 0.8f, size * 0.3f},
                                                 .pivot = {0.5f, 0.5f},
                                                 .tint = {0, 0, 0, 0.16f * alpha}});
    frame.batch.Add(
        MapDepth::Things,
        WorldSprite{
            .picture = coin_, .place = PlaceOf(hex, pose.rise), .size = {size * face, size}, .tint = {1, 1, 1, alpha}});
}

}  // namespace mapwright
