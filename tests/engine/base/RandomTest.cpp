#include "engine/base/Random.h"

#include <gmock/gmock.h>

#include <set>

namespace mapwright {
namespace {

TEST(Random, DrawsFromTheWholeRangeAndRepeatsWhenSeeded) {
    Random::Seed(5);
    std::set<int> seen;
    std::vector<float> floats;
    for (int i = 0; i < 200; ++i) {
        seen.insert(Random::Range(-1, 2));
        floats.push_back(Random::Range(2.f, -1.f));
        EXPECT_TRUE(floats.back() >= -1 && floats.back() <= 2);
    }
    EXPECT_THAT(seen, testing::ElementsAre(-1, 0, 1));
    EXPECT_EQ(Random::Range(3, 3), 3);

    std::mt19937_64 own(5);
    Random::Range(-1, 2, own);
    EXPECT_EQ(Random::Range(2.f, -1.f, own), floats[0]);
}

}  // namespace
}  // namespace mapwright
