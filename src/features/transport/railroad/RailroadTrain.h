#pragma once
#include <optional>
#include <vector>

#include "features/transport/goods/Pose.h"
#include "features/transport/railroad/RailroadInfo.h"

namespace mapwright {

// A locomotive with one cart for each kind of goods, up to `maxCartCount`. At the end of its line it disappears, and
// the same object appears again at the start, so pointers to it stay valid for the whole scene.
struct RailroadTrain {
    const RailroadInfo* line = nullptr;
    bool isLive = true;  // false while it disappears; it has no label then

    std::vector<ResourceId> cargo;  // the kinds that its label shows
    std::vector<ResourceId> carts;  // what each cart shows

    std::optional<RailroadSegment> path;  // of its current or last run; nothing before the first
    bool isRunning = false;
    float runFraction = 0;  // of the run's time

    float way = 0;          // its place on the line's spline; above 1 after it has passed the end
    float cartSpacing = 0;  // as a fraction of the line
    float scale = 0, cartScale = 0;

    float Progress() const { return Wrapped(way); }
    float CartProgress(int cart) const { return Wrapped(way - cartSpacing * static_cast<float>(cart + 1)); }
    Pose GetPose() const { return PoseAt(Progress(), scale); }
    Pose GetCartPose(int cart) const { return PoseAt(CartProgress(cart), cartScale); }  // carts count from 0
    // Whether it puffs smoke.
    bool IsTrainVfxActive() const { return isRunning && runFraction > 0.1f && runFraction <= 0.8f; }

private:
    float Wrapped(float part) const {
        if (part > 1) return part - 1;
        return part >= 0 ? part : line->IsClosed() ? part + 1 : 0;
    }
    Pose PoseAt(float part, float size) const {
        return {line->RailroadSpline().PointAt(part), line->RailroadSpline().DirectionAt(part), size};
    }
};

}  // namespace mapwright
