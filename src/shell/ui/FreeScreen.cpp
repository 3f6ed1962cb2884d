#include "shell/ui/FreeScreen.h"

#include <algorithm>

#include "engine/base/LambdaDisposable.h"
#include "engine/device/Input.h"
#include "engine/flow/Signals.h"
#include "services/core/session/IntervalTickService.h"
#include "services/core/session/TimeService.h"
#include "services/persistence/GameStateDataLayer.h"
#include "services/wrapper/KwoWrapperGameConfig.h"
#include "shell/ui/WindowTable.h"
#include "world/economy/OpenHexCommand.h"
#include "world/map/MapRules.h"
#include "world/map/MapSectors.h"

namespace mapwright {
namespace {

constexpr int secondsUntilIdle = 15, secondsAfterTouch = 2, secondsToLookAtRegion = 4, secondsAfterWindow = 6;
// In seconds of play, whatever the configuration says: features that a lesson unlocks stay locked until the lesson has
// come.
constexpr int longestWaitForLesson = 180;
constexpr std::size_t keptReports = 100;
constexpr std::int64_t secondsPerHour = 60 * 60;

bool Pays(Interruption asker) { return asker == Interruption::Payment; }
bool ComesAtOnce(Interruption asker) { return Pays(asker) || asker == Interruption::Answer; }

}  // namespace

FreeScreen::FreeScreen(const Services& services) : services_(services), secondsWithoutTouch_(secondsUntilIdle) {
    scope_.Add(services.input.FingerDown.Connect([this](const Finger& finger) { CountTouch(!finger.overInterface); }));
    if (services.rules.isIsland)
        scope_.Add(services.signals.Get<MapOpenTileSignal>().Connect(
            [this] { ++services_.gameState.notes->openHexesOnLevelCount; }));
    scope_.Add(services.sectors.SectorUnlocked.Connect([this] { secondsToLook_ = secondsToLookAtRegion; }));
    scope_.Add(services.navigator.WindowOpen.Connect([this](const Window& window) { NameLatest(window); }));
    scope_.Add(services.navigator.WindowClose.Connect([this] {
        const bool isPlayersOwn = services_.undisturbed.seconds > 0;  // otherwise the window was an interruption
        if (isPlayersOwn) secondsToLeaveWindow_ = secondsAfterWindow;
    }));
    scope_.Add(services.ticks.SecondTicks([this] { CountSecond(); }));
}

void FreeScreen::CountTouch(bool isOnMap) {
    secondsWithoutTouch_ = 0;
    if (isOnMap && IsFree()) ++services_.undisturbed.touches;
}

// Counts only seconds of play, not those in which the player just watches, reads or learns.
void FreeScreen::CountSecond() {
    secondsWithoutTouch_ = services_.input.FingerCount() > 0 ? 0 : secondsWithoutTouch_ + 1;
    for (int* left : {&secondsToLook_, &secondsToLeaveWindow_}) *left = std::max(*left - 1, 0);
    if (secondsWithoutTouch_ > secondsUntilIdle || !IsFree() || isPlayerLed()) return;
    ++services_.undisturbed.seconds;
    if (services_.rules.isIsland) ++services_.gameState.notes->secondsOnLevelCount;
}

bool FreeScreen::IsFree() const {
    return !services_.guides.IsAnyGuideStarted() && !services_.navigator.IsAnyWindowOpened();
}

bool FreeScreen::AreInterruptionsSpaced() const {
    return services_.config.secondsBetweenInterruptions > 0 || services_.config.touchesBetweenInterruptions > 0 ||
           services_.config.hexesBeforeInterruptions > 0;
}

bool FreeScreen::MayCome(Interruption asker) const {
    if (isPlayerLed()) return false;
    if (ComesAtOnce(asker)) return true;
    const auto& undisturbed = services_.undisturbed;
    const auto& notes = *services_.gameState.notes;
    const bool isIslandNew =
        services_.rules.isIsland && notes.openHexesOnLevelCount < services_.config.hexesBeforeInterruptions;
    // Play before a new island doesn't count there: the player should open its first hexes undisturbed.
    const int seconds = isIslandNew ? std::min(undisturbed.seconds, notes.secondsOnLevelCount) : undisturbed.seconds;
    if (asker == Interruption::Lesson && seconds >= longestWaitForLesson) return true;
    if (isIslandNew) return false;
    // This is negative if the clock was set back.
    const auto sinceOffer = services_.time.GetCurrentTimeStamp() - notes.lastOfferTime;
    const bool isOfferRecent = sinceOffer >= 0 && sinceOffer < services_.config.hoursBetweenOffers * secondsPerHour;
    if (asker == Interruption::Offer && isOfferRecent) return false;
    // A visit may begin with the earnings of an absence. They don't hold up a lesson, so that players who never stay
    // long still learn something on each visit.
    if (!(asker == Interruption::Lesson ? undisturbed.isNeededByLesson : undisturbed.isNeeded)) return true;
    return undisturbed.seconds >= services_.config.secondsBetweenInterruptions &&
           undisturbed.touches >= services_.config.touchesBetweenInterruptions;
}

bool FreeScreen::IsPlayerBusy(Interruption asker) const {
    return AreInterruptionsSpaced() && (secondsWithoutTouch_ < secondsAfterTouch || secondsToLook_ > 0 ||
                                        (asker == Interruption::Lesson && secondsToLeaveWindow_ > 0));
}

bool FreeScreen::HasTurn(Interruption asker) const {
    const auto goesFirst = [&](Interruption other) { return other < asker && MayCome(other); };
    return MayCome(asker) && (!AreInterruptionsSpaced() || std::ranges::none_of(waiting_, goesFirst));
}

Flow<> FreeScreen::Await() {
    while (!IsFree()) {
        co_await Until([this] { return !services_.guides.IsAnyGuideStarted(); });
        co_await services_.navigator.AwaitAllWindowsClose();
    }
}

Flow<bool> FreeScreen::AwaitTurn(Interruption asker, std::function<bool()> isDue, std::string what) {
    {
        const auto place = waiting_.insert(asker);
        const LambdaDisposable leave([this, place] { waiting_.erase(place); });
        do {
            co_await Await();
            co_await Until(
                [&] { return !IsFree() || (HasTurn(asker) && (ComesAtOnce(asker) || !IsPlayerBusy(asker))); });
        } while (!IsFree());
    }
    if (isDue && !isDue()) co_return false;
    Report(asker, std::move(what));
    co_return true;
}

bool FreeScreen::TryTakeTurn(Interruption asker, std::string what) {
    if (!IsFree() || !HasTurn(asker)) return false;
    Report(asker, std::move(what));
    return true;
}

Flow<bool> FreeScreen::TakeTurnAtRest(Interruption asker, std::function<bool()> isDue) {
    co_await AwaitQuietMoment(asker);
    co_return !IsPlayerBusy(asker) && isDue() && TryTakeTurn(asker);
}

Flow<> FreeScreen::AwaitQuietMoment(Interruption asker) {
    if (!AreInterruptionsSpaced() || !HasTurn(asker)) co_return;
    constexpr float longestLook = 10;
    co_await Any(Until([this, asker] { return !IsPlayerBusy(asker); }), Seconds(longestLook));
}

void FreeScreen::Report(Interruption asker, std::string what) {
    services_.undisturbed.latest.push_back(
        {std::move(what), asker, services_.undisturbed.seconds, services_.undisturbed.touches});
    if (services_.undisturbed.latest.size() > keptReports) services_.undisturbed.latest.pop_front();
    services_.undisturbed.isNeeded = true;
    if (!Pays(asker)) services_.undisturbed.isNeededByLesson = true;
    services_.undisturbed.seconds = services_.undisturbed.touches = 0;
    if (asker == Interruption::Offer) services_.gameState.notes->lastOfferTime = services_.time.GetCurrentTimeStamp();
}

void FreeScreen::NameLatest(const Window& window) {
    if (!services_.undisturbed.latest.empty() && services_.undisturbed.latest.back().what.empty())
        services_.undisturbed.latest.back().what = window.Row().id;
}

}  // namespace mapwright
