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

constexpr int secondsUntilIdle = 15, secondsAfterTouch = 2, secondsToLookAtRegion = 4;
constexpr std::size_t keptReports = 100;
constexpr std::int64_t secondsPerHour = 60 * 60;

bool Pays(Interruption asker) { return asker == Interruption::Payment; }

}  // namespace

FreeScreen::FreeScreen(Navigator& navigator, const GuideStatus& guides, Input& input, IntervalTickService& ticks,
                       Signals& signals, MapSectors& sectors, const MapRules& rules, GameStateDataLayer& gameState,
                       const TimeService& time, const KwoWrapperGameConfig& config, Breath& breath)
    : navigator_(navigator),
      guides_(guides),
      input_(input),
      rules_(rules),
      gameState_(gameState),
      time_(time),
      config_(config),
      breath_(breath) {
    secondsWithoutTouch_ = secondsUntilIdle;
    scope_.Add(input.FingerDown.Connect([this](const Finger& finger) { CountTouch(!finger.overInterface); }));
    if (IsOnIsland())
        scope_.Add(signals.Get<MapOpenTileSignal>().Connect([this] { ++gameState_->openHexesOnLevelCount; }));
    scope_.Add(sectors.SectorUnlocked.Connect([this] { secondsToLook_ = secondsToLookAtRegion; }));
    scope_.Add(navigator.WindowOpen.Connect([this](const Window& window) { NameLatest(window); }));
    scope_.Add(ticks.SecondTicks([this] { CountSecond(); }));
}

void FreeScreen::CountTouch(bool isOnMap) {
    secondsWithoutTouch_ = 0;
    if (isOnMap && IsFree()) ++breath_.touches;
}

// Who only watches, reads or learns isn't playing on.
void FreeScreen::CountSecond() {
    secondsWithoutTouch_ = input_.FingerCount() > 0 ? 0 : secondsWithoutTouch_ + 1;
    secondsToLook_ = std::max(secondsToLook_ - 1, 0);
    if (secondsWithoutTouch_ > secondsUntilIdle || !IsFree() || isPlayerLed()) return;
    ++breath_.seconds;
    if (IsOnIsland()) ++gameState_->secondsOnLevelCount;
}

// What the player does on the event's map doesn't begin his new island.
bool FreeScreen::IsOnIsland() const { return rules_.owners == HexOwners::PlayerOnly; }

bool FreeScreen::IsFree() const { return !guides_.IsAnyGuideStarted() && !navigator_.IsAnyWindowOpened(); }

bool FreeScreen::IsBreathGiven() const {
    return config_.secondsBetweenInterruptions > 0 || config_.touchesBetweenInterruptions > 0 ||
           config_.hexesBeforeInterruptions > 0;
}

bool FreeScreen::MayCome(Interruption asker) const {
    if (asker == Interruption::Answer) return true;
    if (isPlayerLed()) return false;
    if (Pays(asker)) return true;
    if (IsOnIsland() && gameState_->openHexesOnLevelCount < config_.hexesBeforeInterruptions) return false;
    // It is negative when the clock was set back.
    const auto sinceOffer = time_.GetCurrentTimeStamp() - gameState_->lastOfferTime;
    const bool isOfferRecent = sinceOffer >= 0 && sinceOffer < config_.hoursBetweenOffers * secondsPerHour;
    if (asker == Interruption::Offer && isOfferRecent) return false;
    return !breath_.isNeeded || (breath_.seconds >= config_.secondsBetweenInterruptions &&
                                 breath_.touches >= config_.touchesBetweenInterruptions);
}

// Nothing opens under a finger that draws or is about to tap, nor over a region that has just been opened.
bool FreeScreen::IsPlayerBusy() const {
    return IsBreathGiven() && (secondsWithoutTouch_ < secondsAfterTouch || secondsToLook_ > 0);
}

bool FreeScreen::HasTurn(Interruption asker) const {
    const auto goesFirst = [&](Interruption other) { return other < asker && MayCome(other); };
    return MayCome(asker) && (!IsBreathGiven() || std::ranges::none_of(waiting_, goesFirst));
}

Flow<> FreeScreen::Await() {
    while (!IsFree()) {
        co_await Until([this] { return !guides_.IsAnyGuideStarted(); });
        co_await navigator_.AwaitAllWindowsClose();
    }
}

Flow<bool> FreeScreen::AwaitTurn(Interruption asker, std::function<bool()> isDue, std::string what) {
    {
        const auto place = waiting_.insert(asker);
        const LambdaDisposable leave([this, place] { waiting_.erase(place); });
        do {
            co_await Await();
            co_await Until([&] { return !IsFree() || (HasTurn(asker) && (Pays(asker) || !IsPlayerBusy())); });
        } while (!IsFree());
    }
    if (isDue && !isDue()) co_return false;
    Tell(asker, std::move(what));
    co_return true;
}

bool FreeScreen::TryTakeTurn(Interruption asker, std::string what) {
    if (!IsFree() || !HasTurn(asker)) return false;
    Tell(asker, std::move(what));
    return true;
}

void FreeScreen::Tell(Interruption asker, std::string what) {
    breath_.latest.push_back({std::move(what), asker, breath_.seconds, breath_.touches});
    if (breath_.latest.size() > keptReports) breath_.latest.pop_front();
    breath_.isNeeded = true;
    breath_.seconds = breath_.touches = 0;
    if (asker == Interruption::Offer) gameState_->lastOfferTime = time_.GetCurrentTimeStamp();
}

void FreeScreen::NameLatest(const Window& window) {
    if (!breath_.latest.empty() && breath_.latest.back().what.empty()) breath_.latest.back().what = window.Row().id;
}

}  // namespace mapwright
