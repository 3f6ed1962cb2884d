#include <gtest/gtest.h>

#include "engine/data/Record.h"
#include "engine/math/Geometry.h"

using namespace mapwright;

TEST(Color, StandsInFilesAsText) {
    EXPECT_EQ(Color::FromText("#9BD35A"), Color::FromHex(0x9BD35A));
    EXPECT_EQ(Color::FromText("#9bd35a80")->Text(), "#9BD35A80");
    for (auto text : {"", "9BD35A", "#9BD35", "#9BD35G", "#-BD35A1"}) EXPECT_FALSE(Color::FromText(text)) << text;
}

TEST(Color, HasNamesAndOpacity) {
    Color::SetNames({{"ink", Color::FromHex(0x3B2F2F)}});
    EXPECT_EQ(Color::FromText("Ink 50%"), Color::FromHex(0x3B2F2F, 0.5f));
    std::string error;
    EXPECT_FALSE(FromJson<Color>("greenish", &error));
    EXPECT_EQ(error, "expected a colour, like #FFC93C or one of the named ones, found greenish");
}

TEST(Vec2, IsReadFromListsAndNumbersToo) {
    for (auto text : {R"({"x": 3, "y": 3})", "[3, 3]", "3"}) EXPECT_EQ(TryReadJson<Vec2>(text), Vec2(3, 3)) << text;
    EXPECT_EQ(WriteJson(Vec2{1, 2.5f}), R"({"x":1.0,"y":2.5})");
}
