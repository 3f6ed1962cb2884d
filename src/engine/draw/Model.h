#pragma once
#include <optional>
#include <vector>

#include "engine/draw/Painter.h"

namespace mapwright {

// A small solid object that can face any way, made of boxes, barrels and the like, and lit from the upper left. Its
// lengths are in world units: x is ahead, y up, z to its left. Files in assets/Models describe models:
//
//     {"parts": [
//         {"from": [-0.4, 0.1, -0.2], "to": [0.4, 0.3, 0.2], "color": "red"},
//         {"from": [0.1, 0, 0.2], "to": [0.3, 0.2, 0.25], "outline": "Round", "along": "Z", "bothSides": true}
//     ]}
//
// Parts cover each other correctly as long as their boxes don't overlap.
class Model {
public:
    enum class Outline { Box, Round, Arch, Hull };
    enum class Along { X, Y, Z };

    // An outline extruded along one axis of a box.
    struct Part {
        Vec3 from, to;
        Outline outline = Outline::Box;
        Along along = Along::Y;
        float taper = 1;              // the outline's size at `to`, relative to that at `from`
        std::optional<Color> color;   // by default the `paint` of the view
        std::optional<Color> stripe;  // of every other side
        bool bothSides = false;       // adds a second part, mirrored in z
        void Fields(RecordFields& field);
    };

    struct View {
        float pitch = 50;   // of the camera, in degrees
        float heading = 0;  // degrees, counterclockwise from the right
        float roll = 0;     // degrees about z, as a wheel turns
        Color paint;
        std::optional<Color> grey;         // shows the model in shades of this colour alone
        float back = -1e3f, front = 1e3f;  // the model is cut off behind and ahead of these
    };

    Model() = default;
    explicit Model(const std::vector<Part>& parts);
    void Fields(RecordFields& field);

    // Draws the model around the origin, one point per world unit.
    void Draw(Painter& painter, const View& view) const;

private:
    struct Face {
        std::vector<Vec3> corners;
        Vec3 normal;
        std::optional<Color> color;
    };
    struct Solid {
        Vec3 low, high;
        std::vector<Face> faces;
        bool Covers(const Solid& other, Vec3 toEye) const;
    };

    static Solid Shape(const Part& part, float side);
    void SortFromFarToNear(Vec3 toEye) const;

    std::vector<Solid> solids_;
    // Used within one `Draw`, and kept to reuse their memory.
    mutable std::vector<const Solid*> order_;
    mutable std::vector<Vec3> corners_, cut_;
    mutable std::vector<Vec2> points_;
};

constexpr auto NamesOf(Model::Outline) {
    using enum Model::Outline;
    return EnumNames<Model::Outline>({{Box, "Box"}, {Round, "Round"}, {Arch, "Arch"}, {Hull, "Hull"}});
}
constexpr auto NamesOf(Model::Along) {
    using enum Model::Along;
    return EnumNames<Model::Along>({{X, "X"}, {Y, "Y"}, {Z, "Z"}});
}

}  // namespace mapwright
