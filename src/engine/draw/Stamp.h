#pragma once
#include <vector>

#include "engine/draw/Painter.h"

namespace mapwright {

// A small drawing that is recorded as finished triangles and can then be shown wherever it moves. It is drawn around
// the origin of the painter's current space, which may be moved and scaled, but not turned.
//
// Record it again whenever it should look different, and now and then even if it doesn't change: the atlas may drop
// pictures that haven't been asked for in two seconds (very large ones in one), and letters after twenty.
class Stamp {
public:
    void Record(Painter& painter, auto draw) {
        Begin(painter);
        draw();
        End(painter);
    }
    // Stretches the drawing if the scale has changed since it was recorded.
    void Show(Painter& painter) const;
    // For drawings without letters and pictures, which needn't be renewed: records again only if the scale has changed
    // a lot.
    void ShowOrRecord(Painter& painter, auto draw) {
        const float scale = painter.ToPixels().x.x;
        scale > scale_ * 0.8f && scale < scale_ * 1.25f ? Show(painter) : Record(painter, draw);
    }
    float Scale() const { return scale_; }  // pixels per point when it was recorded; 0 before

private:
    struct Part {
        int page;
        std::size_t vertexCount, indexCount;
    };
    void Begin(Painter& painter);
    void End(Painter& painter);

    float scale_ = 0;
    std::vector<DrawVertex> vertices_;  // in pixels from the origin
    std::vector<std::uint32_t> indices_;
    std::vector<Part> parts_;
    std::size_t firstVertex_ = 0, firstIndex_ = 0;
};

}  // namespace mapwright
