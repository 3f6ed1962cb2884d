#pragma once
#include "shell/overlays/LabelPainter.h"

namespace mapwright {

// How a feature changes what buildings tell: `scene.Bind<StationLabels>().As<IBuildingLabelChanger>()`. It may set
// fields, give a label to a building without one, or take it away and draw its own as an ILabelSource.
class IBuildingLabelChanger {
public:
    virtual ~IBuildingLabelChanger() = default;
    // In each frame, for each building on the screen, closed ones and those of rivals too.
    virtual void ChangeLabel(const Building& building, std::optional<BuildingLabel>& label) = 0;
};

// The labels of all buildings.
class BuildingLabels : public ILabelSource {
public:
    BuildingLabels(const Buildings& buildings, const MapEconomy& economy, LabelPainter& labels,
                   std::vector<IBuildingLabelChanger*> changers)
        : buildings_(buildings), economy_(economy), labels_(labels), changers_(std::move(changers)) {}

    void AddLabels(LabelFrame& frame) override;

private:
    struct BuildingUI {
        Vec3 place;
        double workedLast = 0;  // when its lines were last seen as they should be
        float warning = 0;      // how red it is
        KeptLabel<BuildingLabel> kept = {};
    };

    void Draw(LabelFrame& frame, BuildingUI& ui, const Building& building);
    static void UpdateWarning(const LabelFrame& frame, BuildingUI& ui, const BuildingLabel& label);

    const Buildings& buildings_;
    const MapEconomy& economy_;
    LabelPainter& labels_;
    std::vector<IBuildingLabelChanger*> changers_;
    std::vector<BuildingUI> uis_;  // in the order of the buildings
};

}  // namespace mapwright
