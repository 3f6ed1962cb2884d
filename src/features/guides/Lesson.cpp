#include "features/guides/Lesson.h"

#include "engine/run/Scenes.h"
#include "services/core/ids/ContentNames.h"
#include "services/persistence/SaveService.h"
#include "shell/overlays/PopupsController.h"
#include "shell/ui/FlyResourceController.h"
#include "shell/ui/UiHierarchyProvider.h"
#include "world/economy/WalletService.h"

namespace mapwright {
namespace {

constexpr float connectStepDuration = 1.5f;

Flow<> Store(Flow<bool> flow, bool& result) { result = co_await flow; }

}  // namespace

Lesson::Lesson(const LessonServices& services)
    : LessonLocks(services), LessonHands(services), LessonWaits(services), services_(services) {}

Flow<bool> Lesson::Tap(Handle<Node> button, TapOptions options) {
    const auto lock = LockUiStep(button, options.lock);
    // Touches beside the button pass through its locked window. A line that is being drawn may still be finished.
    const auto map = LockMapInput(std::nullopt, MapUserInput::nowhere);
    const auto hand = ShowTapHand(button, options.hand);
    co_return co_await WaitForButtonClick(button);
}

Flow<bool> Lesson::Tap(std::string anchor, TapOptions options) {
    const int step = nextStep++;
    while (const auto button = co_await services_.anchors.Await(anchor)) {
        nextStep = step;
        auto here = options;
        if (!here.hand.at) here.hand.at = services_.anchors.Find(anchor + "_hand");
        bool isTapped = false;
        const auto isGone = [&] { return !button || services_.anchors.Find(anchor) != button; };
        if (co_await Any(Store(Tap(button, here), isTapped), Until(isGone)) == 0) co_return isTapped;
    }
    co_return false;
}

Flow<bool> Lesson::TapBuilding(Hex hex) {
    services_.popups.CloseAll();  // another building's popup would hide this one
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
    const auto hand = ConnectHand([=, this] { return services_.hands.PointOf(from); },
                                  [=, this] { return services_.hands.PointOf(to); }, connectStepDuration, ease);
    const auto input = LockMapInput(to, from);
    co_return co_await WaitForConnectionCreated(from, to);
}

Flow<bool> Lesson::BreakConnection(Hex crossed) {
    const auto hand = ShowTapHandOnLine(crossed);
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
    if (gift.amount > 0) services_.wallet.Accrue(gift, source);
    services_.saves.Commit();
    const bool isUnderSplash =
        services_.scenes.Find(Constants::Scene::FIRST_ENTER) || services_.scenes.Find(Constants::Scene::TRANSITION);
    if (gift.amount <= 0 || isUnderSplash) return;
    const auto icons = gift.amount == 1 ? std::optional(1) : std::nullopt;
    services_.flights.FlyFrom(services_.interface.windowCanvas.StagePoint(), gift.currency, icons);
}

}  // namespace mapwright
