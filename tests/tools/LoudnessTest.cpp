#include "../../tools/content/sounds/Loudness.h"

#include <gtest/gtest.h>

namespace mapwright {
namespace {

constexpr int rate = 48000;

// A tone in this many channels. With pauses, every other second is silent.
std::vector<float> Tone(double hertz, double peak, int seconds, int channels, bool hasPauses = false) {
    std::vector<float> samples;
    for (int i = 0; i < seconds * rate; ++i)
        for (int channel = 0; channel < channels; ++channel)
            samples.push_back(hasPauses && i / rate % 2
                                  ? 0
                                  : static_cast<float>(peak * std::sin(2 * std::numbers::pi * hertz * i / rate)));
    return samples;
}

// The standard's own reference is a tone of 997 Hz.
TEST(Loudness, MeasuresAsTheStandardSays) {
    const double peak = std::pow(10, -20 / 20.);
    EXPECT_NEAR(Loudness(Tone(997, peak, 5, 1), 1, rate).Whole(), -23, 0.05);
    EXPECT_NEAR(Loudness(Tone(997, peak, 5, 2), 2, rate).Whole(), -20, 0.05);
    const Loudness withPauses(Tone(997, peak, 9, 2, true), 2, rate);
    EXPECT_GT(withPauses.Whole(), -21.5) << "pauses don't count";
    EXPECT_NEAR(withPauses.Moment(), -20, 0.05);
    EXPECT_NEAR(withPauses.ShortTerm(), -21.8, 0.2);
    EXPECT_LT(Loudness(Tone(30, peak, 5, 2), 2, rate).Whole(), -25) << "deep bass is hardly heard";
}

TEST(Loudness, FindsThePeakBetweenTheSamples) {
    std::vector<float> samples;
    for (int i = 0; i < 4000; ++i) samples.push_back(std::sin(std::numbers::pi_v<float> * (i / 2.f + 0.25f)) / 2);
    EXPECT_NEAR(*std::ranges::max_element(samples), 0.354f, 0.001f);
    EXPECT_NEAR(TruePeak(samples, 1), -6, 0.3);
}

}  // namespace
}  // namespace mapwright
