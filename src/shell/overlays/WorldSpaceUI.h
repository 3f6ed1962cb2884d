#pragma once
#include "shell/overlays/LabelPainter.h"
#include "shell/ui/UiHierarchyProvider.h"
#include "world/connections/DragCamera.h"

namespace mapwright {

// Everything that floats over the map: the labels of all sources (ILabelSource.h), labels with buttons, and on top of
// them the amounts that were just earned.
class WorldSpaceUI {
public:
    WorldSpaceUI(UiHierarchyProvider& interface, const DragCamera& camera, Cities& cities, const WalletService& wallet,
                 LabelPainter& labels);
    void SetSources(std::vector<ILabelSource*> sources) { sources_ = std::move(sources); }

    // Labels grow and shrink with the map. At the camera's usual distance their scale is 1.
    float CalculateScale() const;
    Vec2 CalculatePosition(Vec3 place) const { return camera_.MainCamera().WorldToScreen(place).point; }
    LabelDetail Detail() const;

    void ShowGain(Vec3 place, ResourceId resource, Amount amount, std::string_view note = {});
    // Returns an empty node into which to build one of the few labels that have buttons or tweens. Until the node is
    // removed, it follows the place and the zoom, and is active while the place is on the screen.
    Node& RegisterExternalUi(std::function<Vec3()> place);

    void Draw(Painter& painter);

private:
    struct Gain {
        Vec3 place;
        ResourceId resource;
        Amount amount;
        std::string note;  // beside the amount
        double start;
    };

    LabelFrame BeginFrame(Painter& painter);
    void ForgetOldGains(double now);
    void DrawGains(Painter& painter);
    void Draw(Painter& painter, const Gain& gain);

    Node& node_;
    const DragCamera& camera_;
    LabelPainter& labels_;
    std::vector<ILabelSource*> sources_;
    std::vector<Gain> gains_;
    Connection sold_;

    // These are from the last frame.
    std::int64_t frame_ = 1;
    double now_ = 0;
    float scale_ = 0;
};

}  // namespace mapwright
