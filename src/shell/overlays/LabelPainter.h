#pragma once
#include <unordered_map>

#include "engine/draw/Painter.h"
#include "engine/nodes/Stage.h"
#include "services/core/catalogues/ResourceSettingsProvider.h"
#include "services/core/resources/PriceAward.h"
#include "shell/overlays/BuildingLabel.h"
#include "shell/overlays/ILabelSource.h"
#include "world/connections/SignsAndPrices.h"

namespace mapwright {

// What all labels have in common.
namespace LabelLook {
inline constexpr Color ink = Color::FromHex(0x3B2F2F), groove = Color::FromHex(0xD9D2C5),
                       green = Color::FromHex(0x4BC45F);
inline constexpr float widest = labelWidth, foot = labelFoot;
}  // namespace LabelLook

// Draws labels around the origin, which is the middle of their hex. At the camera's usual distance a hex is 185 points
// wide and reaches 83 points up and down; labels keep to the lower part, so that the building on it stays visible.
class LabelPainter {
public:
    LabelPainter(Stage& stage, const ResourceSettingsProvider& resources, const MapRules& rules);

    void DrawPrice(Painter& painter, const PriceAward& price, Color textColor, float height, LabelDetail detail);
    // The warning goes from 0 to 1.
    void DrawBuilding(Painter& painter, const BuildingLabel& label, LabelDetail detail, float warning);
    // These draw the parts that change all the time, over the rest: the progress of the next goods and of a city's next
    // level.
    void DrawProgress(Painter& painter, const BuildingLabel& label, float progress);
    static void DrawGrowthBar(Painter& painter, float progress);
    static Vec2 ArrowPlace(const BuildingLabel& label, LabelDetail detail);  // of the arrow for an available upgrade
    void DrawGain(Painter& painter, ResourceId resource, Amount amount, std::string_view note);

    // The parts from which labels are made.
    const Picture& IconOf(ResourceId resource);
    static void DrawPill(Painter& painter, Vec2 middle, Vec2 size, Color fill = {});
    static void DrawPlate(Painter& painter, Vec2 middle, Vec2 size, float radius, Color fill = {});
    void DrawText(Painter& painter, const std::string& text, Vec2 leftMiddle, float size, Color color);
    float WidthOf(const std::string& text, float size);
    void DrawIcon(Painter& painter, const Picture& picture, Vec2 middle, float size);
    void DrawDoneMark(Painter& painter, Vec2 middle, float size) { DrawIcon(painter, check_, middle, size); }

private:
    void DrawStars(Painter& painter, LevelStars stars, Vec2 leftMiddle);
    void DrawGoods(Painter& painter, const BuildingLabel& label, Vec2 middle);
    void DrawStock(Painter& painter, const BuildingLabel& label);
    void DrawGrowth(Painter& painter, const BuildingLabel& label);

    Stage& stage_;
    const ResourceSettingsProvider& resources_;
    std::unordered_map<ResourceId, Picture> icons_;
    Picture arrow_, coin_, repair_, check_, disc_, ring_, stars_[3];
    TextLayout text_;
};

}  // namespace mapwright
