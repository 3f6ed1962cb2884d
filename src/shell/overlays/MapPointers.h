#pragma once
#include "shell/overlays/IEdgeSignSource.h"
#include "shell/overlays/PopupsController.h"
#include "world/connections/DragCamera.h"

namespace mapwright {

// Signs at the edge of the screen that lead to what waits for the player beyond it (IEdgeSignSource.h).
class MapPointers {
public:
    MapPointers(UiHierarchyProvider& interface, DragCamera& camera, const Buildings& buildings,
                PopupsController& popups, const Hud& hud)
        : node_(interface.backHud), camera_(camera), buildings_(buildings), popups_(popups), hud_(hud) {}
    void SetSources(std::vector<IEdgeSignSource*> sources) { sources_ = std::move(sources); }

    void Tick();

private:
    void FindTargets();
    Vec2 PointOf(FractionalHex hex) const;
    void FindBuildings();
    void AddSign();
    void Place(std::size_t index, bool isNew);
    Vec2 FindPlace(Vec2 point) const;
    Flow<> GoTo(EdgeSign target);

    Node& node_;
    DragCamera& camera_;
    const Buildings& buildings_;
    PopupsController& popups_;
    const Hud& hud_;
    std::vector<IEdgeSignSource*> sources_;
    std::vector<EdgeSign> targets_;
    std::vector<Node*> signs_;
    std::vector<Vec2> taken_;  // where buildings and the signs placed so far lie on the screen
};

}  // namespace mapwright
