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

// Signs at the edge of the screen that point to things beyond it (IEdgeSignSource.h). They stay at the edge of the area
// that the HUD leaves free, and so make way for the banner when the HUD does. A sign is hidden if there is no room for
// it, or while a lesson's lock keeps the player from tapping it.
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
    // The part of the screen where the map is visible: things there need no sign. The map is visible between the HUD's
    // other parts, but not behind the bars at the bottom and the banner.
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
    // Things on the screen that signs keep clear of. If there is no other place, a sign may cover buildings, but
    // nothing else.
    std::vector<Vec2> buildingPlaces_, taken_;  // the latter by prices, pickups and the signs placed so far
    std::vector<Rect> buttons_;
    std::pair<Vec3, float> eye_;  // the camera's place and size in the last step
    int framesAtRest_ = 0;
    Scope scope_;
};

}  // namespace mapwright
