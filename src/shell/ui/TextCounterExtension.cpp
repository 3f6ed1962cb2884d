#include "shell/ui/TextCounterExtension.h"

#include "services/core/texts/NumberText.h"

namespace mapwright {
namespace {

// The tween runs from 0 to 1, because its floats could not hold a large amount exactly.
Tween Count(Text& text, float seconds, std::string prefix, std::function<std::string(float part)> write) {
    auto show = [&text, prefix = std::move(prefix), write = std::move(write)](float part) {
        text.Set(prefix + write(part));
    };
    return Animate(text, show, 0, 1, seconds);
}

Amount Between(Amount from, Amount to, float part) {
    if (part >= 1) return to;
    const auto start = static_cast<long double>(from);
    return static_cast<Amount>(start + (static_cast<long double>(to) - start) * part);
}

// Rounds halves to the even digit.
std::string Decimal(double value, int places) {
    const double steps = std::pow(10.0, places);
    return ToDecimalText(static_cast<float>(std::nearbyint(value * steps) / steps + 0.0), 7);
}

}  // namespace

Tween AnimateTextCounter(Text& text, Amount from, Amount to, float seconds, std::string prefix) {
    return AnimateTextCounterWithIcon(text, from, to, {}, seconds, std::move(prefix));
}

Tween AnimateTextCounterWithIcon(Text& text, Amount from, Amount to, std::string icon, float seconds,
                                 std::string prefix) {
    return Count(text, seconds, std::move(prefix),
                 [=](float part) { return ToKFormat(Between(from, to, part)) + icon; });
}

Tween AnimateDecimalTextCounter(Text& text, float from, float to, float seconds, int decimalPlaces,
                                std::string prefix) {
    return Count(text, seconds, std::move(prefix),
                 [=](float part) { return Decimal(std::lerp(from, to, part), decimalPlaces); });
}

Tween AnimatePercentTextCounter(Text& text, float from, float to, float seconds, std::string prefix) {
    return Count(text, seconds, std::move(prefix),
                 [=](float part) { return Decimal(100.0 * std::lerp(from, to, part), 2) + "%"; });
}

Tween AnimateTimeTextCounter(Text& text, std::int64_t fromSeconds, std::int64_t toSeconds, float seconds,
                             std::string prefix) {
    return Count(text, seconds, std::move(prefix),
                 [=](float part) { return ToTimeWithWords(Between(fromSeconds, toSeconds, part)); });
}

}  // namespace mapwright
