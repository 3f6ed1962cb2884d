#pragma once
#include "engine/flow/Signals.h"
#include "features/capture/ui/CtOwnerFaces.h"
#include "shell/overlays/LabelPainter.h"

namespace mapwright {

// Draws the signs over cities that aren't the player's: the face of the rival who holds the city, or a sign that nobody
// holds it yet. When a rival takes a hex from the player, the rival's face rises from that hex. The player's own cities
// have the signs of their advisors.
class CtBuildingPointers : public ILabelSource {
public:
    CtBuildingPointers(const Map& map, const Buildings& buildings, CtOwnerFaces& faces, LabelPainter& labels,
                       Pictures& pictures);

    void ShowTakeover(Hex hex, std::string_view by);
    void AddLabels(LabelFrame& frame) override;

    bool IsDebugInfoActive = false;  // shows the bots' ids beside their names

private:
    struct CityPointer {
        const OwnerFace* face;  // nullptr if the owner is unknown
        bool hasDebugInfo;
        friend bool operator==(const CityPointer&, const CityPointer&) = default;
    };
    struct Takeover {
        Vec3 place;
        const OwnerFace* face;
        double start;
    };

    void DrawEnemyCity(Painter& painter, const CityPointer& city, std::string_view owner);
    void DrawClosedCity(Painter& painter);
    void DrawFace(Painter& painter, const OwnerFace* face, Vec2 middle);
    void Draw(LabelFrame& frame, const Takeover& takeover);

    const Map& map_;
    const Buildings& buildings_;
    CtOwnerFaces& faces_;
    LabelPainter& labels_;
    Pictures& pictures_;
    Picture city_;
    std::map<std::string, Picture, std::less<>> avatars_;
    std::vector<KeptLabel<CityPointer>> kept_;
    KeptLabel<int> keptClosed_;
    std::vector<Takeover> takeovers_;
};

}  // namespace mapwright
