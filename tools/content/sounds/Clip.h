#pragma once
#include <fmt/format.h>
#include <sndfile.h>

#include <cmath>
#include <functional>
#include <map>
#include <numbers>
#include <random>
#include <sstream>
#include <string>
#include <vector>

#include "Loudness.h"

namespace mapwright {

constexpr int rate = 32000;
constexpr double turn = 2 * std::numbers::pi;

// The sound of something struck, plucked or blown: its partials, each with its level and how fast it dies away.
struct Partial {
    double ratio, level, decay;
};
struct Timbre {
    std::vector<Partial> partials;
    double attack = 0.002;  // seconds
    double vibrato = 0;     // part of the pitch
};
inline const Timbre wood{{{1, 1, 1}, {3.93, 0.2, 4}, {9.2, 0.04, 10}}};
inline const Timbre bell{{{1, 1, 1}, {2.76, 0.3, 2.2}, {5.4, 0.12, 4}, {8.9, 0.04, 8}}};
// Its partials lie a fifth apart, so it stays in the key of the music.
inline const Timbre coin{{{1, 0.8, 1}, {1.5, 0.4, 1.4}, {2.25, 0.3, 2}, {3.375, 0.15, 3}}, 0.001};
inline const Timbre string{{{1, 1, 1}, {2, 0.45, 1.6}, {3, 0.25, 2.2}, {4, 0.12, 3}, {5, 0.07, 4}}, 0.003};
inline const Timbre air{{{1, 1, 0.25}, {2, 0.22, 0.4}, {3, 0.06, 0.6}}, 0.08};
inline const Timbre pad{{{1, 1, 0.08}, {2, 0.3, 0.12}, {3, 0.14, 0.16}, {4, 0.05, 0.2}}, 0.35};
inline const Timbre flute{{{1, 1, 0.1}, {2, 0.3, 0.14}, {3, 0.1, 0.2}, {4, 0.03, 0.3}}, 0.05, 0.004};
inline const Timbre clarinet{
    {{1, 1, 0.12}, {2, 0.06, 0.2}, {3, 0.4, 0.16}, {5, 0.16, 0.2}, {7, 0.05, 0.3}}, 0.04, 0.002};
inline const Timbre horn{{{1, 1, 0.2}, {2, 0.7, 0.3}, {3, 0.45, 0.4}, {4, 0.2, 0.5}}, 0.05};

// "A4" is 440 Hz.
inline double Pitch(std::string_view name) {
    constexpr std::string_view letters = "C D EF G A B";
    auto semitone = static_cast<int>(letters.find(name[0])) + (name[1] == '#');
    return 440 * std::pow(2, (semitone - 9 + 12 * (name.back() - '4')) / 12.0);
}

// A piece of sound, to which the recipes add notes and noises.
class Clip {
public:
    // A looping clip gets the tails of its last notes at its start.
    Clip(double seconds, bool isLooping)
        : length_(static_cast<std::size_t>(seconds * rate)), isLooping_(isLooping), left_(length_), right_(length_) {}

    void Note(const Timbre& timbre, double start, double seconds, double from, double to, double volume,
              double pan = 0) {
        for (auto& partial : timbre.partials) {
            double phase = 0;
            Add(start, seconds, pan, [&, slide = std::log(to / from)](double time) {
                const double pitch = partial.ratio * from * std::exp(slide * time / seconds);
                if (pitch > rate * 0.45) return 0.0;
                const double sway = timbre.vibrato * std::min(1.0, time / 0.4) * std::sin(turn * 5.2 * time);
                phase += turn * pitch * (1 + sway) / rate;
                return volume * partial.level * std::exp(-5 * partial.decay * time / seconds) *
                       Edges(time, seconds, timbre.attack) * std::sin(phase);
            });
        }
    }

    // One word for each step: a note, notes joined by +, "-" to hold the last one, "." for silence.
    void Tune(const Timbre& timbre, std::string_view words, double step, double ring, double volume, double start = 0,
              double pan = 0) {
        std::istringstream input{std::string(words)};
        std::vector<std::pair<std::string, int>> sounds;
        for (std::string word; input >> word;)
            word == "-" ? void(++sounds.back().second) : void(sounds.emplace_back(word, 1));
        for (auto& [word, steps] : sounds) {
            std::istringstream chord(word);
            for (std::string name; word != "." && std::getline(chord, name, '+');)
                Note(timbre, start, ring + (steps - 1) * step, Pitch(name), Pitch(name), volume, pan);
            start += steps * step;
        }
    }

    // Breath, splashes, wind: noise around a pitch that may slide. A narrow band whistles.
    void Noise(double start, double seconds, double from, double to, double band, double volume, double attack,
               double pan = 0) {
        double low = 0, middle = 0, soft = 0;
        Add(start, seconds, pan, [&](double time) {
            const double pitch = from * std::pow(to / from, time / seconds);
            const double factor = 2 * std::sin(std::numbers::pi * std::min(pitch, rate / 7.0) / rate);
            low += factor * middle;
            middle += factor * (Random(-1, 1) - low - band * middle);
            soft += std::min(1.0, 2 * factor) * (middle - soft);
            return volume * std::sqrt(band) * soft * Edges(time, seconds, attack) * std::exp(-2 * time / seconds);
        });
    }

    // Calls the function `count` times, at irregular moments over the whole clip.
    void Scatter(int count, const std::function<void(double moment)>& function) {
        for (int i = 0; i < count; ++i) function((i + Random(0, 1)) / count * static_cast<double>(length_) / rate);
    }

    double Random(double from, double to) { return std::uniform_real_distribution(from, to)(random_); }

    // Adds the echoes of a small room.
    void Room(double share) {
        for (auto [channel, spread] : {std::pair{&left_, 0}, std::pair{&right_, 23}}) {
            const auto dry = *channel;
            for (int delay : {1031, 1327, 1523, 1871}) {
                std::vector<double> echo(static_cast<std::size_t>(delay + spread));
                double soft = 0;
                // A loop is processed twice, so that its start already has the echoes of its end.
                for (std::size_t i = 0; i < dry.size() * (isLooping_ ? 2 : 1); ++i) {
                    auto& cell = echo[i % echo.size()];
                    soft += 0.4 * (cell - soft);
                    if (i + dry.size() >= dry.size() * (isLooping_ ? 2 : 1)) (*channel)[i % dry.size()] += share * soft;
                    cell = dry[i % dry.size()] + 0.72 * soft;
                }
            }
        }
    }

    // Evens out loud and soft parts, as music needs on a phone in a noisy place, and rounds the peaks.
    void Press(double share) {
        const double mean = Power();
        double level = 0;
        for (std::size_t i = 0; i < length_; ++i) {
            level += (left_[i] * left_[i] + right_[i] * right_[i] - level) / (0.03 * rate);
            const double gain = std::pow(std::max(level / mean, 0.25), -share / 2);
            left_[i] *= gain, right_[i] *= gain;
        }
        const double knee = 1.6 * std::sqrt(Power()), room = 0.8 * knee;
        for (auto* channel : {&left_, &right_})
            for (auto& value : *channel)
                if (const double over = std::abs(value) - knee; over > 0)
                    value = std::copysign(knee + room * std::tanh(over / room), value);
    }

    void FadeOut(double seconds) {
        for (auto* channel : {&left_, &right_})
            for (std::size_t i = 0; i < length_; ++i)
                (*channel)[i] *= std::min(1.0, static_cast<double>(length_ - i) / (seconds * rate));
    }

    // Writes the clip so loud that its loudest moment has this many LUFS, unless the peaks would become too high.
    bool Write(const std::string& path, double loudness, int channels) {
        std::vector<float> frames;
        for (std::size_t i = 0; i < length_; ++i) {
            const double fade = isLooping_ ? 1 : std::min(1.0, static_cast<double>(length_ - i) / (0.02 * rate));
            if (channels == 1)
                frames.push_back(static_cast<float>(fade * (left_[i] + right_[i]) / 2));
            else
                frames.insert(frames.end(),
                              {static_cast<float>(fade * left_[i]), static_cast<float>(fade * right_[i])});
        }
        constexpr double highestPeak = -5;
        const double gain = std::pow(10, std::min(loudness - Loudness(frames, channels, rate).Moment(),
                                                  highestPeak - TruePeak(frames, channels)) /
                                             20);
        for (auto& sample : frames) sample *= static_cast<float>(gain);
        SF_INFO info{.samplerate = rate, .channels = channels, .format = SF_FORMAT_OGG | SF_FORMAT_VORBIS};
        auto* file = sf_open(path.c_str(), SFM_WRITE, &info);
        if (!file) return false;
        double quality = 0.25;
        sf_command(file, SFC_SET_VBR_ENCODING_QUALITY, &quality, sizeof quality);
        // In small pieces: the encoder keeps everything it is given at once on the stack.
        constexpr std::size_t piece = 4096;
        for (std::size_t at = 0; at < frames.size(); at += piece)
            sf_write_float(file, frames.data() + at, static_cast<sf_count_t>(std::min(piece, frames.size() - at)));
        return sf_close(file) == 0;
    }

private:
    double Power() const {
        double sum = 0;
        for (std::size_t i = 0; i < length_; ++i) sum += left_[i] * left_[i] + right_[i] * right_[i];
        return sum / static_cast<double>(length_);
    }

    static double Edges(double time, double seconds, double attack) {
        return std::min({1.0, time / attack, (seconds - time) / std::max(attack, 0.01)});
    }

    template <class Wave>
    void Add(double start, double seconds, double pan, Wave wave) {
        const auto first = static_cast<std::size_t>(std::max(0.0, start) * rate);
        for (std::size_t i = 0; i < static_cast<std::size_t>(seconds * rate); ++i) {
            auto at = first + i;
            if (at >= length_ && !isLooping_) return;
            const double value = wave(static_cast<double>(i) / rate);
            left_[at % length_] += value * std::min(1.0, 1 - pan);
            right_[at % length_] += value * std::min(1.0, 1 + pan);
        }
    }

    std::size_t length_;
    bool isLooping_;
    std::vector<double> left_, right_;
    std::mt19937 random_{7};
};

}  // namespace mapwright
