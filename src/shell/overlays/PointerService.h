#pragma once
#include <deque>

#include "shell/overlays/BasePointer.h"
#include "shell/overlays/PopupsController.h"
#include "shell/ui/Hud.h"
#include "world/connections/DragCamera.h"
#include "world/connections/IMapInputHandler.h"

namespace mapwright {

class SectorLockUI;
class TilesPricesUI;

// Signs at the edge of the screen that lead to what waits for the player beyond it (IEdgeSignSource.h). They keep to
// the edge of what the HUD leaves free, and so make way for the banner when the HUD does. A sign that finds no place
// there hides, and so does any that a lesson's lock keeps from being tapped.
class PointerService {
public:
    struct Services {
        UiHierarchyProvider& interface;
        const Hud& hud;
        Anchors& anchors;
        DragCamera& camera;
        Input& input;
        const Buildings& buildings;
        PopupsController& popups;
        const BuildingPopup& popup;
        TilesPricesUI& prices;
        const SectorLockUI& locks;
        const Map& map;
        std::vector<IMapPickups*> pickups;
    };
    explicit PointerService(const Services& services) : services_(services) {}
    void SetSources(std::vector<IEdgeSignSource*> sources) { sources_ = std::move(sources); }

    void Tick();
    // The part of the screen where the map can be seen: what lies there needs no sign. The map shows between the HUD's
    // other parts, but not through the bars at the bottom and the banner.
    static Rect SightOf(const Hud& hud, Vec2 screen);
    static Vec2 NearestIn(Rect area, Vec2 point);

private:
    void FollowTargets();
    void TryCreatePointer(const EdgeSign& target);
    BasePointer& CreatePointer(const PointerKind& kind);
    Vec2 PointOf(FractionalHex hex, Vec3 offsetFromCenter = {}) const;
    bool MayShow(const BasePointer& pointer) const;
    void FindObstacles(Rect sight);
    std::optional<Vec2> FindPlace(const BasePointer& pointer, Vec2 point) const;
    Flow<> ReturnToMarker(EdgeSign target);

    const Services services_;
    std::vector<IEdgeSignSource*> sources_;
    std::vector<EdgeSign> targets_;
    std::deque<BasePointer> pointers_;
    // What signs keep clear of on the screen. If there is no other place, a sign may cover buildings, but nothing else.
    std::vector<Vec2> buildingPlaces_, taken_;  // the latter by prices, pickups and the signs placed so far
    std::vector<Rect> buttons_;
    std::pair<Vec3, float> eye_;  // the camera's place and size in the last step
    int framesAtRest_ = 0;
    Scope scope_;
};

}  // namespace mapwright
