#pragma once
#include "engine/flow/Tween.h"
#include "features/capture/map/CaptureEntry.h"
#include "shell/ui/UiHierarchyProvider.h"
#include "world/map/HexLayout.h"

namespace mapwright {

class Buildings;
class CtMapBuildingInfo;
class CtOwnerFaces;
class IAudioService;
class Layouts;
class Map;
struct Building;

// The tour on the first visit in a run: it shows the whole map, then goes clockwise from city to city, introduces the
// rivals there, and ends at the player's own city. During the tour, the interface is hidden and takes no touches.
class CtIntroductionAnimation : public ICtIntroductionAnimation {
public:
    struct Services {
        const Map& map;
        const Buildings& buildings;
        const CtMapBuildingInfo& owners;
        DragCamera& camera;
        UiHierarchyProvider& interface;
        CtOwnerFaces& faces;
        Layouts& layouts;
        IAudioService& audio;
        Scope& scene;
    };
    explicit CtIntroductionAnimation(const Services& services) : services_(services) {}

    Flow<> Play() override;

    // Where the tour stops: the cities that have an owner from the start, the player's own last.
    std::vector<const Building*> EnumerateCitiesInClockwiseDirection() const;

private:
    class Stage;
    struct View {
        FractionalHex center;
        float size;
    };
    View WholeMap() const;
    Tween FlyTo(Vec2 start, Vec2 end);
    Node* MakeCard(const Building& city);  // nullptr if its owner is unknown

    const Services services_;
};

}  // namespace mapwright
