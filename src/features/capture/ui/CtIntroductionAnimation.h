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

// The first visit of a run begins with a tour: the whole map, then clockwise from city to city, where the player meets
// his rivals, and at last his own. Meanwhile the interface rests and takes no touch.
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

    // Where the tour stops: the cities that are somebody's from the start. The player's is the last.
    std::vector<const Building*> EnumerateCitiesInClockwiseDirection() const;

private:
    class Stage;
    struct View {
        FractionalHex center;
        float size;
    };
    View WholeMap() const;
    Tween FlyTo(Vec2 start, Vec2 end);
    Node* MakeCard(const Building& city);  // nullptr while nobody knows its owner

    const Services services_;
};

}  // namespace mapwright
