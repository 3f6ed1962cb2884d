#pragma once
#include "engine/data/Limits.h"
#include "services/core/resources/Amount.h"

namespace mapwright {

// The limits of a saved time. With much larger values, subtracting a second would have no effect in single precision.
inline constexpr Limits boosterSeconds{0, 10'000'000};

enum class BoosterKind { Speed, Income };

// A multiplier that lasts for some seconds of play. Each activation adds one duration to the remaining time.
class Booster {
public:
    // The remaining seconds are counted in the saved record itself.
    Booster(BoosterKind kind, float& savedLifeTime, float multiplier, int durationSecond, int maxCount)
        : kind_(kind), lifeTime_(savedLifeTime), multiplier_(multiplier) {
        SetDuration(durationSecond, maxCount);
    }

    BoosterKind Kind() const { return kind_; }
    float Multiplier() const { return multiplier_; }
    float CurrentMultiplier() const { return IsBoostActive() ? multiplier_ : 1; }
    int Duration() const { return duration_; }
    float LifeTime() const { return lifeTime_; }
    bool IsBoostActive() const { return lifeTime_ > 0; }
    // Whether one more activation would exceed the cap.
    bool IsMaxLifeTime() const { return lifeTime_ > static_cast<float>(maxDurationSecond_ - duration_); }

private:
    friend class BoosterFeature;

    void SetDuration(int seconds, int maxCount) {
        duration_ = seconds < 1 ? 1 : seconds;
        maxDurationSecond_ = Truncate<int>(static_cast<double>(duration_) * (maxCount < 0 ? 0 : maxCount));
    }

    BoosterKind kind_;
    float& lifeTime_;
    float multiplier_;
    int duration_ = 1, maxDurationSecond_ = 0;
};

}  // namespace mapwright
