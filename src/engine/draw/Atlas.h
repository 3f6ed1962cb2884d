#pragma once
#include <cstdint>
#include <functional>
#include <memory>
#include <vector>

#include "engine/draw/DrawList.h"

namespace mapwright {

// A rectangle of pixels on one of the atlas's pages, in texels.
struct AtlasRegion {
    int page = 0;
    int x = 0, y = 0, width = 0, height = 0;
};

// Reserved room in the atlas. Any thread may write its pixels once they are ready, even if the atlas is gone by then.
struct AtlasRoom {
    AtlasRegion region;
    std::shared_ptr<std::uint32_t[]> page;

    // Also repeats the outermost pixels in a border one pixel wide around the region.
    void Write(const std::uint32_t* pixels) const;
};

// The pages of pixels from which everything is drawn: pictures, letters, soft corners. Pixels are ARGB numbers with the
// colours multiplied by alpha.
class Atlas {
public:
    static constexpr int pageSize = 2048;
    static constexpr int largestSide = pageSize - 32;
    // Plain colours are drawn with this texel, which is white on every page.
    static constexpr Vec2 whiteTexel{2, 2};

    struct Page {
        std::shared_ptr<std::uint32_t[]> pixels;  // never reallocated
        std::vector<PixelRect> changed;           // since the renderer last copied them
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
    // The steps of `Add`, one by one: reserve the room, write its pixels, then show them.
    AtlasRoom Reserve(int width, int height);
    void Show(const AtlasRegion& region);
    void Remove(const AtlasRegion& region);
    // Returns work for another thread, or nullptr if there is none. It gets memory for the next pixels from the system
    // in advance, so that writing them doesn't have to wait.
    std::function<void()> PrepareMemory();

    std::vector<Page>& Pages() { return pages_; }
    const std::vector<Page>& Pages() const { return pages_; }

private:
    std::vector<Page> pages_;
};

}  // namespace mapwright
