#pragma once
#include <algorithm>
#include <span>

#include "Clip.h"

namespace mapwright {

// The music in parts that can follow each other in any order: all in C major or A minor, each with its own players and
// pace, and with a breath at its end.
//
// A bar has one or two chords, and the tune in eighths: a note, "-" to hold it, "." for silence. From chord to chord,
// each voice stays or moves by a third at most.
struct Bar {
    std::string_view chords, tune, answer = {};
};

constexpr double breath = 2.6;  // seconds, in which the last notes fade

struct Chord {
    std::string_view name, root, fifth;  // of the bass
    std::string_view voices[3];
};
inline constexpr Chord chordBook[] = {
    {"C", "C3", "G2", {"G3", "C4", "E4"}},    {"C/E", "E3", "C3", {"G3", "C4", "E4"}},
    {"Dm", "D3", "A2", {"A3", "D4", "F4"}},   {"Em", "E3", "B2", {"G3", "B3", "E4"}},
    {"F", "F2", "C3", {"A3", "C4", "F4"}},    {"G", "G2", "D3", {"G3", "B3", "D4"}},
    {"Gsus", "G2", "D3", {"G3", "C4", "D4"}}, {"Am", "A2", "E3", {"A3", "C4", "E4"}},
};

// Plays bars into a clip as people do: never quite the same, and with a slightly stronger first beat.
class Band {
public:
    Band(Clip& clip, std::span<const Bar> bars, double beatsPerMinute, int eighths = 8)
        : clip_(clip), bars_(bars), eighth_(30 / beatsPerMinute), eighths_(eighths) {
        for (std::size_t bar = 0; bar < bars.size(); ++bar) {
            std::vector<std::string> names = Words(bars[bar].chords);
            for (std::size_t i = 0; i < names.size(); ++i) {
                const double part = eighths_ / static_cast<double>(names.size());
                auto chord = std::ranges::find(chordBook, names[i], &Chord::name);
                chords_.push_back({chord, static_cast<double>(bar) * eighths_ + static_cast<double>(i) * part, part});
            }
        }
    }

    // A voice that two chords share is held from one to the other.
    void Hold(const Timbre& timbre, double volume, double pan = 0, int octave = 0) {
        for (std::size_t i = 0; i < chords_.size(); ++i)
            for (auto voice : chords_[i].chord->voices) {
                const auto has = [&](const Moment& moment) {
                    return std::ranges::count(moment.chord->voices, voice) > 0;
                };
                if (i > 0 && has(chords_[i - 1])) continue;
                double length = 0;
                std::size_t next = i;
                for (; next < chords_.size() && has(chords_[next]); ++next) length += chords_[next].eighths;
                const double pitch = Pitch(voice) * std::pow(2, octave);
                clip_.Note(timbre, chords_[i].start * eighth_,
                           length * eighth_ + (next < chords_.size() ? 0.5 : breath), pitch, pitch, volume, pan);
            }
    }

    // 1 is the root and 5 the fifth, in eighths from the start of the chord.
    void Bass(const Timbre& timbre, std::string_view pattern, double ring, double volume) {
        const auto steps = Words(pattern);
        for (auto& [chord, start, eighths] : chords_)
            for (std::size_t i = 0; i < steps.size() && static_cast<double>(i) < eighths; ++i)
                if (steps[i] != ".")
                    Strike(timbre, start + static_cast<double>(i), ring, steps[i] == "1" ? chord->root : chord->fifth,
                           volume, 0);
    }

    // Plays the chord's voices: 1 to 3 from below, 4 to 6 an octave higher, joined by +, in steps of so many eighths.
    void Pick(const Timbre& timbre, std::string_view pattern, double step, double ring, double volume, double pan,
              int octave = 0) {
        const auto steps = Words(pattern);
        for (auto& [chord, start, eighths] : chords_)
            for (std::size_t i = 0; i < steps.size() && static_cast<double>(i) * step < eighths; ++i)
                for (char voice : steps[i])
                    if (voice >= '1' && voice <= '6') {
                        const int index = voice - '1';
                        const double pitch = Pitch(chord->voices[index % 3]) * std::pow(2, octave + index / 3);
                        Strike(timbre, start + static_cast<double>(i) * step, ring, pitch, volume, pan);
                    }
    }

    // Plays the tune of some of the bars, or its answer. A note that is held rings for that much longer.
    void Play(const Timbre& timbre, std::string_view Bar::* line, std::size_t first, std::size_t last, double ring,
              double volume, double pan = 0, int octave = 0) {
        double start = static_cast<double>(first) * eighths_;
        std::vector<std::pair<std::string, int>> notes;
        for (std::size_t bar = first; bar < last; ++bar)
            for (auto& word : Words(bars_[bar].*line))
                word == "-" && !notes.empty() ? void(++notes.back().second) : void(notes.emplace_back(word, 1));
        for (auto& [note, steps] : notes) {
            if (note != "." && note != "-")
                Strike(timbre, start, ring + (steps - 1) * eighth_, Pitch(note) * std::pow(2, octave), volume, pan);
            start += steps;
        }
    }

    // One sign for each step of so many eighths: x is a beat, o a soft one.
    void Beat(std::string_view pattern, double step, std::size_t first, std::size_t last,
              const std::function<void(double start, double volume)>& strike) {
        const double end = static_cast<double>(last) * eighths_;
        double at = static_cast<double>(first) * eighths_;
        for (std::size_t i = 0; at < end; ++i, at += step)
            if (char sign = pattern[i % pattern.size()]; sign != '.')
                strike(at * eighth_ + clip_.Random(0, 0.006), (sign == 'x' ? 1 : 0.45) * clip_.Random(0.85, 1.1));
    }

private:
    struct Moment {
        const Chord* chord;
        double start, eighths;
    };

    static std::vector<std::string> Words(std::string_view text) {
        std::istringstream input{std::string(text)};
        return {std::istream_iterator<std::string>(input), {}};
    }

    void Strike(const Timbre& timbre, double at, double ring, std::string_view note, double volume, double pan) {
        Strike(timbre, at, ring, Pitch(note), volume, pan);
    }
    void Strike(const Timbre& timbre, double at, double ring, double pitch, double volume, double pan) {
        const double inBar = std::fmod(at, eighths_);
        const double accent = inBar == 0 ? 1.1 : std::fmod(inBar, 2) == 0 ? 1 : 0.85;
        clip_.Note(timbre, at * eighth_ + clip_.Random(0, 0.008), ring, pitch, pitch,
                   volume * accent * clip_.Random(0.93, 1.05), pan);
    }

    Clip& clip_;
    std::span<const Bar> bars_;
    double eighth_;  // seconds
    int eighths_;    // in a bar
    std::vector<Moment> chords_;
};

inline void Shaker(Clip& clip, double start, double volume) {
    clip.Noise(start, 0.06, 6500, 5200, 1, volume, 0.008, 0.3);
}
inline void Drum(Clip& clip, double start, double volume) { clip.Note(wood, start, 0.18, 190, 110, volume); }
inline void Block(Clip& clip, double start, double volume) { clip.Note(wood, start, 0.07, 880, 860, volume, -0.35); }

// The tune, on wood, over plucked strings.
inline constexpr Bar tune[] = {
    {"C", "E5 - G5 - E5 D5 C5 -"},  {"Am", "A4 - C5 - E5 - - ."},  {"F", "F5 - A5 - G5 F5 E5 C5"},
    {"G", "D5 - - - . . G4 ."},     {"C", "E5 - G5 - E5 D5 C5 -"}, {"Em", "B4 - E5 - G5 - - ."},
    {"F", "A5 - G5 F5 C5 - E5 F5"}, {"G", "G5 - D5 - B4 - . ."},   {"Am", "C5 C5 . E5 A5 - E5 -"},
    {"F", "A4 A4 . C5 F5 - - E5"},  {"C", "G5 - E5 - C5 - D5 E5"}, {"G", "B4 - D5 - G4 - - ."},
    {"F", "A4 - C5 - F5 E5 D5 C5"}, {"C/E", "E5 - G5 - - - E5 ."}, {"Dm G", "F5 - D5 - B4 - D5 -"},
    {"C", "C5 - - - . . . ."},
};
constexpr double tunePace = 92;
inline void Tune(Clip& clip) {
    Band band(clip, tune, tunePace);
    band.Hold(pad, 0.13);
    band.Bass(string, "1 . . 1 5 . . 5", 0.9, 0.4);
    band.Pick(string, ". . 2 . 3 . 2 .", 1, 0.8, 0.13, -0.35, 1);
    band.Play(wood, &Bar::tune, 0, 16, 0.7, 0.5, 0.1);
    band.Play(bell, &Bar::tune, 12, 16, 1, 0.05, -0.3, 1);
    band.Beat("oxox", 1, 2, 15, [&](double start, double volume) { Shaker(clip, start, 0.12 * volume); });
    clip.Tune(bell, "G5 C6 E6", 0.16, 1.6, 0.09, 15.5 * 8 * 30 / tunePace, -0.3);
}

// A variation of the tune on a flute, accompanied and answered by a harp.
inline constexpr Bar flutes[] = {
    {"C", "E5 - G5 - E5 D5 C5 D5", ". . . . . . . ."},  {"Am", "C5 - A4 - E5 - - -", ". . . . . . A5 C6"},
    {"F", "F5 - A5 G5 F5 - C5 -", "C5 - - - . . . ."},  {"G", "D5 - - - - . . .", ". . . . B5 A5 G5 D5"},
    {"C", "C5 - G5 - E5 D5 C5 -", "E5 - - - . . . ."},  {"Em", "B4 - E5 - G5 - B5 -", ". . . . . . . ."},
    {"F", "A5 - - G5 F5 - C5 -", ". . . . . . . ."},    {"G", "D5 - - - - - . .", ". . . . G5 A5 B5 D6"},
    {"Am", ". . . . . . . .", "C6 - A5 - E5 - A5 -"},   {"Em", ". . . . B4 D5 E5 G5", "G5 - - - . . . ."},
    {"F", "A5 - - - F5 - - -", ". . . . . . . ."},      {"C", "G5 - - E5 C5 - - -", ". . . . . . . ."},
    {"Dm", "D5 - F5 - A5 - - G5", ". . . . . . . ."},   {"Am", "E5 - - - C5 - - -", ". . . . . . . ."},
    {"F G", "F5 - A4 C5 B4 - D5 -", ". . . . . . . ."}, {"C", "C5 - - - - - . .", ". . . . G5 - C6 -"},
};
constexpr double flutePace = 84;
inline void Flutes(Clip& clip) {
    Band band(clip, flutes, flutePace);
    band.Hold(pad, 0.09);
    band.Bass(string, "1 . . . . . . .", 2.2, 0.34);
    band.Pick(string, "1 2 3 4 5 4 3 2", 1, 1.1, 0.17, -0.3);
    band.Play(flute, &Bar::tune, 0, 16, 0.4, 0.42, 0.15);
    band.Play(string, &Bar::answer, 0, 16, 1.2, 0.36, -0.3);
}

// Quiet, in A minor, with the tune on a string.
inline constexpr Bar evening[] = {
    {"Am", "A4 - - - E5 - - -"},  {"Em", "D5 - B4 - G4 - - -"},  {"F", "A4 - C5 - F5 - - -"},
    {"C", "E5 - - - - - . ."},    {"Dm", "F5 - E5 D5 A4 - - -"}, {"Am", "C5 - - B4 A4 - E4 -"},
    {"F", "F4 - A4 - C5 - - -"},  {"G", "B4 - - - D5 - . ."},    {"Am", "E5 - - - A5 - - -"},
    {"Em", "G5 - E5 - B4 - - -"}, {"F", "C5 - F5 - A5 - G5 F5"}, {"C", "E5 - - - C5 - - ."},
    {"Dm", "F5 - D5 - A4 - - -"}, {"Em", "G4 - - - B4 - - -"},   {"Am", "A4 - - - - - - -"},
};
constexpr double eveningPace = 70;
inline void Evening(Clip& clip) {
    Band band(clip, evening, eveningPace);
    band.Hold(pad, 0.17);
    band.Bass(string, "1 . . . . . . .", 2.6, 0.3);
    band.Pick(string, ". . 3 . 2 . 3 .", 1, 1.3, 0.1, 0.35);
    band.Play(string, &Bar::tune, 0, 15, 1.4, 0.45, -0.1);
    band.Play(flute, &Bar::tune, 8, 12, 0.4, 0.14, 0.3);
    for (double bar : {3.5, 7.5, 11.5, 14.0})
        clip.Tune(bell, bar < 8 ? "E6 . B5" : "A5 . E6", 30 / eveningPace, 1.8, 0.06, bar * 8 * 30 / eveningPace, 0.4);
}

// Chords and bells alone.
inline constexpr Bar stars[] = {
    {"F", ". . A5 . C6 . F6 ."},   {"C", "E6 - . G5 . . C6 ."},  {"Dm", ". . F5 . A5 . D6 ."},
    {"Am", "C6 - . E5 . . A5 ."},  {"F", ". F5 . C6 . A5 . F6"}, {"C", "E6 . C6 . G5 . . ."},
    {"Gsus", "D6 - . . C6 - . ."}, {"G", "B5 - . . G5 . D6 ."},  {"C", "C6 - - . E6 - . ."},
    {"C", "G5 - - - - - - -"},
};
constexpr double starsPace = 78;
inline void Stars(Clip& clip) {
    Band band(clip, stars, starsPace);
    band.Hold(pad, 0.24, 0.1);
    band.Hold(pad, 0.05, -0.2, 1);
    band.Bass(pad, "1 . . . . . . .", 3.2, 0.2);
    band.Play(bell, &Bar::tune, 0, 10, 1.7, 0.3, -0.2);
    band.Play(bell, &Bar::tune, 4, 9, 1.2, 0.05, 0.5, 1);
}

// Livelier, with chords off the beat.
inline constexpr Bar market[] = {
    {"C", "G4 C5 . E5 G5 . E5 ."},  {"F", "A5 . F5 A5 C6 . A5 ."}, {"G", "B5 . G5 . D5 . F5 ."},
    {"C", "E5 - - G5 - . . ."},     {"C", "G4 C5 . E5 G5 . E5 ."}, {"Am", "A5 . E5 A5 C6 . A5 ."},
    {"Dm", "F5 E5 D5 . A5 . F5 ."}, {"G", "G5 - - D5 G5 . . ."},   {"F", "A5 A5 . G5 F5 . C5 ."},
    {"G", "B5 B5 . A5 G5 . D5 ."},  {"Em", "G5 . E5 . B4 . E5 ."}, {"Am", "A5 - - E5 A5 . . ."},
    {"F", "C6 . A5 . F5 . A5 ."},   {"G", "B5 . G5 . D5 . F5 ."},  {"F G", "A5 . C6 . B5 . G5 ."},
    {"C", "C6 - - G5 C5 . . ."},
};
constexpr double marketPace = 112;
inline void Market(Clip& clip) {
    Band band(clip, market, marketPace);
    band.Hold(pad, 0.08);
    band.Bass(string, "1 . . 5 1 . 5 .", 0.45, 0.42);
    band.Pick(string, ". 1+2+3 . 1+2+3 . 1+2+3 . 1+2+3", 1, 0.28, 0.1, -0.35, 1);
    band.Play(wood, &Bar::tune, 0, 16, 0.45, 0.5, 0.1);
    band.Play(flute, &Bar::tune, 8, 16, 0.2, 0.16, 0.3);
    band.Beat("xoooxooo", 0.5, 0, 15, [&](double start, double volume) { Shaker(clip, start, 0.1 * volume); });
    band.Beat("x...x...", 1, 0, 15, [&](double start, double volume) { Drum(clip, start, 0.16 * volume); });
    band.Beat("...x..x.", 1, 4, 15, [&](double start, double volume) { Block(clip, start, 0.13 * volume); });
}

// A waltz for clarinet and bells.
inline constexpr Bar waltz[] = {
    {"F", "C5 - - A4 C5 -"},  {"G", "D5 - - B4 D5 -"},  {"Em", "G5 - E5 - B4 -"},   {"Am", "C5 - - - E5 -"},
    {"F", "A5 - - F5 A5 -"},  {"G", "B5 - A5 - G5 -"},  {"C", "E5 - - G5 E5 -"},    {"C", "C5 - - - - ."},
    {"Dm", "D5 - F5 - A5 -"}, {"Am", "C6 - A5 - E5 -"}, {"F", "F5 - A5 - C6 -"},    {"C", "G5 - - - E5 -"},
    {"Dm", "F5 - D5 - A4 -"}, {"G", "B4 - D5 - G5 -"},  {"F G", "A5 - F5 D5 - B4"}, {"C", "C5 - - - - ."},
};
constexpr double waltzPace = 104;
inline void Waltz(Clip& clip) {
    Band band(clip, waltz, waltzPace, 6);
    band.Hold(pad, 0.1);
    band.Bass(string, "1 . . . . .", 1, 0.42);
    band.Pick(string, ". . 1+2+3 . 1+2+3 .", 1, 0.45, 0.12, -0.3, 1);
    band.Play(clarinet, &Bar::tune, 0, 8, 0.36, 0.3, 0.15);
    band.Play(bell, &Bar::tune, 8, 16, 0.9, 0.26, -0.1);
    band.Play(clarinet, &Bar::tune, 12, 16, 0.36, 0.2, 0.2, -1);
}

}  // namespace mapwright
