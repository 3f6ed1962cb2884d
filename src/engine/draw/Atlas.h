#pragma once
#include <cstdint>
#include <vector>

#include "engine/draw/DrawList.h"

namespace mapwright {

// Where some pixels lie, in texels of a page.
struct AtlasRegion {
    int page = 0;
    int x = 0, y = 0, width = 0, height = 0;
};

// Pages of pixels that everything drawn is cut from: pictures, letters, soft corners. Pixels are ARGB numbers with the
// colours multiplied by alpha.
class Atlas {
public:
    static constexpr int pageSize = 2048;
    static constexpr int largestSide = pageSize - 32;
    // Plain colours are drawn with this texel, which is white on every page.
    static constexpr Vec2 whiteTexel{2, 2};

    struct Page {
        std::vector<std::uint32_t> pixels;
        PixelRect changed;  // since the renderer copied it last
        struct Span {
            int x, width;
        };
        struct Shelf {
            int y, height;
            std::vector<Span> free;
        };
        std::vector<Shelf> shelves;
    };

    // Copies the pixels in, with their border repeated once around them. Neither side may be longer than `largestSide`.
    AtlasRegion Add(const std::uint32_t* pixels, int width, int height);
    void Remove(const AtlasRegion& region);

    std::vector<Page>& Pages() { return pages_; }
    const std::vector<Page>& Pages() const { return pages_; }

private:
    std::vector<Page> pages_;
};

}  // namespace mapwright
