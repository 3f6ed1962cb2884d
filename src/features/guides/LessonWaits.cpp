#include "features/guides/LessonWaits.h"

#include "engine/base/Log.h"
#include "engine/device/Input.h"
#include "engine/nodes/Stage.h"
#include "engine/widgets/Buttons.h"
#include "services/wrapper/AnalyticsManager.h"
#include "shell/ui/Anchors.h"
#include "shell/ui/FlyResourceController.h"
#include "shell/ui/HandHintService.h"
#include "world/connections/ConnectionBlocker.h"
#include "world/connections/ConnectionsService.h"
#include "world/connections/MapConnectionInput.h"
#include "world/economy/GameplaySignals.h"
#include "world/economy/OpenHexCommand.h"
#include "world/economy/TryUnlockSectorCommand.h"
#include "world/economy/UpgradeBuildingCommand.h"
#include "world/economy/WalletService.h"

namespace mapwright {
namespace {

constexpr float patienceSeconds = 3, secondsBetweenEarnings = 20, autoScaleSeconds = 1;
constexpr float followSpeed = 5, arrivedSquaredDistance = 0.1f;

// Ends when the condition has been false for a while without a break.
Flow<> UntilLongWithout(std::function<bool()> condition, float patience = patienceSeconds) {
    for (float seconds = 0; seconds < patience; seconds = condition() ? 0 : seconds + Loop::stepSeconds)
        co_await NextFrame();
}

Flow<> NextOf(Event<>& event) { co_await event.Next(); }

// Ends when the event is raised with an argument that fits.
template <class Argument>
Flow<> NextThat(Event<Argument>& event, auto fits) {
    while (!fits(co_await event.Next())) {}
}

auto IsOf(const Building* building) {
    return [building](const auto& signal) { return &signal.building == building; };
}

Flow<> MakeRoomUntilConnected(ConnectionsService& connections, Building& source, const Building& target) {
    do {
        auto& limit = source.connectable.maxOutTransfersCount;
        if (const int count = connections.OutgoingCount(source); count > 0 && limit >= 0 && count >= limit) ++limit;
        co_await connections.ConnectionAdded.Next();
    } while (!connections.HasConnection(source, target));
}

bool WouldTakeLine(const ConnectionsService& connections, const Building& source, const Building& target) {
    const int limit = target.connectable.maxInTransfersCount;
    return source.open && !source.isDamaged && target.open && target.connectable.isConnectEnabled &&
           (limit < 0 || connections.IncomingCount(target) < limit) && MapConnectionInput::CanReceive(source, target);
}

Refusal AvailableIf(bool condition) { return condition ? Refusal::None : Refusal::NotAvailable; }

bool IsCovered(const Node& button) {
    const auto* hit = button.GetStage().HitTest(button.StageBounds().Center());
    return !hit || !hit->IsBelow(button);
}

std::string NameOf(Hex hex) { return fmt::format("hex {}, {}", hex.q, hex.r); }

}  // namespace

void LessonWaits::Begin(std::string_view title) {
    title_ = title;
    nextStep = 1;
    isInVain = false;
}

void LessonWaits::Report(int step) { services_.analytics.TrackTutorialStep(title_, step); }

bool LessonWaits::Miss(std::string_view target) const {
    Log::Warning("Lesson", "{} goes on without its target: {}", title_, target);
    return false;
}

Building* LessonWaits::ExpectBuilding(Hex hex) {
    auto* building = services_.buildings.TryGetBuilding(hex);
    if (!building) Miss("the building on " + NameOf(hex));
    return building;
}

// --- Waits for windows and the camera

Flow<> LessonWaits::WaitForAllWindowsClosedStep() {
    co_await Any(services_.navigator.AwaitAllWindowsClose(), PointAtClose());
}

Flow<> LessonWaits::PointAtClose() {
    constexpr float secondsToRead = 5;
    while (true) {
        const auto* close = FindClose();
        const auto untilHeActs = [&] {
            return Any(services_.input.FingerDown.Next(), Until([&] { return FindClose() != close; }));
        };
        if (co_await Any(Seconds(secondsToRead), untilHeActs()) != 0 || !close) continue;
        const auto hand = services_.hands.ShowTapHandOnScreen(*close);
        co_await untilHeActs();
    }
}

// Returns the button that closes the front window, if a finger can reach it. Ads have no such button, and neither do
// windows while their reward has to be claimed.
const Node* LessonWaits::FindClose() const {
    if (const auto* window = services_.navigator.CurrentScreen())
        for (auto* name : {"Continue", "Close"})
            if (const auto* button = window->node.TryFind(name); button && !IsCovered(*button)) return button;
    return nullptr;
}

Flow<> LessonWaits::WaitForCameraAvailable() {
    return Until([this] { return services_.camera.IsCameraMoveAvailable(); });
}

Flow<> LessonWaits::WaitForRewardsToLand() { return services_.flights.AwaitLanding(); }

Flow<> LessonWaits::Patiently(std::function<bool()> condition, std::string target) {
    if (co_await Any(Until(std::move(condition)), Seconds(patienceSeconds)) == 1) Miss(target);
}

// Doesn't wait for ever, since a camera that is held back at the land's edge never arrives.
Flow<Scope> LessonWaits::FollowCameraStep(Hex hex) {
    Scope following;
    if (!services_.map.Find(hex)) {
        Miss(NameOf(hex));
        co_return following;
    }
    const auto arrived = std::make_shared<OneShot<>>();
    following.Add(Loop::Current().On(StepPhase::Tweens, [this, hex, arrived](float seconds) {
        if (services_.camera.PullTowards(hex, followSpeed * seconds) <= arrivedSquaredDistance) arrived->Complete();
    }));
    co_await Any(*arrived, Seconds(patienceSeconds));
    co_return following;
}

Flow<> LessonWaits::WaitForCameraScale(float endScale, CameraScaling scaling) {
    const int step = nextStep++;
    const float start = services_.camera.OrthographicSize();
    endScale = services_.camera.SizeForScreen(endScale);
    if (scaling == CameraScaling::Auto) {
        Scope zooming;
        co_await Animate(
            zooming, [this](float size) { services_.camera.SetCameraSize(size); }, start, endScale, autoScaleSeconds);
    } else {
        const auto isReached = [=](float size) { return start >= endScale ? size <= endScale : size >= endScale; };
        while (!isReached(co_await services_.camera.OnCameraScale.Next())) {}
    }
    Report(step);
}

// --- Waits for the player

Flow<bool> LessonWaits::WaitForAnyButtonClick(std::vector<Handle<Node>> targets) {
    const int step = nextStep++;
    OneShot<> clicked;
    Scope listening;
    std::vector<Handle<Node>> buttons;
    for (auto& target : targets)
        if (target)
            target->ForEach<Button>([&](Button& button) {
                buttons.emplace_back(button.node);
                listening.Add(button.Clicked.Connect([&clicked] { clicked.Complete(); }));
            });
    const auto canTap = [&] {
        return std::ranges::any_of(buttons, [this](auto& button) {
            return IsShown(button) && button->CanInteract() && !IsUnderWindow(*button);
        });
    };
    if (buttons.empty() || co_await Any(clicked, UntilLongWithout(canTap)) == 1) co_return Miss("a button");
    Report(step);
    co_return true;
}

// A window that opened between two steps catches the touches, and the step's lock keeps the player from closing it.
bool LessonWaits::IsUnderWindow(Node& button) const {
    const auto* top = services_.navigator.CurrentScreen();
    return top && !button.IsBelow(top->node) && IsCovered(button);
}

// A player who only lacks money may take their time, as long as they earn any.
Flow<bool> LessonWaits::WaitForPlayer(int step, Flow<> action, std::function<Refusal()> check, std::string target) {
    const auto isAvailable = [&] {
        const auto refusal = check();
        return refusal.IsDone() || refusal == Refusal::NotEnoughCurrency;
    };
    auto isGettingThere = [&, before = Amount()]() mutable {
        const auto coins = services_.wallet.Coin().Count();
        return std::exchange(before, coins) < coins || check().IsDone();
    };
    const int first = co_await Any(std::move(action), UntilLongWithout(isAvailable),
                                   UntilLongWithout(isGettingThere, secondsBetweenEarnings));
    if (first != 0) co_return Miss(target);
    Report(step);
    co_return true;
}

bool LessonWaits::IsInReach(Hex hex) const {
    const auto [width, height] = services_.camera.MainCamera().screen;
    return services_.camera.IsCameraMoveAvailable() || Rect{0, 0, width, height}.Contains(services_.hands.PointOf(hex));
}

Flow<bool> LessonWaits::WaitForBuildingClick(Hex hex) {
    const int step = nextStep++;
    const auto* building = ExpectBuilding(hex);
    if (!building) co_return false;
    auto click = NextThat(services_.signals.Get<ClickOnBuildingSignal>(), IsOf(building));
    const auto check = [&] {
        return AvailableIf(building->open && !services_.map.At(hex).IsRivals() && IsInReach(hex));
    };
    co_return co_await WaitForPlayer(step, std::move(click), check, NameOf(hex));
}

Flow<bool> LessonWaits::WaitForUpgradeTap(Hex hex) {
    const int step = nextStep++;
    const auto* building = ExpectBuilding(hex);
    if (!building) co_return false;
    auto upgrade = NextThat(services_.signals.Get<UpgradeBuildingSignal>(), IsOf(building));
    const auto check = [&] { return services_.upgrades.Check(*building); };
    co_return co_await WaitForPlayer(step, std::move(upgrade), check, "an upgrade on " + NameOf(hex));
}

Flow<bool> LessonWaits::WaitForHexOpened(Hex hex) {
    const int step = nextStep++;
    const auto* tile = services_.map.Find(hex);
    if (!tile) co_return Miss(NameOf(hex));
    if (tile->open) co_return true;
    auto opening = NextThat(services_.map.Opened, [hex](Hex opened) { return opened == hex; });
    const auto check = [&] { return IsInReach(hex) ? services_.openHex.Check(hex) : Refusal::NotAvailable; };
    co_return co_await WaitForPlayer(step, std::move(opening), check, NameOf(hex));
}

Flow<bool> LessonWaits::WaitForConnectionCreated(Hex from, Hex to) {
    const int step = nextStep++;
    auto *source = ExpectBuilding(from), *target = ExpectBuilding(to);
    if (!source || !target) co_return false;
    if (services_.connections.HasConnection(*source, *target)) co_return true;
    const auto check = [&] {
        return AvailableIf(WouldTakeLine(services_.connections, *source, *target) && IsInReach(from) && IsInReach(to) &&
                           !IsConnectionIntersected(services_.map, services_.buildings, *source, *target));
    };
    co_return co_await WaitForPlayer(step, MakeRoomUntilConnected(services_.connections, *source, *target), check,
                                     fmt::format("a line from {} to {}", NameOf(from), NameOf(to)));
}

Flow<bool> LessonWaits::WaitForConnectionBroke() {
    const int step = nextStep++;
    if (services_.connections.AllConnections().empty()) co_return Miss("a line");
    co_await services_.connections.ConnectionBroke.Next();
    Report(step);
    co_return true;
}

Flow<bool> LessonWaits::WaitForLockOpened(int sectorIndex) {
    const int step = nextStep++;
    if (services_.sectors.Current() >= sectorIndex) co_return true;
    auto unlock = NextOf(services_.sectors.CurrentSectorChanged);
    const auto check = [&] {
        return services_.unlockSector ? services_.unlockSector->Check(services_.sectors.Current() + 1)
                                      : Refusal::NotAvailable;
    };
    co_return co_await WaitForPlayer(step, std::move(unlock), check, "the next sector");
}

Flow<> LessonWaits::WaitForX2BoostActivate() {
    const int step = nextStep++;
    co_await services_.signals.Get<X2BoostActivateSignal>().Next();
    Report(step);
}

}  // namespace mapwright
