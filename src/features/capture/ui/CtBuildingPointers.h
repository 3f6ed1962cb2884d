#pragma once
#include "engine/flow/Signals.h"
#include "features/capture/ui/CtOwnerFaces.h"
#include "shell/overlays/LabelPainter.h"

namespace mapwright {

// The signs over the cities of others: the face of the rival who holds it, or that nobody does yet. When a rival takes
// a hex from the player, his face rises from there. The player's own have their advisors' signs.
class CtBuildingPointers : public ILabelSource {
public:
    CtBuildingPointers(const Map& map, const Buildings& buildings, CtOwnerFaces& faces, LabelPainter& labels,
                       Pictures& pictures);

    void ShowTakeover(Hex hex, std::string_view by);
    void AddLabels(LabelFrame& frame) override;

    bool IsDebugInfoActive = false;  // the ids of bots stand beside their names

private:
    struct CityPointer {
        const OwnerFace* face;  // nullptr while nobody knows him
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
