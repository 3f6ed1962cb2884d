#pragma once
#include <vector>

#include "world/economy/ResourceStorage.h"

namespace mapwright {

// How a mine or a factory makes goods: it waits until it has what it needs and room for what it makes, lets the
// interval pass, then consumes and delivers at once.
struct ResourceGenerator {
    struct Input {
        ResourceStorage* storage;
        Amount perCycle;
    };
    std::vector<Input> in;
    ResourceStorage* out = nullptr;
    BuildingId producer = BuildingId::Unknown;

    float baseInterval = 0;      // seconds of a cycle without any bonus; 0 makes nothing
    int intervalSpeedBonus = 0;  // percent that soft upgrades take off the interval
    float speedMultiplier = 1;   // of the speed booster
    Amount exchangeOutAmount = 1;

    bool started = false;
    bool generationStarted = false;  // a cycle is running
    double startGenerationTime = 0;

    // A cycle that is cut short consumes and makes nothing; the next start begins a new one.
    void Start();
    void Stop() { started = false; }

    // Runs one frame. Returns whether that completed a cycle.
    bool Advance(double now, float backpackBonus);

    bool CanExchange() const;
    float CalculateInterval(float backpackBonus) const {
        return CalculateInterval(baseInterval, intervalSpeedBonus, speedMultiplier + backpackBonus);
    }
    static float CalculateInterval(float baseInterval, int intervalSpeedBonus, float speed) {
        return (1 + static_cast<float>(intervalSpeedBonus) / -100.f) * baseInterval / speed;
    }
    float Progress(double now, float backpackBonus) const;  // of the running cycle, from 0 to 1
};

}  // namespace mapwright
