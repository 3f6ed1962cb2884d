#include "shell/ui/Countdown.h"

#include "engine/data/Record.h"
#include "engine/widgets/Visuals.h"
#include "services/core/texts/NumberText.h"
#include "services/wrapper/LocalizationManager.h"

namespace mapwright {

Countdown::Countdown(Node& owner, const TimeService& time, IntervalTickService& ticks,
                     LocalizationManager& localization)
    : Component(owner), time_(time), ticks_(ticks), localization_(localization) {}

void Countdown::Fields(RecordFields& field) { field("parts", parts); }

void Countdown::SetEndTime(std::int64_t unixSeconds) {
    endTime_ = unixSeconds;
    isRunning_ = true;
    Write();
}

std::int64_t Countdown::SecondsLeft() const {
    const auto now = time_.GetCurrentTimeStamp();
    return endTime_ > now ? *endTime_ - now : 0;
}

void Countdown::OnActivated() {
    Write();
    node.ActiveScope().Add(ticks_.ClockTicked.Connect([this] { OnTick(); }));
    node.ActiveScope().Add(localization_.LanguageChanged.Connect([this] { Write(); }));
}

void Countdown::Write() {
    if (!endTime_) return;
    auto* below = node.FindBelow<Text>();
    auto& text = below ? *below : node.Get<Text>();
    const auto left = ToTimeWithWords(SecondsLeft(), parts);
    if (text.Key().empty())
        text.Set(left);
    else
        text.SetKey(text.Key(), {left});
}

void Countdown::OnTick() {
    if (!isRunning_) return;
    isRunning_ = SecondsLeft() > 0;
    Write();
    if (!isRunning_) RanOut.Raise();
}

}  // namespace mapwright
