#include "engine/draw/Atlas.h"

#include <sys/mman.h>

#include <cassert>

namespace mapwright {
namespace {

constexpr int border = 1;
constexpr int whiteShelfHeight = 4;

bool IsEmpty(const Atlas::Page::Shelf& shelf) {
    return shelf.free.size() == 1 && shelf.free[0].width == Atlas::pageSize;
}

// The system provides memory when it is first written, here in pieces of this size. With the usual 4 kB, getting a
// whole page would take several frames.
constexpr std::size_t piece = 2 << 20;
constexpr std::size_t pageBytes = std::size_t{Atlas::pageSize} * Atlas::pageSize * sizeof(std::uint32_t);
constexpr int rowsOfPiece = piece / (Atlas::pageSize * sizeof(std::uint32_t));

std::shared_ptr<std::uint32_t[]> NewPixels() {
    // Extra room, so that the page can start where a piece does, and the renderer, which reads four pixels at a time,
    // can read past the last one.
    constexpr std::size_t bytes = pageBytes + 2 * piece;
    void* memory = mmap(nullptr, bytes, PROT_READ | PROT_WRITE, MAP_PRIVATE | MAP_ANONYMOUS, -1, 0);
    if (memory == MAP_FAILED) throw std::bad_alloc();
    const auto begin = (reinterpret_cast<std::uintptr_t>(memory) + piece - 1) / piece * piece;
#ifdef MADV_HUGEPAGE
    madvise(reinterpret_cast<void*>(begin), pageBytes, MADV_HUGEPAGE);
#endif
    return {reinterpret_cast<std::uint32_t*>(begin), [memory](auto*) { munmap(memory, bytes); }};
}

Atlas::Page NewPage() {
    Atlas::Page page{NewPixels(), {{0, 0, whiteShelfHeight, whiteShelfHeight}}, {{0, whiteShelfHeight, {}}}};
    for (int y = 0; y < whiteShelfHeight; ++y)
        std::fill_n(page.pixels.get() + y * Atlas::pageSize, whiteShelfHeight, 0xFFFFFFFFu);
    return page;
}

struct Place {
    int page, x, y;
};

constexpr Atlas::Page::Span wholeShelf{0, Atlas::pageSize};

// Takes a place on a shelf between `height` and `tallestShelf` high, or begins a new shelf.
std::optional<Place> TakePlace(std::vector<Atlas::Page>& pages, int width, int height, int tallestShelf) {
    for (int number = 0; number < static_cast<int>(pages.size()); ++number) {
        auto& shelves = pages[number].shelves;
        for (std::size_t i = 0; i < shelves.size(); ++i) {
            if (shelves[i].height < height) continue;
            if (const int left = shelves[i].height - height; IsEmpty(shelves[i]) && left > 0) {
                shelves[i].height = height;
                shelves.insert(shelves.begin() + i + 1, {shelves[i].y + height, left, {wholeShelf}});
            }
            auto& shelf = shelves[i];
            if (shelf.height > tallestShelf) continue;
            auto span = std::ranges::find_if(shelf.free, [&](auto& each) { return each.width >= width; });
            if (span == shelf.free.end()) continue;
            Place place{number, span->x, shelf.y};
            span->x += width;
            span->width -= width;
            if (span->width == 0) shelf.free.erase(span);
            return place;
        }
        int bottom = shelves.back().y + shelves.back().height;
        if (bottom + height > Atlas::pageSize) continue;
        shelves.push_back({bottom, height, {{width, Atlas::pageSize - width}}});
        return Place{number, 0, bottom};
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

int WholePieces(int rows) { return (rows + rowsOfPiece - 1) / rowsOfPiece * rowsOfPiece; }

void Advise(const std::shared_ptr<std::uint32_t[]>& pixels, int top, int bottom, int advice) {
    constexpr std::size_t rowBytes = Atlas::pageSize * sizeof(std::uint32_t);
    madvise(pixels.get() + top * Atlas::pageSize, (bottom - top) * rowBytes, advice);
}

// Returns the memory of these rows to the system, as far as they fill whole pieces.
void GiveMemoryBack(Atlas::Page& page, int top, int bottom) {
    top = WholePieces(top);
    bottom = bottom / rowsOfPiece * rowsOfPiece;
    if (top >= bottom) return;
    Advise(page.pixels, top, bottom, MADV_DONTNEED);
    if (page.preparedRows <= bottom) page.preparedRows = std::min(page.preparedRows, top);
}

}  // namespace

void AtlasRoom::Write(const std::uint32_t* pixels) const {
    const auto [number, left, top, width, height] = region;
    for (int y = -border; y < height + border; ++y) {
        auto* from = pixels + std::clamp(y, 0, height - 1) * width;
        auto* to = page.get() + (top + y) * Atlas::pageSize + left;
        std::copy_n(from, width, to);
        to[-1] = from[0];
        to[width] = from[width - 1];
    }
}

AtlasRoom Atlas::Reserve(int width, int height) {
    assert(width > 0 && height > 0 && width <= largestSide && height <= largestSide);
    // Heights are rounded up to steps, so that letters of different heights share shelves.
    const int fullWidth = width + 2 * border, fullHeight = (height + 2 * border + 7) / 8 * 8;
    auto place = TakePlace(pages_, fullWidth, fullHeight, fullHeight + fullHeight / 4);
    if (!place) place = TakePlace(pages_, fullWidth, fullHeight, pageSize);
    if (!place) {
        pages_.push_back(NewPage());
        place = TakePlace(pages_, fullWidth, fullHeight, pageSize);
    }
    return {{place->page, place->x + border, place->y + border, width, height}, pages_[place->page].pixels};
}

void Atlas::Show(const AtlasRegion& region) {
    pages_[region.page].changed.push_back(
        {region.x - border, region.y - border, region.x + region.width + border, region.y + region.height + border});
}

AtlasRegion Atlas::Add(const std::uint32_t* pixels, int width, int height) {
    const auto room = Reserve(width, height);
    room.Write(pixels);
    Show(room.region);
    return room.region;
}

void Atlas::Remove(const AtlasRegion& region) {
    if (region.width == 0) return;
    auto& page = pages_[region.page];
    auto& shelves = page.shelves;
    auto shelf = std::ranges::find_if(shelves, [&](auto& each) { return each.y == region.y - border; });
    assert(shelf != shelves.end());
    GiveBack(*shelf, {region.x - border, region.width + 2 * border});
    if (!IsEmpty(*shelf)) return;
    // Merge empty neighbouring shelves.
    if (const auto next = shelf + 1; next != shelves.end() && IsEmpty(*next)) {
        shelf->height += next->height;
        shelves.erase(next);
    }
    if (const auto last = shelf - 1; IsEmpty(*last)) {
        last->height += shelf->height;
        shelf = shelves.erase(shelf) - 1;
    }
    const bool isLast = shelf + 1 == shelves.end();
    GiveMemoryBack(page, shelf->y, isLast ? pageSize : shelf->y + shelf->height);
    if (isLast) shelves.pop_back();
}

std::function<void()> Atlas::PrepareMemory() {
#ifdef MADV_POPULATE_WRITE
    auto bottomOf = [](const Page& page) { return page.shelves.back().y + page.shelves.back().height; };
    // Always keep a page with room for the largest pictures of a window.
    if (std::ranges::none_of(pages_, [&](auto& page) { return bottomOf(page) < pageSize / 2; }))
        pages_.push_back(NewPage());
    int missingRows = 3 * rowsOfPiece;
    for (auto& page : pages_) {
        const int bottom = WholePieces(bottomOf(page)), to = std::min(bottom + missingRows, pageSize);
        if (const int from = std::max(bottom, page.preparedRows); from < to) {
            page.preparedRows = to;
            return [pixels = page.pixels, from, to] { Advise(pixels, from, to, MADV_POPULATE_WRITE); };
        }
        missingRows -= to - bottom;
    }
#endif
    return nullptr;
}

}  // namespace mapwright
