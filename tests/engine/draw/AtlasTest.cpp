#include "engine/draw/Atlas.h"

#include <gtest/gtest.h>

#include <random>

namespace mapwright {
namespace {

// Places are joined, split and given back to the system while others stay.
TEST(Atlas, PicturesKeepTheirPixelsWhileOthersComeAndGo) {
    struct Kept {
        AtlasRegion region;
        std::uint32_t color;
    };
    Atlas atlas;
    std::vector<Kept> kept;
    std::mt19937 random(7);
    auto upTo = [&](int most) { return 1 + static_cast<int>(random() % most); };
    auto keepsItsPixels = [&](const Kept& each) {
        const auto& [page, left, top, width, height] = each.region;
        const auto* pixels = atlas.Pages()[page].pixels.get();
        for (int y = top - 1; y <= top + height; ++y)
            for (int x : {left - 1, left, left + width / 2, left + width})
                if (pixels[y * Atlas::pageSize + x] != each.color) return false;
        return true;
    };
    for (int round = 0; round < 3000; ++round) {
        if (kept.size() > 60 || (!kept.empty() && upTo(5) < 3)) {
            const auto gone = kept.begin() + upTo(static_cast<int>(kept.size())) - 1;
            ASSERT_TRUE(keepsItsPixels(*gone)) << "round " << round;
            atlas.Remove(gone->region);
            kept.erase(gone);
            continue;
        }
        const int most = upTo(8) == 1 ? 1500 : 90, width = upTo(most), height = upTo(most);
        const auto color = static_cast<std::uint32_t>(random());
        const std::vector<std::uint32_t> pixels(static_cast<std::size_t>(width) * height, color);
        kept.push_back({atlas.Add(pixels.data(), width, height), color});
        if (const auto work = atlas.PrepareMemory()) work();
    }
    EXPECT_TRUE(std::ranges::all_of(kept, keepsItsPixels));

    for (auto& each : kept) atlas.Remove(each.region);
    for (auto& page : atlas.Pages()) EXPECT_EQ(page.shelves.size(), 1u) << "only its white corner is left";
}

}  // namespace
}  // namespace mapwright
