#pragma once
#include <algorithm>
#include <cmath>
#include <numbers>
#include <vector>

namespace mapwright {

// How loud a sound seems to people, measured as broadcasters do (ITU-R BS.1770), in LUFS. One LUFS is a decibel.
class Loudness {
public:
    // Takes interleaved samples: one of each channel, then the next frame.
    Loudness(const std::vector<float>& samples, int channels, int rate) {
        const auto step = static_cast<std::size_t>(rate / 10);
        const auto frames = samples.size() / static_cast<std::size_t>(channels);
        steps_.resize((frames + step - 1) / step);
        for (int channel = 0; channel < channels; ++channel) {
            Ear ear(rate);
            for (std::size_t i = 0; i < frames; ++i) {
                const double heard =
                    ear.Hear(samples[i * static_cast<std::size_t>(channels) + static_cast<std::size_t>(channel)]);
                steps_[i / step] += heard * heard / static_cast<double>(step);
            }
        }
    }

    // The loudest 0.4 s, and the loudest 3 s. A shorter sound counts as if silence followed it.
    double Moment() const { return Loudest(4); }
    double ShortTerm() const { return Loudest(30); }

    // The whole sound, without its pauses.
    double Whole() const {
        const auto moments = Means(4);
        const double all = MeanAbove(moments, -70);
        return ToLufs(MeanAbove(moments, ToLufs(all) - 10));
    }

private:
    // An ear hears treble a little louder, and hardly any deep bass.
    class Ear {
    public:
        explicit Ear(int rate) {
            const double high = std::tan(std::numbers::pi * 1681.974450955533 / rate);
            const double gain = std::pow(10, 3.999843853973347 / 20), middle = std::pow(gain, 0.4996667741545416);
            const double q = 0.7071752369554196, scale = 1 + high / q + high * high;
            treble_ = {{(gain + middle * high / q + high * high) / scale, 2 * (high * high - gain) / scale,
                        (gain - middle * high / q + high * high) / scale},
                       {2 * (high * high - 1) / scale, (1 - high / q + high * high) / scale}};
            const double low = std::tan(std::numbers::pi * 38.13547087602444 / rate), lowQ = 0.5003270373238773;
            const double lowScale = 1 + low / lowQ + low * low;
            bass_ = {{1, -2, 1}, {2 * (low * low - 1) / lowScale, (1 - low / lowQ + low * low) / lowScale}};
        }
        double Hear(double sample) { return bass_.Pass(treble_.Pass(sample)); }

    private:
        struct Filter {
            double forward[3], back[2];
            double first = 0, second = 0;
            double Pass(double in) {
                const double out = forward[0] * in + first;
                first = forward[1] * in - back[0] * out + second;
                second = forward[2] * in - back[1] * out;
                return out;
            }
        };
        Filter treble_{}, bass_{};
    };

    static double ToLufs(double power) { return -0.691 + 10 * std::log10(std::max(power, 1e-12)); }

    std::vector<double> Means(std::size_t length) const {
        std::vector<double> means;
        for (std::size_t first = 0; first == 0 || first + length <= steps_.size(); ++first) {
            double sum = 0;
            for (std::size_t i = first; i < std::min(first + length, steps_.size()); ++i) sum += steps_[i];
            means.push_back(sum / static_cast<double>(length));
        }
        return means;
    }
    double Loudest(std::size_t length) const { return ToLufs(std::ranges::max(Means(length))); }

    static double MeanAbove(const std::vector<double>& powers, double lufs) {
        double sum = 0;
        int count = 0;
        for (double power : powers)
            if (ToLufs(power) > lufs) sum += power, ++count;
        return count ? sum / count : 0;
    }

    std::vector<double> steps_;  // the power of each tenth of a second
};

// The highest point of the wave, also between the samples, in decibels relative to full scale.
inline double TruePeak(const std::vector<float>& samples, int channels) {
    constexpr int between = 4, reach = 12;
    double weights[between][2 * reach];
    for (int part = 0; part < between; ++part)
        for (int i = 0; i < 2 * reach; ++i) {
            const double way = i - reach + 1 - static_cast<double>(part) / between;
            const double wave = way == 0 ? 1 : std::sin(std::numbers::pi * way) / (std::numbers::pi * way);
            weights[part][i] = wave * std::pow(std::cos(std::numbers::pi * way / (2 * reach + 1)), 2);
        }
    double highest = 1e-6;
    const auto count = static_cast<std::ptrdiff_t>(samples.size());
    for (std::ptrdiff_t at = 0; at < count; ++at) {
        if (std::abs(samples[static_cast<std::size_t>(at)]) < 0.5 * highest) continue;  // no peak is near
        for (auto& weight : weights) {
            double value = 0;
            for (int i = 0; i < 2 * reach; ++i) {
                const auto other = at + (i - reach + 1) * channels;
                if (other >= 0 && other < count) value += weight[i] * samples[static_cast<std::size_t>(other)];
            }
            highest = std::max(highest, std::abs(value));
        }
    }
    return 20 * std::log10(highest);
}

}  // namespace mapwright
