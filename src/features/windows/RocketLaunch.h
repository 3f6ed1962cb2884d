#pragma once
#include "world/levels/FinishLevelCommand.h"

namespace mapwright {

class DragCamera;
class GoalBuilding;
class Haptics;
struct UiHierarchyProvider;

// The rocket leaves, and the screen fades out behind it.
class RocketLaunch : public ILevelEnding {
public:
    RocketLaunch(GoalBuilding& rocket, DragCamera& camera, Haptics& haptics, UiHierarchyProvider& interface)
        : rocket_(rocket), camera_(camera), haptics_(haptics), interface_(interface) {}

    Flow<> PlayLaunch() override;

private:
    Flow<> StartFlyAnimation();

    GoalBuilding& rocket_;
    DragCamera& camera_;
    Haptics& haptics_;
    UiHierarchyProvider& interface_;
};

}  // namespace mapwright
