#include <gtest/gtest.h>

#include "engine/Geometry.h"

using namespace mapwright;

TEST(Color, StandsInFilesAsText) {
    EXPECT_EQ(Color::FromText("#9BD35A"), Color::FromHex(0x9BD35A));
    EXPECT_EQ(Color::FromText("#9bd35a80")->Text(), "#9BD35A80");
    for (auto text : {"", "9BD35A", "#9BD35", "#9BD35G", "#-BD35A1"}) EXPECT_FALSE(Color::FromText(text)) << text;
}
