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

// What follows on a window, like the rewards from a chest, comes so soon after it.
constexpr int framesForWhatFollows = 3;

// For who acts on the closing of a window: until no window is open, nor follows on that one.
inline Flow<> AwaitWhatFollows(Navigator& navigator) {
    for (int frame = 0; frame < framesForWhatFollows; ++frame) co_await NextFrame();
    co_await navigator.AwaitAllWindowsClose();
}

// All that opens or starts unasked, in the order in which it gets its turn.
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

// One that has come, and how long and with how many touches the player had played on since the one before.
struct InterruptionReport {
    std::string what;  // a guide's name or a window's
    Interruption asker = Interruption::Payment;
    int seconds = 0, touches = 0;
};

// What the player has had for himself since something last interrupted him. It outlives the scenes.
struct Breath {
    bool isNeeded = false;          // something has interrupted him since the game was started
    bool isNeededByLesson = false;  // and did more than pay him
    int seconds = 0, touches = 0;
    bool isRatingDue = false;  // it waits for a chest, or for the next island
    std::deque<InterruptionReport> latest;
};

// The one rule for all that opens or starts unasked. It waits until no guide runs and no window is open, and then until
// the player has played on for a while, as the configuration says; so one comes at a time, and between two of them the
// map is his.
//
//     if (co_await screen.AwaitTurn(Interruption::Greeting, [&] { return event.IsRunning(); }))
//         co_await navigator.Show<WelcomeWindow>();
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
        Breath& breath;
    };
    explicit FreeScreen(const Services& services);

    // False when its turn has come and it isn't due any more. What has no name gets that of the window that opens next.
    Flow<bool> AwaitTurn(Interruption asker, std::function<bool()> isDue = {}, std::string what = {});
    // For what fits only this moment, and otherwise waits for the next such one.
    bool TryTakeTurn(Interruption asker, std::string what = {});
    // Until the player has looked at a region that he has just opened and his finger rests, but not for long: he may
    // play on there. Who has no turn now needn't wait for it.
    Flow<> AwaitLook(Interruption asker);
    // Nothing opens under a finger that draws or is about to tap, nor over a region that has just been opened. No
    // lesson calls him back to the window that he has just left.
    bool IsPlayerBusy(Interruption asker) const;
    // For what has come at once.
    void Tell(Interruption asker, std::string what = {});
    // For what the player has asked for: until no guide runs and no window is open.
    Flow<> Await();

    // Whether anything has to wait for more than a free screen.
    bool IsBreathGiven() const;
    std::function<bool()> isPlayerLed = [] { return false; };  // by a hint: then nothing interrupts it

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
