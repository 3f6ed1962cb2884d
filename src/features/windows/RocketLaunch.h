#pragma once
#include "shell/ui/Navigator.h"
#include "world/levels/FinishLevelCommand.h"

namespace mapwright {

class DragCamera;
class FlyResourceController;
class GoalBuilding;
class Haptics;
class IAudioService;
struct UiHierarchyProvider;

// Plays the end of a level: the player's last rewards arrive, the rocket leaves, the screen fades out behind it, and
// the level map shows its flight. From the launch until the scene ends, touches do nothing and no other window opens.
class RocketLaunch : public ILevelEnding {
public:
    struct Services {
        GoalBuilding& rocket;
        DragCamera& camera;
        Haptics& haptics;
        IAudioService& audio;
        UiHierarchyProvider& interface;
        Late<Navigator> navigator;
        Late<FlyResourceController> flights;
    };
    explicit RocketLaunch(const Services& services) : services_(services) {}

    Flow<> PlayLaunch() override;
    Flow<> PlayTransition() override;

private:
    Flow<> AwaitLastRewards();
    Flow<> StartFlyAnimation();

    const Services services_;
    NavigationLock onlyLevelMap_;
};

}  // namespace mapwright
