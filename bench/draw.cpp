// What a frame of a full map costs at 1080x1920: 1,500 raised hexes, 400 sprites and 300 short texts.
#include <benchmark/benchmark.h>

#include "engine/draw/SoftwareRenderer.h"
#include "engine/draw/WorldBatch.h"

namespace mapwright {
namespace {

struct FullMap {
    FullMap() {
        for (int i = 0; i < 300; ++i) texts[i].Set(fonts, std::to_string(i * 7 + 10) + "K", {.size = 28});
    }

    void Fill() {
        batch.Clear();
        for (int i = 0; i < 1500; ++i) batch.Add(0, WorldHex{.place = PlaceOf(i, 30), .face = green, .side = dark});
        for (int i = 0; i < 400; ++i) batch.Add(1, WorldSprite{.picture = tree, .place = PlaceOf(i * 3, 30)});
        for (int i = 0; i < 300; ++i)
            batch.AddDrawing(2, PlaceOf(i * 5, 30), 1, [&text = texts[i]](Painter& painter) {
                const Vec2 size = text.Size();
                painter.DrawText(text, {-size.x / 2, -size.y / 2, size.x, size.y});
            });
    }
    void Build() {
        painter.Begin({1080, 1920}, 1);
        batch.Draw(painter, camera);
    }
    static Vec3 PlaceOf(int number, int columns) {
        int row = number / columns;
        float column = static_cast<float>(number % columns - columns / 2) + (row % 2 ? 0.5f : 0);
        return {column * 1.732f, 0, static_cast<float>(row) * 1.5f};
    }

    Atlas atlas;
    Pictures pictures{atlas, [](std::string_view) {
                          return R"(<svg xmlns="http://www.w3.org/2000/svg" width="64" height="64">
                                    <path d="M32 4 L60 60 H4Z" fill="#4FA552"/></svg>)";
                      }};
    Fonts fonts{atlas};
    Painter painter{pictures, fonts, atlas};
    Picture tree = pictures.Load("tree.svg", "bench");
    Color green = Color::FromHex(0x9BD35A), dark = Color::FromHex(0x5E8F35);
    std::array<TextLayout, 300> texts;
    WorldBatch batch;
    Camera camera{.position = {0, 0, 37}, .size = 45, .pitch = 51.26f};
};

void BuildDrawingLists(benchmark::State& state) {
    FullMap map;
    for (auto _ : state) {
        map.Fill();
        map.Build();
    }
    state.counters["triangles"] = static_cast<double>(map.painter.List().Indices().size()) / 3;
}
BENCHMARK(BuildDrawingLists)->Unit(benchmark::kMillisecond);

void SetUnchangedTexts(benchmark::State& state) {
    FullMap map;
    std::vector<std::string> contents;
    for (auto& text : map.texts) contents.push_back(text.Text());
    for (auto _ : state)
        for (int i = 0; i < 300; ++i) benchmark::DoNotOptimize(map.texts[i].Set(map.fonts, contents[i], {.size = 28}));
}
BENCHMARK(SetUnchangedTexts)->Unit(benchmark::kMillisecond);

void DrawWithoutACard(benchmark::State& state) {
    FullMap map;
    map.Fill();
    map.Build();
    SoftwareRenderer renderer;
    renderer.Resize(1080, 1920);
    for (auto _ : state) renderer.Draw(map.painter.List(), map.atlas, {63, 167, 214, 255});
}
BENCHMARK(DrawWithoutACard)->Unit(benchmark::kMillisecond)->UseRealTime();

}  // namespace
}  // namespace mapwright
