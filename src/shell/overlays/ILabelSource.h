#pragma once
// How a feature puts labels over the map. In each frame it says which labels it has and where, on a building or on
// anything that moves. A label is redrawn when its content changes; otherwise its last drawing is mostly reused.
//
//     class CargoLabels : public ILabelSource {
//         void AddLabels(LabelFrame& frame) override {
//             kept_.resize(trains_.size());
//             for (std::size_t i = 0; i < trains_.size(); ++i)
//                 frame.At(trains_[i].place, [&] {
//                     const Cargo cargo = CargoOf(trains_[i]);
//                     frame.Show(kept_[i], cargo, [&] { DrawCargo(frame.painter, cargo); });
//                     DrawBar(frame.painter, trains_[i].progress);  // what changes all the time isn't kept
//                 });
//         }
//         std::vector<KeptLabel<Cargo>> kept_;
//     };
//     scene.Bind<CargoLabels>().As<ILabelSource>();
//
// Later sources cover earlier ones, so a label at a building's place is drawn over the building's own. To change or
// replace the building's label, see IBuildingLabelChanger; for a label with buttons, WorldSpaceUI::RegisterExternalUi.
// LabelPainter is a service and has the pieces that labels share.
#include <optional>

#include "engine/draw/Stamp.h"

namespace mapwright {

// How much of the labels the player can read from the camera's distance.
enum class LabelDetail { Far, Middle };

struct LabelStamp {
    Stamp stamp;
    LabelDetail detail = LabelDetail::Middle;
    std::int64_t shownIn = 0, newUntil = 0, newAgainIn = 0;  // frames
};

// A label's last content and its drawing. Apart from the detail, the drawing must depend on the content alone. This is
// only a cache, so it can be reused for another label.
template <class Content>
struct KeptLabel : LabelStamp {
    std::optional<Content> content;
};

struct LabelFrame {
    Painter& painter;
    std::int64_t number;
    double now;  // in seconds, from the loop
    LabelDetail detail;
    Transform groundToScreen;
    Vec2 up, screen;  // a unit of height on the screen, and the screen's size
    float scale;
    bool isZooming;

    static bool IsNearScreen(Vec2 point, Vec2 screen) {
        constexpr float margin = 150;
        return point.x >= -margin && point.y >= -margin && point.x <= screen.x + margin && point.y <= screen.y + margin;
    }

    // Draws around the place, growing and shrinking with the map, or not at all if the place is off the screen.
    void At(Vec3 place, auto draw) {
        const Vec2 point = groundToScreen.Apply({place.x, place.z}) + up * place.y;
        if (IsNearScreen(point, screen)) painter.Within({{scale, 0}, {0, scale}, point}, draw);
    }

    template <class Content>
    void Show(KeptLabel<Content>& label, const Content& content, auto drawAnew) {
        const bool isNew = label.content != content;
        if (isNew) label.content = content;
        if (NeedsDrawing(label, isNew))
            label.stamp.Record(painter, drawAnew);
        else
            label.stamp.Show(painter);
    }

private:
    bool NeedsDrawing(LabelStamp& label, bool isNew) const;
};

class ILabelSource {
public:
    virtual ~ILabelSource() = default;
    virtual void AddLabels(LabelFrame& frame) = 0;
};

}  // namespace mapwright
