#include "shell/view/Mountains.h"

namespace mapwright {
namespace {

constexpr std::string_view peak = "Assets/Pictures/Props/peak.svg", snow = "Assets/Pictures/Props/peak_snow.svg",
                           crag = "Assets/Pictures/Props/crag.svg", mesa = "Assets/Pictures/Props/mesa.svg";

constexpr std::array<MountainPeak, 3> variants[] = {
    {{{peak, snow, {0, 0.06f}, 1.6f}, {peak, {}, {-0.44f, -0.2f}, 0.8f}, {crag, {}, {0.42f, -0.26f}, 0.62f}}},
    {{{crag, {}, {-0.3f, 0.1f}, 1.15f}, {peak, snow, {0.3f, 0.16f}, 1.15f}, {crag, {}, {0.06f, -0.36f}, 0.85f}}},
    {{{mesa, {}, {-0.12f, 0.1f}, 1.35f}, {mesa, {}, {0.42f, -0.18f}, 0.78f}, {crag, {}, {-0.3f, -0.4f}, 0.52f}}},
};

}  // namespace

std::array<MountainPeak, 3> PeaksOf(const MapData::MountainsData* range) {
    if (!range) return variants[0];
    const bool isKnown = range->numberMountains >= 0 && range->numberMountains < std::ssize(variants);
    auto peaks = variants[isKnown ? range->numberMountains : 0];
    const float size = range->size > 0 ? range->size : 1;  // mountains block lines, so they must be visible
    const float sine = std::sin(range->rotation * degree), cosine = std::cos(range->rotation * degree);
    for (auto& each : peaks) {
        const auto [x, y] = each.offset;
        each.offset = Vec2{x * cosine + y * sine, y * cosine - x * sine} * size;
        each.width *= size;
    }
    return peaks;
}

}  // namespace mapwright
