#pragma once
#include <cstdint>
#include <memory>
#include <vector>

#include "engine/draw/Atlas.h"
#include "engine/draw/DrawList.h"

namespace mapwright {

// Draws without a graphics card, on several cores. SDL's own software renderer can neither blend premultiplied colours
// nor smooth pictures, and takes five times as long.
class SoftwareRenderer {
public:
    SoftwareRenderer();
    ~SoftwareRenderer();

    void Resize(int width, int height);
    void Draw(const DrawList& list, const Atlas& atlas, PremultipliedColor background);

    int Width() const { return width_; }
    int Height() const { return height_; }
    // Rows of opaque ARGB numbers, `RowBytes` apart.
    const std::uint32_t* Pixels() const { return pixels_.data(); }
    int RowBytes() const { return stride_ * 4; }

private:
    class Workers;
    std::unique_ptr<Workers> workers_;  // made by the first `Draw`
    int width_ = 0, height_ = 0, stride_ = 0;
    std::vector<std::uint32_t> pixels_;

    // One entry for each triangle or upright rectangle that a band of the picture shows.
    struct Entry {
        std::uint32_t firstIndex;
        std::uint32_t command : 31;
        std::uint32_t isBox : 1;
    };
    std::vector<std::vector<Entry>> bands_;
    void Sort(const DrawList& list);
};

}  // namespace mapwright
