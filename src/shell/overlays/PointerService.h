#pragma once
#include <deque>

#include "shell/overlays/BasePointer.h"
#include "shell/overlays/PopupsController.h"
#include "shell/ui/Hud.h"
#include "world/connections/DragCamera.h"

namespace mapwright {

// Signs at the edge of the screen that lead to what waits for the player beyond it (IEdgeSignSource.h). They keep
// inside the HUD's free area, and so make way for the banner when the HUD does.
class PointerService {
public:
    PointerService(UiHierarchyProvider& interface, const Hud& hud, Anchors& anchors, DragCamera& camera, Input& input,
                   const Buildings& buildings, PopupsController& popups, const BuildingPopup& popup);
    void SetSources(std::vector<IEdgeSignSource*> sources) { sources_ = std::move(sources); }

    void Tick();
    // What lies in here needs no sign. The map shows between the HUD's other parts, but not through the bars at the
    // bottom and the banner.
    static Rect SightOf(const Hud& hud, Vec2 screen);

private:
    void FollowTargets();
    void TryCreatePointer(const EdgeSign& target);
    BasePointer& CreatePointer(const PointerKind& kind);
    Vec2 PointOf(FractionalHex hex, Vec3 offsetFromCenter = {}) const;
    void FindObstacles(Rect sight);
    Vec2 FindPlace(Vec2 point) const;
    Flow<> ReturnToMarker(EdgeSign target);

    UiHierarchyProvider& interface_;
    const Hud& hud_;
    Anchors& anchors_;
    DragCamera& camera_;
    Input& input_;
    const Buildings& buildings_;
    PopupsController& popups_;
    const BuildingPopup& popup_;
    std::vector<IEdgeSignSource*> sources_;
    std::vector<EdgeSign> targets_;
    std::deque<BasePointer> pointers_;
    std::vector<Vec2> taken_;  // where buildings and the signs placed so far lie on the screen
    Scope scope_;
};

}  // namespace mapwright
