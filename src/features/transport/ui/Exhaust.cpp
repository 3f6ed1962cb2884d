#include "features/transport/ui/Exhaust.h"

#include "engine/flow/Loop.h"

namespace mapwright {

void Exhaust::Follow(Vec3 source, bool isOn, const Camera& camera) {
    const Vec3 way = source - std::exchange(source_, source);
    effect_.Move(camera.Flattened(way) * MapFrame::pointsPerUnit);
    if (!isOn)
        effect_.Stop();
    else if (!effect_.IsPlaying())
        effect_.Play();
    effect_.Advance(Loop::stepSeconds);
}

void Exhaust::AddTo(const MapFrame& frame, WorldBatch::Layer layer) const {
    if (effect_.IsEmpty()) return;
    frame.batch.AddDrawing(layer, source_, frame.DrawingScale(), [this](Painter& painter) { effect_.Draw(painter); });
}

}  // namespace mapwright
