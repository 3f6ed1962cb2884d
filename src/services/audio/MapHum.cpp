#include "services/audio/MapHum.h"

#include "engine/flow/Loop.h"

namespace mapwright {
namespace {
constexpr float secondsOfFade = 0.8f, glidePerStep = 0.06f;
}

void MapHum::Follow(AudioService& audio, std::string_view sample, std::optional<Vec3> place) {
    if (!sound_.IsPlaying()) {
        if (place) sound_ = audio.PlaySpatial(sample, *place);
        if (!sound_.IsPlaying()) return;
        fullVolume_ = sound_.Settings().volume;
        share_ = 0;
    }
    share_ = std::clamp(share_ + (place ? 1 : -1) * Loop::stepSeconds / secondsOfFade, 0.f, 1.f);
    if (share_ == 0) return sound_.Stop();
    auto& settings = sound_.Settings();
    settings.volume = fullVolume_ * share_;
    if (place) settings.position = Lerp(settings.position, *place, glidePerStep);
}

}  // namespace mapwright
