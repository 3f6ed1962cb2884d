#pragma once
#include <array>
#include <set>
#include <string>
#include <vector>

#include "engine/data/Files.h"
#include "engine/draw/Picture.h"
#include "engine/flow/Event.h"
#include "engine/math/Ease.h"
#include "engine/nodes/Node.h"

namespace mapwright {

class Painter;
class RecordFields;

// What a clip can change on a part of an animated picture.
enum class Movement : std::uint8_t { X, Y, ScaleX, ScaleY, Scale, Turn, Alpha, Frame, Count };
constexpr auto NamesOf(Movement) {
    using enum Movement;
    return EnumNames<Movement>({{X, "X"},
                                {Y, "Y"},
                                {ScaleX, "ScaleX"},
                                {ScaleY, "ScaleY"},
                                {Scale, "Scale"},
                                {Turn, "Turn"},
                                {Alpha, "Alpha"},
                                {Frame, "Frame"}});
}

// A drawing whose parts are moved by clips: "ChestWood" is described by assets/Animations/ChestWood.json, in this form:
//
//     {
//         "size": [200, 160],
//         "parts": [{"name": "Lid", "pictures": ["Assets/Pictures/Lid.svg"], "place": [100, 80], "size": [160, 60]}],
//         "clips": [
//             {"name": "Closed"},
//             {"name": "Open", "flag": "open", "seconds": 0.4,
//              "tracks": [{"part": "Lid", "movement": "Turn", "points": [[0, 0], [0.4, 70]]}]}
//         ]
//     }
//
// The first clip plays by default. If flags are set, the last clip with one of them plays instead.
class AnimatedPicture {
public:
    AnimatedPicture() = default;
    AnimatedPicture(std::string_view name, const Files& files, Pictures& pictures);

    void SetFlag(std::string_view flag, bool isSet);
    const std::string& Clip() const;

    void Advance(float seconds);
    void Draw(Painter& painter, const Rect& rect) const;

    void Fields(RecordFields& field);

private:
    using Pose = std::array<float, static_cast<std::size_t>(Movement::Count)>;
    struct Part {
        std::string name, on;               // `on` is the part it moves with, listed before it
        std::vector<std::string> pictures;  // its frames
        Vec2 place, size, pivot{0.5f, 0.5f};
        std::vector<Picture> frames;
        Pose before{};
        void Fields(RecordFields& field);
    };
    struct Track {
        std::string part;
        Movement movement{};
        Curve points;
        void Fields(RecordFields& field);
    };
    struct ClipData {
        std::string name, flag;
        float seconds = 1;
        bool loops = false;
        std::vector<Track> tracks;
        void Fields(RecordFields& field);
    };

    void Start(std::size_t clip);
    Pose PoseOf(const Part& part) const;

    Vec2 size_;
    std::vector<Part> parts_;
    std::vector<ClipData> clips_;

    std::set<std::string, std::less<>> flags_;
    std::size_t clip_ = 0;
    float time_ = 0;
    float blend_ = 1;  // 0 to 1, from the parts' poses when the clip began to those of the clip
};

}  // namespace mapwright
