#pragma once
#include "engine/flow/Tween.h"
#include "features/hub/advisors/AdvisorRoster.h"

namespace mapwright {

class DragCamera;
class Layouts;
class Node;
class PopupsController;
class WorldSpaceUI;

// The signs over the open buildings that take an advisor: who works there, and whether that could be improved. A tap
// opens the building's popup; while a lesson prevents that, the signs are faint. A building that no longer takes an
// advisor, because a rival has captured it, loses its sign.
class BuildingPointersUI {
public:
    BuildingPointersUI(AdvisorRoster& roster, Buildings& buildings, WorldSpaceUI& worldSpace, PopupsController& popups,
                       const DragCamera& camera, Layouts& layouts);

    void Tick();
    void FadeAsPlayerComesNear();  // for a map where they would hide the buildings

private:
    struct Pointer {
        const Building* building;
        Node* holder;  // follows the building over the screen
        Node* view;
    };

    bool Takes(const Building& building) const { return building.open && roster_.Takes(building); }
    void Listen();
    void Register(Building& building);
    void Redraw(const Pointer& pointer) const;
    void RedrawAll();

    AdvisorRoster& roster_;
    Buildings& buildings_;
    WorldSpaceUI& worldSpace_;
    PopupsController& popups_;
    const DragCamera& camera_;
    Layouts& layouts_;
    std::vector<Pointer> pointers_;
    bool isShown_ = false;
    Scope listeners_;
};

}  // namespace mapwright
