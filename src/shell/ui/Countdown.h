#pragma once
#include "engine/nodes/Node.h"
#include "services/core/session/IntervalTickService.h"

namespace mapwright {

class LocalizationManager;

// Shows the time that is left, such as "1d 4h", in its node's text or the first text below it. A text with a key gets
// the time as its value. `Styles/Timer` is a pill with a clock and a countdown; `"Countdown": 3` shows three units.
//
//     auto& timer = view.Find<Countdown>("Timer");
//     timer.SetEndTime(offer.endTime);
//     scope.Add(timer.RanOut.Connect([this] { Close(); }));
class Countdown : public Component {
public:
    Countdown(Node& owner, const TimeService& time, IntervalTickService& ticks, LocalizationManager& localization);
    void Fields(RecordFields& field);

    int parts = 2;

    void SetEndTime(std::int64_t unixSeconds);  // until this is called, the text stays as it is
    std::int64_t SecondsLeft() const;           // never below 0
    // Raised once for each end time, at a tick of the clock and only while the countdown is shown: rules have to watch
    // the time themselves.
    Event<> RanOut;

    void OnActivated() override;

private:
    void Write();
    void OnTick();

    const TimeService& time_;
    IntervalTickService& ticks_;
    LocalizationManager& localization_;
    std::optional<std::int64_t> endTime_;
    bool isRunning_ = false;
};

}  // namespace mapwright
