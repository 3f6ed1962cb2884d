#pragma once
#include "engine/data/Limits.h"
#include "services/core/resources/Amount.h"

namespace mapwright {

// The limits of a saved time: from much more than this, single precision can't subtract a second.
inline constexpr Limits boosterSeconds{0, 10'000'000};

enum class BoosterKind { Speed, Income };

// A multiplier that holds for some seconds of play. Each activation adds one duration to what remains.
class Booster {
public:
    // The seconds that remain are kept in the saved record itself.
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
