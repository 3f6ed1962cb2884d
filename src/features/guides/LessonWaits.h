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

// What a lesson waits for. Each wait for the player takes the next number of the guide's steps, and reports it when he
// has acted; where he need not act any more, nothing is reported.
//
// No wait locks a player out: one whose target is missing, out of his reach or more than he will ever be able to pay
// says so in the log and gives false.
class LessonWaits {
public:
    explicit LessonWaits(const LessonServices& services) : services_(services) {}

    void Begin(std::string_view title);  // the manager's, before each script
    int nextStep = 1;
    bool isInVain = false;  // set by a script that ends without having taught: its guide may start again
    void ReportStep() { Report(nextStep++); }

    // The player reads windows in peace, and uses them. Who does neither is shown after a while where to close them:
    // meanwhile the lesson keeps them from leading anywhere.
    Flow<> WaitForAllWindowsClosedStep();
    Flow<> WaitForCameraAvailable();
    template <class W>
    Flow<> WaitUntilRead() {
        co_await Any(services_.navigator.AwaitWindowClose<W>(), PointAtClose());
    }
    Flow<> WaitForRewardsToLand();
    // Null if it doesn't come to the top within a while.
    template <class W>
    Flow<std::shared_ptr<W>> Top() {
        co_await Patiently([this] { return services_.navigator.TryGetTopScreen<W>() != nullptr; }, TypeName<W>());
        co_return services_.navigator.TryGetTopScreen<W>() ? services_.navigator.TryGetControllerInHistory<W>()
                                                           : nullptr;
    }
    // Goes on when the camera has arrived, also a locked one, and keeps it there while the result lives.
    Flow<Scope> FollowCameraStep(Hex hex);
    // Until the size is reached from the side on which it began.
    Flow<> WaitForCameraScale(float endScale, CameraScaling scaling = CameraScaling::ByPlayer);

    // The buttons are these nodes and those below them. It gives up when none could be tapped for a while.
    Flow<bool> WaitForAnyButtonClick(std::vector<Handle<Node>> targets);
    Flow<bool> WaitForButtonClick(Handle<Node> target) { return WaitForAnyButtonClick({target}); }
    Flow<bool> WaitForBuildingClick(Hex hex);
    Flow<bool> WaitForUpgradeTap(Hex hex);
    Flow<bool> WaitForHexOpened(Hex hex);
    // A source that has no line left gets one more.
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
