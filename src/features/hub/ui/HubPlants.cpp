#include "features/hub/ui/HubPlants.h"

#include <algorithm>

#include "engine/data/Record.h"
#include "engine/draw/Painter.h"
#include "engine/nodes/Stage.h"
#include "shell/view/HexChance.h"

namespace mapwright {

void HubPlants::Fields(RecordFields& field) { field("groves", groves); }

void HubPlants::Grove::Fields(RecordFields& field) {
    field("at", at);
    field("reach", reach);
    field("plants", plants);
    field("count", count);
    field("size", size);
}

void HubPlants::Draw(Painter& painter) {
    if (plants_.empty()) Grow();
    const Rect rect = node.LocalRect();
    for (auto& plant : plants_)
        painter.DrawSprite(plant.picture, {.place = Vec2{rect.x, rect.y} + plant.place * Vec2{rect.width, rect.height},
                                           .size = {plant.size, plant.size},
                                           .pivot = {0.5f, 0.16f}});
}

void HubPlants::Grow() {
    for (int number = 0; auto& grove : groves) {
        const Hex own(++number, 0);
        for (int i = 0; i < grove.count; ++i) {
            auto chance = [&](unsigned use) { return Chance(Hex(number, i), use); };
            const float part = (static_cast<float>(i) + 0.5f) / static_cast<float>(grove.count);
            const Vec2 way = Towards(360 * Chance(own, 1) + 137.5f * static_cast<float>(i)) * std::sqrt(part);
            const auto kind = static_cast<std::size_t>(chance(2) * static_cast<float>(grove.plants.size()));
            // Few sizes, so that few pictures are kept.
            const float grown = grove.count == 1 ? 1 : 0.6f + 0.15f * std::floor(4 * chance(3) * chance(3));
            plants_.push_back({node.GetStage().pictures.Load(grove.plants[kind], node.Path()),
                               grove.at + way * grove.reach, grove.size * grown});
        }
    }
    std::ranges::stable_sort(plants_, std::greater(), [](auto& plant) { return plant.place.y; });
}

}  // namespace mapwright
