#include "features/guides/Lesson.h"

#include "services/persistence/SaveService.h"
#include "world/economy/WalletService.h"

namespace mapwright {
namespace {

constexpr float connectStepDuration = 1.5f;

Flow<> Store(Flow<bool> flow, bool& result) { result = co_await flow; }

}  // namespace

Lesson::Lesson(Navigator& navigator, Anchors& anchors, GuideCanvas& guideCanvas, HandHintService& hands,
               UiHierarchyProvider& interface, PopupsController& popups, DragCamera& camera, MapUserInput& mapInput,
               Map& map, MapSectors& sectors, Buildings& buildings, ConnectionsService& connections, Signals& signals,
               WalletService& wallet, SaveService& saves, AnalyticsManager& analytics, OpenHexCommand& openHex,
               UpgradeBuildingCommand& upgrades, TryUnlockSectorCommand* unlockSector)
    : LessonLocks(navigator, guideCanvas, interface, popups, camera, mapInput),
      LessonHands(hands, interface, camera),
      LessonWaits(navigator, hands, camera, map, sectors, buildings, connections, signals, wallet, analytics, openHex,
                  upgrades, unlockSector),
      anchors_(anchors),
      hands_(hands),
      wallet_(wallet),
      saves_(saves) {}

Flow<bool> Lesson::Tap(Handle<Node> button, TapOptions options) {
    const auto lock = LockUiStep(button, options.lock);
    const auto hand = ShowTapHand(button, options.hand);
    co_return co_await WaitForButtonClick(button);
}

Flow<bool> Lesson::Tap(std::string anchor, TapOptions options) {
    const int step = nextStep++;
    while (const auto button = co_await anchors_.Await(anchor)) {
        nextStep = step;
        auto here = options;
        if (!here.hand.at) here.hand.at = anchors_.Find(anchor + "_hand");
        bool isTapped = false;
        const auto isGone = [&] { return !button || anchors_.Find(anchor) != button; };
        if (co_await Any(Store(Tap(button, here), isTapped), Until(isGone)) == 0) co_return isTapped;
    }
    co_return false;
}

Flow<bool> Lesson::TapBuilding(Hex hex) {
    const auto hand = ShowTapHand(hex);
    const auto input = LockMapInput(hex);
    co_return co_await WaitForBuildingClick(hex);
}

Flow<bool> Lesson::OpenHex(Hex hex) {
    const auto hand = ShowTapHand(hex);
    const auto input = LockMapInput(hex);
    co_return co_await WaitForHexOpened(hex);
}

Flow<bool> Lesson::Connect(Hex from, Hex to, Ease ease) {
    const auto hand = ConnectHand([=, this] { return hands_.PointOf(from); }, [=, this] { return hands_.PointOf(to); },
                                  connectStepDuration, ease);
    const auto input = LockMapInput(to, from);
    co_return co_await WaitForConnectionCreated(from, to);
}

Flow<bool> Lesson::BreakConnection(Hex crossed) {
    const auto hand = ShowTapHand(crossed);
    const auto input = LockMapInput(crossed);
    co_return co_await WaitForConnectionBroke();
}

Flow<> Lesson::ZoomTo(Hex hex, float size) {
    const auto camera = LockCameraMove();
    const auto input = LockMapInput(MapUserInput::nowhere);
    co_await All(FollowCameraStep(hex), WaitForCameraScale(size, CameraScaling::Auto));
}

void Lesson::GiveOnce(bool& isGiven, const PriceAward& gift, std::string_view source) {
    if (std::exchange(isGiven, true)) return;
    if (gift.amount > 0) wallet_.Accrue(gift, source);
    saves_.Commit();
}

}  // namespace mapwright
