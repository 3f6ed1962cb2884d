#include "engine/draw/Stamp.h"

#include <gtest/gtest.h>

namespace mapwright {

TEST(Stamp, ShowsWhatWasDrawnAtAnyPlace) {
    Atlas atlas;
    Pictures pictures(atlas, [](auto) { return std::nullopt; });
    Fonts fonts(atlas);
    Painter painter(pictures, fonts, atlas);
    TextLayout text;
    text.Set(fonts, "12.3K", {.size = 30});
    auto draw = [&] {
        painter.DrawShape({-50, -20, 100, 40}, {.fill = {1, 1, 1, 1}, .radius = 20});
        painter.DrawText(text, {-50, -20, 100, 40});
    };
    auto verticesAt = [&](Vec2 place, auto drawing) {
        painter.Begin({1080, 1920}, 1);
        painter.DrawCircle({9, 9}, 5, {});
        const auto before = painter.List().Vertices().size();
        painter.Within(Transform::Move(place), drawing);
        auto all = std::as_const(painter).List().Vertices().subspan(before);
        return std::vector(all.begin(), all.end());
    };

    Stamp stamp;
    verticesAt({100, 200}, [&] { stamp.Record(painter, draw); });
    const auto drawn = verticesAt({321, 654}, draw), shown = verticesAt({321, 654}, [&] { stamp.Show(painter); });
    ASSERT_EQ(drawn.size(), shown.size());
    for (std::size_t i = 0; i < drawn.size(); ++i) {
        EXPECT_EQ(drawn[i].position, shown[i].position);
        EXPECT_EQ(drawn[i].texel, shown[i].texel);
        EXPECT_EQ(drawn[i].color, shown[i].color);
    }
    const auto& list = std::as_const(painter).List();
    for (auto index : list.Indices()) EXPECT_LT(index, list.Vertices().size());

    painter.SetAlpha(0.5f);
    painter.Within({}, [&] { stamp.Show(painter); });
    EXPECT_EQ(list.Vertices().back().color.a, 128);
}

// A graphics card is handed one command's vertices at a time.
TEST(Stamp, KeepsTheVerticesOfEachPageTogether) {
    Atlas atlas;
    Pictures pictures(atlas, [](auto) { return std::nullopt; });
    Fonts fonts(atlas);
    Painter painter(pictures, fonts, atlas);
    auto draw = [&] {
        for (int page : {0, 1, 0}) AddQuad(painter.List(), page, {Vec2{0, 0}, {9, 0}, {9, 9}, {0, 9}}, {}, {});
    };
    painter.Begin({100, 100}, 1);
    draw();
    Stamp stamp;
    stamp.Record(painter, draw);

    painter.Begin({100, 100}, 1);
    stamp.Show(painter);
    const auto& list = std::as_const(painter).List();
    ASSERT_EQ(list.Commands().size(), 3u);
    for (auto& command : list.Commands()) {
        EXPECT_EQ(command.indexCount, 6u);
        EXPECT_EQ(command.vertexCount, 4u);
        for (auto index : list.Indices().subspan(command.firstIndex, command.indexCount))
            EXPECT_LT(index - command.firstVertex, command.vertexCount);
    }
}

}  // namespace mapwright
