#include "shell/view/MapAnimations.h"

#include <algorithm>

#include "world/connections/MapConnectionSettings.h"

namespace mapwright {
namespace {

float Hops(float seconds, float perSecond) { return std::abs(std::sin(seconds * perSecond * 180 * degree)); }

float ArrowScaleCurve(float way) { return 1.6f * std::sqrt(std::max(std::sin(way * 180 * degree), 0.f)); }

}  // namespace

OpenAnimation OpenAnimationAt(float seconds) {
    constexpr float half = OpenAnimation::duration / 2;
    const float jump = Eased(Ease::OutQuad, half - std::abs(seconds - half), half);
    return {.hexRise = 1.3f * jump,
            .buildingRise = 2 * jump,
            .turn = 180 * Eased(Ease::InOutSine, seconds, OpenAnimation::duration)};
}

QuestAnimations QuestAnimationsAt(const QuestTimes& times) {
    constexpr float showDuration = 1, merchantDelay = 0.4f, merchantDuration = 0.5f;
    const float shrinking = times.sinceCollected - QuestAnimations::shrinksAfter;
    const float parting = times.sinceCollected - QuestAnimations::partingAnimationDelay;
    const float idling = std::max(times.sinceSpawned - times.idleDelay, 0.f);
    return {.camp = Eased(Ease::OutBounce, times.sinceSpawned, showDuration) *
                    (1 - Eased(Ease::InOutCubic, shrinking, QuestAnimations::shrinkDuration)),
            .merchant = Eased(Ease::InOutCubic, std::min(times.sinceSpawned, times.sinceOpened) - merchantDelay,
                              merchantDuration),
            .merchantHop = parting > 0 && shrinking < 0 ? 0.3f * Hops(parting, 3) : 0.04f * Hops(idling, 1)};
}

ConnectionArrow ConnectionArrowAt(float seconds, float lineLength) {
    auto& settings = mapConnectionSettings;
    const float run = lineLength / settings.arrowSpeed;
    if (seconds < run) return {seconds * settings.arrowSpeed, ArrowScaleCurve(seconds / run)};
    const float rest = std::min(settings.arrowDistance, lineLength / 2);
    const float settled = Eased(Ease::InOutSine, seconds - run, rest / settings.arrowSpeed);
    return {rest * settled, settled};
}

float ArrowAlphaCurve(float zoom) { return 1 - Eased(Ease::InOutSine, zoom - 0.45f, 0.5f); }

}  // namespace mapwright
