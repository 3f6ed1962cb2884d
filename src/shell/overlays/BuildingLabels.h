#pragma once
#include "shell/overlays/LabelPainter.h"
#include "world/connections/ConnectionsService.h"

namespace mapwright {

// How a feature changes the labels of buildings: `scene.Bind<BuildingFireProvider>().As<IBuildingLabelChanger>()`.
// It may set fields, give a label to a building without one, or remove a label and draw its own as an ILabelSource.
class IBuildingLabelChanger {
public:
    virtual ~IBuildingLabelChanger() = default;
    // Called in each frame for each building on the screen, including closed buildings and those of rivals.
    virtual void ChangeLabel(const Building& building, std::optional<BuildingLabel>& label) = 0;
};

class BuildingLabels : public ILabelSource {
public:
    BuildingLabels(Buildings& buildings, ConnectionsService& connections, const MapEconomy& economy,
                   LabelPainter& labels, std::vector<IBuildingLabelChanger*> changers);

    void AddLabels(LabelFrame& frame) override;

private:
    struct BuildingUI {
        Vec3 place;
        double changedAt;  // when it was opened, got a line or lost its last one
        double seenAt;     // when its label was last on the screen
        bool isWarned = false;
        float warning = 0;                  // how red it is
        std::optional<float> growth;        // how far a city's bar has come
        std::vector<ResourceId> firstHeld;  // a warehouse's goods, in the order in which they came
        KeptLabel<BuildingLabel> kept;
    };

    BuildingUI& UIOf(const Building& building);
    void Draw(LabelFrame& frame, BuildingUI& ui, const Building& building);
    static void UpdateWarning(double now, BuildingUI& ui, const BuildingLabel& label);
    static void UpdateGrowth(double now, BuildingUI& ui, float progress);
    static void KeepOrder(BuildingUI& ui, BuildingLabel& label);

    const Buildings& buildings_;
    const MapEconomy& economy_;
    LabelPainter& labels_;
    std::vector<IBuildingLabelChanger*> changers_;
    std::vector<BuildingUI> uis_;  // in the order of the buildings
    Scope listeners_;
};

}  // namespace mapwright
