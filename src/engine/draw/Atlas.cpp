#include "engine/draw/Atlas.h"

#include <sys/mman.h>
#include <unistd.h>

#include <cassert>

namespace mapwright {
namespace {

constexpr int border = 1;
constexpr int whiteShelfHeight = 4;

bool IsEmpty(const Atlas::Page::Shelf& shelf) {
    return shelf.free.size() == 1 && shelf.free[0].width == Atlas::pageSize;
}

// Otherwise the system gives fresh memory in thousands of small pieces as it is first written, which takes several
// frames for a page.
void AskForLargePieces(std::vector<std::uint32_t>& pixels, std::size_t count) {
#ifdef MADV_HUGEPAGE
    constexpr std::size_t piece = 2 << 20, heapsOwn = 64;
    const std::size_t pieces = count * sizeof(std::uint32_t) / piece;
    // Only what is as long as whole pieces begins where one does.
    pixels.reserve(((pieces + 1) * piece - heapsOwn) / sizeof(std::uint32_t));
    const auto small = static_cast<std::uintptr_t>(sysconf(_SC_PAGESIZE));
    const auto begin = reinterpret_cast<std::uintptr_t>(pixels.data()) / small * small;
    madvise(reinterpret_cast<void*>(begin), pieces * piece, MADV_HUGEPAGE);
#else
    pixels.reserve(count);
#endif
}

// The renderer reads four pixels at a time, past the last one too.
std::size_t PixelsOfRows(int rows) { return static_cast<std::size_t>(rows) * Atlas::pageSize + 4; }

Atlas::Page NewPage() {
    Atlas::Page page;
    AskForLargePieces(page.pixels, PixelsOfRows(Atlas::pageSize));
    page.pixels.resize(PixelsOfRows(whiteShelfHeight));
    for (int y = 0; y < whiteShelfHeight; ++y)
        std::fill_n(page.pixels.begin() + y * Atlas::pageSize, whiteShelfHeight, 0xFFFFFFFFu);
    page.shelves.push_back({0, whiteShelfHeight, {}});
    page.changed = {0, 0, whiteShelfHeight, whiteShelfHeight};
    return page;
}

struct Room {
    int page, x, y;
};

// Takes the room from a shelf of about this height (or from any that is high enough), or begins a new shelf.
std::optional<Room> TakeRoom(std::vector<Atlas::Page>& pages, int width, int height, int tallestShelf) {
    for (int number = 0; number < static_cast<int>(pages.size()); ++number) {
        auto& shelves = pages[number].shelves;
        for (auto& shelf : shelves) {
            if (shelf.height < height || shelf.height > tallestShelf) continue;
            auto span = std::ranges::find_if(shelf.free, [&](auto& each) { return each.width >= width; });
            if (span == shelf.free.end()) continue;
            Room room{number, span->x, shelf.y};
            span->x += width;
            span->width -= width;
            if (span->width == 0) shelf.free.erase(span);
            return room;
        }
        int bottom = shelves.back().y + shelves.back().height;
        if (bottom + height > Atlas::pageSize) continue;
        shelves.push_back({bottom, height, {{width, Atlas::pageSize - width}}});
        return Room{number, 0, bottom};
    }
    return std::nullopt;
}

void GiveBack(Atlas::Page::Shelf& shelf, Atlas::Page::Span span) {
    auto& free = shelf.free;
    auto next = std::ranges::find_if(free, [&](auto& each) { return each.x > span.x; });
    auto at = free.insert(next, span);
    if (at + 1 != free.end() && at->x + at->width == (at + 1)->x) {
        at->width += (at + 1)->width;
        free.erase(at + 1);
    }
    if (at != free.begin() && (at - 1)->x + (at - 1)->width == at->x) {
        (at - 1)->width += at->width;
        free.erase(at);
    }
}

void JoinEmptyShelves(std::vector<Atlas::Page::Shelf>& shelves) {
    for (std::size_t i = shelves.size() - 1; i > 0; --i)
        if (IsEmpty(shelves[i]) && IsEmpty(shelves[i - 1])) {
            shelves[i - 1].height += shelves[i].height;
            shelves.erase(shelves.begin() + static_cast<std::ptrdiff_t>(i));
        }
    if (IsEmpty(shelves.back())) shelves.pop_back();
}

}  // namespace

AtlasRegion Atlas::Add(const std::uint32_t* pixels, int width, int height) {
    assert(width > 0 && height > 0 && width <= largestSide && height <= largestSide);
    // Heights in steps let letters of different height share shelves.
    int roomWidth = width + 2 * border, roomHeight = (height + 2 * border + 7) / 8 * 8;
    auto room = TakeRoom(pages_, roomWidth, roomHeight, roomHeight + roomHeight / 4);
    if (!room) room = TakeRoom(pages_, roomWidth, roomHeight, pageSize);
    if (!room) {
        pages_.push_back(NewPage());
        room = TakeRoom(pages_, roomWidth, roomHeight, pageSize);
    }
    auto& page = pages_[room->page];
    // A page grows with its shelves: to clear all of it at once would take too long for a frame.
    const auto neededPixels = PixelsOfRows(std::min(room->y + roomHeight + 1, pageSize));
    if (page.pixels.size() < neededPixels) page.pixels.resize(neededPixels);
    AtlasRegion region{room->page, room->x + border, room->y + border, width, height};
    for (int y = -border; y < height + border; ++y) {
        auto* from = pixels + std::clamp(y, 0, height - 1) * width;
        auto* to = page.pixels.data() + (region.y + y) * pageSize + region.x;
        std::copy_n(from, width, to);
        to[-1] = from[0];
        to[width] = from[width - 1];
    }
    PixelRect written{region.x - border, region.y - border, region.x + width + border, region.y + height + border};
    page.changed = page.changed.Empty() ? written : page.changed.Union(written);
    return region;
}

void Atlas::Remove(const AtlasRegion& region) {
    if (region.width == 0) return;
    auto& shelves = pages_[region.page].shelves;
    auto shelf = std::ranges::find_if(shelves, [&](auto& each) { return each.y == region.y - border; });
    assert(shelf != shelves.end());
    GiveBack(*shelf, {region.x - border, region.width + 2 * border});
    JoinEmptyShelves(shelves);
}

}  // namespace mapwright
