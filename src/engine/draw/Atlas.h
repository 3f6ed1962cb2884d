#pragma once
#include <cstdint>
#include <functional>
#include <memory>
#include <vector>

#include "engine/draw/DrawList.h"

namespace mapwright {

// Where some pixels lie, in texels of a page.
struct AtlasRegion {
    int page = 0;
    int x = 0, y = 0, width = 0, height = 0;
};

// Room whose pixels are written when they are ready, by any thread, even if the atlas is gone by then.
struct AtlasRoom {
    AtlasRegion region;
    std::shared_ptr<std::uint32_t[]> page;

    // With their border repeated once around them.
    void Write(const std::uint32_t* pixels) const;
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
        std::shared_ptr<std::uint32_t[]> pixels;  // they never move
        std::vector<PixelRect> changed;           // since the renderer copied them last
        struct Span {
            int x, width;
        };
        struct Shelf {
            int y, height;
            std::vector<Span> free;
        };
        std::vector<Shelf> shelves;
        int preparedRows = 0;
    };

    // Neither side may be longer than `largestSide`.
    AtlasRegion Add(const std::uint32_t* pixels, int width, int height);
    // The same in two steps: between them the room is written.
    AtlasRoom Reserve(int width, int height);
    void Show(const AtlasRegion& region);
    void Remove(const AtlasRegion& region);
    // What is written for the first time waits for the system's memory. This is work for another thread, which has some
    // ready for what comes next; often there is none to do.
    std::function<void()> PrepareMemory();

    std::vector<Page>& Pages() { return pages_; }
    const std::vector<Page>& Pages() const { return pages_; }

private:
    std::vector<Page> pages_;
};

}  // namespace mapwright
