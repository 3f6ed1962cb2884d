#pragma once
#include "engine/widgets/Particles.h"
#include "shell/view/IMapLayer.h"

namespace mapwright {

// Smoke or foam from something that moves. What was given off stays behind.
class Exhaust {
public:
    explicit Exhaust(ParticleEffect effect) : effect_(std::move(effect)) {}

    // In every step.
    void Follow(Vec3 source, bool isOn, const Camera& camera);
    void AddTo(const MapFrame& frame, WorldBatch::Layer layer) const;

private:
    ParticleEffect effect_;
    Vec3 source_;
};

}  // namespace mapwright
