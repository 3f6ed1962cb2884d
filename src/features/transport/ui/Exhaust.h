#pragma once
#include "engine/widgets/Particles.h"
#include "shell/view/IMapLayer.h"

namespace mapwright {

// Smoke or foam that a moving thing leaves behind.
class Exhaust {
public:
    explicit Exhaust(ParticleEffect effect) : effect_(std::move(effect)) {}

    // Call this in every step.
    void Follow(Vec3 source, bool isOn, const Camera& camera);
    void AddTo(const MapFrame& frame, WorldBatch::Layer layer) const;

private:
    ParticleEffect effect_;
    Vec3 source_;
};

}  // namespace mapwright
