#pragma once
#include <functional>

#include "engine/base/TypeName.h"
#include "engine/flow/Flow.h"
#include "engine/flow/Together.h"
#include "engine/nodes/Node.h"
#include "features/guides/LessonServices.h"
#include "shell/ui/Navigator.h"
#include "world/map/Hex.h"

namespace mapwright {

struct Building;
struct Refusal;

enum class CameraScaling { ByPlayer, Auto };

// The functions with which a lesson waits. Each wait for the player is the guide's next numbered step, and is reported
// when they have acted. If the player doesn't need to act any more, nothing is reported.
//
// A wait that returns a bool doesn't leave the player stuck: if its target is missing, out of reach or too expensive
// for them ever to buy, it writes a log line and returns false.
class LessonWaits {
public:
    explicit LessonWaits(const LessonServices& services) : services_(services) {}

    void Begin(std::string_view title);  // called by the manager before each script
    int nextStep = 1;
    bool isInVain = false;  // set by a script that ends without teaching anything: its guide may start again
    void ReportStep() { Report(nextStep++); }

    // Lets the player read and use windows in peace. If they don't touch the screen for a while, a hand shows where to
    // close the window, since the lesson keeps windows from leading anywhere.
    Flow<> WaitForAllWindowsClosedStep();
    Flow<> WaitForCameraAvailable();
    template <class W>
    Flow<> WaitUntilRead() {
        co_await Any(services_.navigator.AwaitWindowClose<W>(), PointAtClose());
    }
    Flow<> WaitForRewardsToLand();
    // Returns the window once it is on top, or null if that takes too long.
    template <class W>
    Flow<std::shared_ptr<W>> Top() {
        co_await Patiently([this] { return services_.navigator.TryGetTopScreen<W>() != nullptr; }, TypeName<W>());
        co_return services_.navigator.TryGetTopScreen<W>() ? services_.navigator.TryGetControllerInHistory<W>()
                                                           : nullptr;
    }
    // Waits until the camera has reached the hex, even if it is locked, and keeps it there while the result lives.
    Flow<Scope> FollowCameraStep(Hex hex);
    // Waits until the camera reaches the size, whether it has to zoom in or out.
    Flow<> WaitForCameraScale(float endScale, CameraScaling scaling = CameraScaling::ByPlayer);

    // Waits for a click on one of these nodes, or on a button below them. Gives up if none of them could be tapped for
    // a while.
    Flow<bool> WaitForAnyButtonClick(std::vector<Handle<Node>> targets);
    Flow<bool> WaitForButtonClick(Handle<Node> target) { return WaitForAnyButtonClick({target}); }
    Flow<bool> WaitForBuildingClick(Hex hex);
    Flow<bool> WaitForUpgradeTap(Hex hex);
    Flow<bool> WaitForHexOpened(Hex hex);
    // If the source has no line left to draw, it gets one more.
    Flow<bool> WaitForConnectionCreated(Hex from, Hex to);
    Flow<bool> WaitForConnectionBroke();
    Flow<bool> WaitForLockOpened(int sectorIndex);
    Flow<> WaitForX2BoostActivate();

private:
    Flow<> PointAtClose();
    const Node* FindClose() const;
    Flow<bool> WaitForPlayer(int step, Flow<> action, std::function<Refusal()> check, std::string target);
    bool IsInReach(Hex hex) const;
    bool IsUnderWindow(Node& button) const;
    Flow<> Patiently(std::function<bool()> condition, std::string target);
    Building* ExpectBuilding(Hex hex);
    bool Miss(std::string_view target) const;
    void Report(int step);

    const LessonServices& services_;
    std::string_view title_;
};

}  // namespace mapwright
