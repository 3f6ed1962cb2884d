#pragma once
#include <deque>
#include <set>

#include "engine/base/EnumNames.h"
#include "services/core/lifecycle/GuideStatus.h"
#include "shell/ui/Navigator.h"

namespace mapwright {

class GameStateDataLayer;
class Input;
class IntervalTickService;
class MapSectors;
class Signals;
class TimeService;
struct KwoWrapperGameConfig;
struct MapRules;

// A window that another one leads to, such as the rewards from a chest, opens within this many frames.
constexpr int framesForWhatFollows = 3;

// Waits until no window is open, including any that the one just closed leads to.
inline Flow<> AwaitWhatFollows(Navigator& navigator) {
    for (int frame = 0; frame < framesForWhatFollows; ++frame) co_await NextFrame();
    co_await navigator.AwaitAllWindowsClose();
}

// Everything that opens or starts by itself, highest priority first.
enum class Interruption {
    Payment,  // the earnings of an absence, gifts, results: comes at once
    Answer,   // a lesson that follows from what the player has just done or opened: comes at once
    Lesson,
    Greeting,
    NoAdsOffer,
    Offer,  // only one in `hoursBetweenOffers`
    Rating,
    Ad,
};
constexpr auto NamesOf(Interruption) {
    using enum Interruption;
    return EnumNames<Interruption>({{Payment, "Payment"},
                                    {Answer, "Answer"},
                                    {Lesson, "Lesson"},
                                    {Greeting, "Greeting"},
                                    {NoAdsOffer, "NoAdsOffer"},
                                    {Offer, "Offer"},
                                    {Rating, "Rating"},
                                    {Ad, "Ad"}});
}

// An interruption that has happened, and the undisturbed play before it: its seconds and its touches on the map.
struct InterruptionReport {
    std::string what;  // the name of the guide, window or ad
    Interruption asker = Interruption::Payment;
    int seconds = 0, touches = 0;
};

// The player's undisturbed play since the last interruption. This record outlives the scenes.
struct UndisturbedPlay {
    bool isNeeded = false;          // the player has been interrupted since the game was started
    bool isNeededByLesson = false;  // the same, but interruptions that pay don't count
    int seconds = 0, touches = 0;
    bool isRatingDue = false;  // a question for a rating waits for a chest, or for the next start of the main map
    std::deque<InterruptionReport> latest;
};

// Decides when something may open or start by itself. It waits until no guide runs and no window is open, and then
// until the player has played for a while, as the configuration says. So interruptions come one at a time, and between
// two of them the player has the map to themselves.
//
//     if (co_await screen.AwaitTurn(Interruption::Greeting, [&] { return pass.IsRunning(); }))
//         co_await navigator.Show<BattlePassWelcomeWindow>();
class FreeScreen {
public:
    struct Services {
        Navigator& navigator;
        const GuideStatus& guides;
        Input& input;
        IntervalTickService& ticks;
        Signals& signals;
        MapSectors& sectors;
        const MapRules& rules;
        GameStateDataLayer& gameState;
        const TimeService& time;
        const KwoWrapperGameConfig& config;
        UndisturbedPlay& undisturbed;
    };
    explicit FreeScreen(const Services& services);

    // Waits for the asker's turn. Returns false if `isDue` says that the interruption is no longer wanted by then.
    // Without `what`, the interruption gets the name of the window that opens next.
    Flow<bool> AwaitTurn(Interruption asker, std::function<bool()> isDue = {}, std::string what = {});
    // Takes the turn now or not at all: for interruptions that only fit certain moments, and otherwise wait for the
    // next one.
    bool TryTakeTurn(Interruption asker, std::string what = {});
    // Takes the turn once the player's finger rests and if the asker is due then, or not at all if that takes long: for
    // offers that follow a window that the player has closed. The next tap may be on its way to the map.
    Flow<bool> TakeTurnAtRest(Interruption asker, std::function<bool()> isDue);
    // Waits until the player has looked at a region that they have just opened and lifted their finger, but not for
    // long: they may keep playing there. Returns at once if it isn't the asker's turn.
    Flow<> AwaitQuietMoment(Interruption asker);
    // Whether the interruption should wait a moment: nothing opens under a finger that draws or is about to tap, nor
    // over a region that has just been opened, and no lesson calls the player back to a window that they have just
    // left.
    bool IsPlayerBusy(Interruption asker) const;
    // Reports an interruption that came at once, without waiting for its turn.
    void Report(Interruption asker, std::string what = {});
    // Waits until no guide runs and no window is open: for what the player has asked for.
    Flow<> Await();

    // Whether the configuration makes interruptions wait for more than a free screen.
    bool AreInterruptionsSpaced() const;
    std::function<bool()> isPlayerLed = [] { return false; };  // by a hint, which nothing may interrupt

private:
    bool IsFree() const;
    bool MayCome(Interruption asker) const;
    bool HasTurn(Interruption asker) const;
    void CountTouch(bool isOnMap);
    void CountSecond();
    void NameLatest(const Window& window);

    const Services services_;
    std::multiset<Interruption> waiting_;
    int secondsWithoutTouch_, secondsToLook_ = 0, secondsToLeaveWindow_ = 0;
    Scope scope_;
};

}  // namespace mapwright
