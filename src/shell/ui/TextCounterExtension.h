#pragma once
#include "engine/flow/Tween.h"
#include "engine/widgets/Visuals.h"
#include "services/core/resources/Amount.h"

namespace mapwright {

// Numbers that count up or down in a text, after a prefix like "+" or a picture's tag. The tweens can be awaited or
// put into a sequence, and end with their text.
//
//     co_await AnimateTextCounter(earned, 0, 25'000, 0.3f, "+");  // ends as "+25K"
Tween AnimateTextCounter(Text& text, Amount from, Amount to, float seconds, std::string prefix = {});
Tween AnimateTextCounterWithIcon(Text& text, Amount from, Amount to, std::string icon, float seconds,
                                 std::string prefix = {});
// Writes "1.5", or "1,5" in Ukrainian, with at most `decimalPlaces` decimals.
Tween AnimateDecimalTextCounter(Text& text, float from, float to, float seconds, int decimalPlaces,
                                std::string prefix = {});
// Writes 0.125 as "12.5%".
Tween AnimatePercentTextCounter(Text& text, float from, float to, float seconds, std::string prefix = {});
// Writes times such as "2h 5m".
Tween AnimateTimeTextCounter(Text& text, std::int64_t fromSeconds, std::int64_t toSeconds, float seconds,
                             std::string prefix = {});

}  // namespace mapwright
