#pragma once
#include "engine/widgets/Buttons.h"
#include "features/guides/LessonHands.h"
#include "features/guides/LessonLocks.h"
#include "services/core/resources/PriceAward.h"
#include "shell/ui/Anchors.h"
#include "world/connections/MapUserInput.h"

namespace mapwright {

class AnalyticsManager;
struct Building;
class Buildings;
class ConnectionsService;
class OpenHexCommand;
struct Refusal;
class SaveService;
class Signals;
class TryUnlockSectorCommand;
class UpgradeBuildingCommand;
class WalletService;

struct TapOptions {
    UiLockOptions lock;
    TapHandOptions hand;
};
enum class CameraScaling { ByPlayer, Auto };

// The words in which guides are written. A lock or a hand lasts as long as its result, so a block of the script undoes
// its own in reverse order when it ends. Whatever waits for the player takes the next number of the guide's steps, and
// reports it when he has acted; where he need not act any more, nothing is reported.
//
// No wait locks a player out: one whose target is missing, out of his reach or more than he will ever be able to pay
// says so in the log and gives false.
//
// Every IGuideStep without a word here is one of the language's own:
//
//     GuideQueue                                  a block, or a flow
//     ActionStep                                  a statement, and a LambdaDisposable that undoes it
//     AsyncActionStep, WaitStep, WaitForTaskStep  co_await flow
//     Wait, WaitUntilStep                         co_await Seconds(0.3f), co_await Until(condition)
//     WaitAnyStep, WaitForAllStepsCompletedStep   co_await Any(...), co_await All(...)
//     WaitWarmupWindowStep                        const auto loaded = navigator.Warmup<W>()
//     InstantiateGameObject                       ShowTapHand and its options, since nothing else is ever placed
class Lesson : public LessonLocks, public LessonHands {
public:
    Lesson(Navigator& navigator, Anchors& anchors, GuideCanvas& guideCanvas, HandHintService& hands,
           UiHierarchyProvider& interface, PopupsController& popups, DragCamera& camera, MapUserInput& mapInput,
           Map& map, MapSectors& sectors, Buildings& buildings, ConnectionsService& connections, Signals& signals,
           WalletService& wallet, SaveService& saves, AnalyticsManager& analytics, OpenHexCommand& openHex,
           UpgradeBuildingCommand& upgrades, TryUnlockSectorCommand* unlockSector);

    void Begin(std::string_view title);  // the manager's, before each script
    int nextStep = 1;
    void ReportStep() { Report(nextStep++); }

    // --- Whole blocks: they lock, show the hand, wait and undo.

    Flow<bool> Tap(Handle<Node> button, TapOptions options = {});
    // Waits for the anchor to show, and keeps up with a list that is filled anew. The hand points at "<anchor>_hand"
    // where the layout has that.
    Flow<bool> Tap(std::string anchor, TapOptions options = {});
    Flow<bool> TapBuilding(Hex hex);
    Flow<bool> OpenHex(Hex hex);
    Flow<bool> Connect(Hex from, Hex to, Ease ease = Ease::Linear);
    Flow<bool> BreakConnection(Hex crossed);
    Flow<> ZoomTo(Hex hex, float size);  // leaves the camera free, also one that was locked before
    // Once in a player's life: the flag is a saved one.
    void GiveOnce(bool& isGiven, const PriceAward& gift);

    // --- Waits

    Flow<> WaitForAllWindowsClosedStep();
    Flow<> WaitForCameraAvailable();
    // Null if it doesn't come to the top within a while.
    template <class W>
    Flow<std::shared_ptr<W>> Top() {
        co_await Patiently([this] { return navigator_.TryGetTopScreen<W>() != nullptr; }, TypeName<W>());
        co_return navigator_.TryGetTopScreen<W>() ? navigator_.TryGetControllerInHistory<W>() : nullptr;
    }
    // In a window that comes to the top: only that button answers, and the whole window stays light.
    template <class W>
    Flow<bool> TapIn(std::string anchor) {
        const auto window = co_await Top<W>();
        if (!window) co_return false;
        co_return co_await Tap(anchor, {.lock = {.hole = window->node}});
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
    Flow<bool> WaitForPlayer(int step, Flow<> action, std::function<Refusal()> check, std::string target);
    bool IsInReach(Hex hex) const;
    bool IsUnderWindow(Node& button) const;
    Flow<> Patiently(std::function<bool()> condition, std::string target);
    Building* ExpectBuilding(Hex hex);
    bool Miss(std::string_view target) const;
    void Report(int step);

    Navigator& navigator_;
    Anchors& anchors_;
    HandHintService& hands_;
    DragCamera& camera_;
    Map& map_;
    MapSectors& sectors_;
    Buildings& buildings_;
    ConnectionsService& connections_;
    Signals& signals_;
    WalletService& wallet_;
    SaveService& saves_;
    AnalyticsManager& analytics_;
    OpenHexCommand& openHex_;
    UpgradeBuildingCommand& upgrades_;
    TryUnlockSectorCommand* unlockSector_;  // the main map's only
    std::string_view title_;
};

}  // namespace mapwright
