#include <benchmark/benchmark.h>

#include "HeadlessApplication.h"
#include "engine/widgets/Groups.h"
#include "engine/widgets/Visuals.h"

using namespace mapwright;

// A crowded screen: 300 rows of a shape, a picture and a text, laid out and drawn without any change.
struct Crowd {
    Crowd() {
        auto& list = application.stage.Root().AddChild("List");
        list.Add<Grid>().cell = {100, 40};
        list.place.size = {1080, 1920};
        for (int i = 0; i < 300; ++i) {
            auto& row = list.AddChild("Row");
            row.Add<Shape>().style = {.fill = Color::FromHex(0xFFFFFF), .radius = 10};
            row.Add<Row>().spacing = 4;
            auto& icon = row.AddChild("Icon");
            icon.place.size = {30, 30};
            icon.Add<Image>().Set("Assets/Interface/Rocket.svg");
            auto& text = row.AddChild("Text");
            text.width.fitsContent = true;
            text.Add<Text>().text = fmt::format("{}K", i);
        }
        application.loop.Step();
        application.Draw();
    }
    HeadlessApplication application;
};

static void StepWithUnchangedInterface(benchmark::State& state) {
    Crowd crowd;
    for (auto _ : state) crowd.application.loop.Step();
}
BENCHMARK(StepWithUnchangedInterface)->Unit(benchmark::kMicrosecond);

static void BuildDrawingListOfInterface(benchmark::State& state) {
    Crowd crowd;
    auto& [application] = crowd;
    for (auto _ : state) {
        application.painter.Begin({1080, 1920}, 1);
        application.stage.Draw(application.painter);
    }
}
BENCHMARK(BuildDrawingListOfInterface)->Unit(benchmark::kMicrosecond);

static void StartToFirstFrame(benchmark::State& state) {
    for (auto _ : state) {
        HeadlessApplication application;
        application.layouts.Build("Splash", application.stage.Root());
        application.loop.Step();
        application.Draw();
    }
}
BENCHMARK(StartToFirstFrame)->Unit(benchmark::kMillisecond);
