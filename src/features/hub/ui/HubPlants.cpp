#include "features/hub/ui/HubPlants.h"

#include <algorithm>

#include "engine/data/Record.h"
#include "engine/draw/Painter.h"
#include "engine/nodes/Stage.h"
#include "shell/view/Groves.h"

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
                                           .pivot = plantFoot});
}

void HubPlants::Grow() {
    for (int number = 0; auto& grove : groves) {
        const Hex own(++number, 0);  // any hex that no other grove uses
        for (int i = 0; i < grove.count; ++i) {
            const Vec2 way = SeedPlace(i, grove.count, Chance(own, ChanceOf::GroveTurn)) * grove.reach;
            // Use only a few sizes, since the atlas keeps each picture at each size.
            const float chance = Chance(own, ChanceOf::PlantSize, i);
            const float grown = grove.count == 1 ? 1 : 0.6f + 0.15f * std::floor(4 * chance * chance);
            const auto& plant = Pick(grove.plants, Chance(own, ChanceOf::PlantKind, i));
            plants_.push_back({node.GetStage().pictures.Load(plant, node.Path()), grove.at + way, grove.size * grown});
        }
    }
    std::ranges::stable_sort(plants_, std::greater(), [](auto& plant) { return plant.place.y; });
}

}  // namespace mapwright
