#include "world/economy/ResourceGenerator.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "engine/flow/Loop.h"

namespace mapwright {

namespace {

// Goods are made and collected in whole frames. So that a busy building makes as many as its popup says, a cycle begins
// when the previous one was due, up to two frames ago.
constexpr double lostBetweenCycles = 2 * Loop::stepSeconds;

}  // namespace

void ResourceGenerator::Start() {
    if (started) return Log::Error("ResourceGenerator", "Generator for {0} already started!", out->Resource());
    started = true;
    generationStarted = false;
}

bool ResourceGenerator::CanExchange() const {
    return baseInterval > 0 && !out->LimitReached() &&
           std::ranges::all_of(in, [](const Input& input) { return input.storage->Count() >= input.perCycle; });
}

bool ResourceGenerator::Advance(double now, float backpackBonus) {
    if (!started) return false;
    if (!generationStarted) {
        if (CanExchange()) {
            generationStarted = true;
            startGenerationTime = std::max(startGenerationTime, now - lostBetweenCycles);
        }
        return false;
    }
    const double due = startGenerationTime + CalculateInterval(backpackBonus);
    if (now < due) return false;
    generationStarted = false;
    startGenerationTime = due;
    for (auto& input : in) input.storage->Remove(input.perCycle);
    out->Add(exchangeOutAmount, producer);
    return true;
}

float ResourceGenerator::Progress(double now, float backpackBonus) const {
    if (!generationStarted) return 0;
    auto interval = CalculateInterval(backpackBonus);
    return interval > 0 ? std::clamp(static_cast<float>(now - startGenerationTime) / interval, 0.f, 1.f) : 1;
}

}  // namespace mapwright
