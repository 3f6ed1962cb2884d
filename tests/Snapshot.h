#pragma once
#include "engine/draw/SoftwareRenderer.h"
#include "engine/run/Application.h"

namespace mapwright {

// What the player sees at this moment, pixel by pixel. Places are interface points.
class Snapshot {
public:
    explicit Snapshot(Application& application) : size_(application.stage.Size()) {
        for (int i = 0; i < 2; ++i) application.Draw();  // pictures are sharp from their second frame on
        SoftwareRenderer renderer;
        renderer.Resize(static_cast<int>(application.screen.Pixels().x),
                        static_cast<int>(application.screen.Pixels().y));
        renderer.Draw(application.painter.List(), application.atlas, {});
        rowLength_ = renderer.RowBytes() / 4;
        scale_ = static_cast<float>(renderer.Height()) / size_.y;
        pixels_.assign(renderer.Pixels(), renderer.Pixels() + rowLength_ * renderer.Height());
    }

    // Counts the points of this colour in the box that reaches `reach` from the middle to each side.
    int Count(Color color, Vec2 middle, Vec2 reach) const {
        return CountIf(middle, reach, [&](Vec2 point) { return IsAlike(At(point), color); });
    }
    int Differences(const Snapshot& other, Vec2 middle, Vec2 reach) const {
        return CountIf(middle, reach, [&](Vec2 point) { return !IsAlike(At(point), other.At(point)); });
    }

private:
    Color At(Vec2 point) const {
        const int x = static_cast<int>(point.x * scale_), y = static_cast<int>((size_.y - point.y) * scale_);
        return Color::FromHex(pixels_.at(static_cast<std::size_t>(y * rowLength_ + x)) & 0xFFFFFF);
    }
    static bool IsAlike(Color one, Color other) {
        return std::abs(one.r - other.r) + std::abs(one.g - other.g) + std::abs(one.b - other.b) < 0.06f;
    }
    static int CountIf(Vec2 middle, Vec2 reach, auto condition) {
        int count = 0;
        for (float y = -reach.y; y <= reach.y; ++y)
            for (float x = -reach.x; x <= reach.x; ++x) count += condition(middle + Vec2{x, y});
        return count;
    }

    Vec2 size_;
    float scale_;
    int rowLength_;
    std::vector<std::uint32_t> pixels_;
};

}  // namespace mapwright
