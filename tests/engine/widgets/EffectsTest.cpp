#include <gmock/gmock.h>

#include "HeadlessApplication.h"
#include "engine/base/Log.h"
#include "engine/data/Files.h"
#include "engine/data/TemporaryFolder.h"
#include "engine/draw/Painter.h"
#include "engine/widgets/AnimatedPicture.h"
#include "engine/widgets/Particles.h"

namespace mapwright {
namespace {

class EffectsTest : public testing::Test {
protected:
    // Returns the vertices that `draw` makes: the four corners of each picture, from the lower left on.
    std::vector<DrawVertex> Drawn(const std::function<void()>& draw) {
        painter.Begin({100, 100}, 1);
        draw();
        auto vertices = painter.List().Vertices();
        return {vertices.begin(), vertices.end()};
    }
    std::size_t CountDrawn(const ParticleEffect& effect) {
        return Drawn([&] { painter.Within(Transform::Move({50, 50}), [&] { effect.Draw(painter); }); }).size() / 4;
    }

    TemporaryFolder folder;
    Files files{folder.Path() / "data", folder.Path() / "assets"};
    Atlas atlas;
    Pictures pictures{atlas, [](std::string_view) {
                          return R"(<svg xmlns="http://www.w3.org/2000/svg" width="10" height="10">
                                     <rect width="10" height="10"/></svg>)";
                      }};
    Fonts fonts{atlas};
    Painter painter{pictures, fonts, atlas};
};

TEST_F(EffectsTest, AnEffectWithAbsurdlyManyParticlesIsRefused) {
    for (std::string field : {"rate", "burst", "delay", "seconds"}) {
        folder.Write("assets/Effects/Flood.json", R"({"sources": [{"picture": "a.svg", ")" + field + R"(": 1e9}]})");
        Log::Capture log;
        EXPECT_TRUE(ParticleEffect("Flood", files, pictures).sources.empty());
        EXPECT_TRUE(log.Contains(field + ": expected at most"));
    }
}

TEST_F(EffectsTest, WhatIsTooLargeOrTooFarAwayIsntDrawn) {
    for (std::string absurd : {R"("size": 1e30)", R"("speed": 1e30)", R"("pull": {"x": 1e38, "y": -1e38})"}) {
        folder.Write("assets/Effects/Giant.json",
                     R"({"sources": [{"picture": "a.svg", "burst": 9, "life": 9, )" + absurd + "}]}");
        ParticleEffect effect("Giant", files, pictures);
        effect.Play();
        for (int frame = 0; frame < 9; ++frame) effect.Advance(0.1f);
        EXPECT_EQ(CountDrawn(effect), 0u) << absurd;
    }
}

TEST_F(EffectsTest, ParticlesFlyAsLongAsTheyLive) {
    folder.Write("assets/Effects/Sparks.json", R"({"sources": [
        {"picture": "spark.svg", "burst": 3, "seconds": 0.5, "life": 0.4, "size": 4, "speed": [10, 20]},
        {"picture": "spark.svg", "delay": 0.5, "rate": 10, "seconds": 1, "life": 0.2, "size": 4}
    ]})");
    ParticleEffect effect("Sparks", files, pictures);
    EXPECT_FLOAT_EQ(effect.Duration(), 1.5f);
    effect.Advance(1);
    EXPECT_EQ(CountDrawn(effect), 0u) << "nothing before it is played";

    effect.Play();
    auto advance = [&](float seconds) {
        for (int i = 0; i < static_cast<int>(std::lround(seconds * 60)); ++i) effect.Advance(1.f / 60);
        return CountDrawn(effect);
    };
    EXPECT_EQ(advance(0.1f), 3u);
    EXPECT_EQ(advance(0.35f), 0u);
    EXPECT_EQ(advance(0.5f), 2u);
    effect.Stop();
    EXPECT_FALSE(effect.IsPlaying());
    EXPECT_EQ(CountDrawn(effect), 2u) << "what flies goes on";
    effect.Clear();
    EXPECT_EQ(CountDrawn(effect), 0u);

    effect.Play();
    EXPECT_EQ(advance(0.1f), 3u);
    advance(1.6f);
    EXPECT_FALSE(effect.IsPlaying()) << "it has come to its end";
    effect.isLooping = true;
    effect.Play();
    advance(1.4f);
    EXPECT_GE(advance(0.2f), 3u) << "it begins again";
}

TEST_F(EffectsTest, NoTwoPuffsLookAlike) {
    folder.Write("assets/Effects/Puff.json",
                 R"({"sources": [{"picture": "spark.svg", "burst": 1, "area": [50, 50]}]})");
    const ParticleEffect puff("Puff", files, pictures);
    auto placeOf = [&](ParticleEffect effect) {
        effect.Play();
        effect.Advance(0.1f);
        return Drawn([&] { painter.Within(Transform::Move({50, 50}), [&] { effect.Draw(painter); }); }).at(0).position;
    };
    EXPECT_NE(placeOf(puff), placeOf(puff));
}

TEST_F(EffectsTest, ABrokenDescriptionIsToldAndShowsNothing) {
    folder.Write("assets/Effects/Broken.json", R"({"loops": true, "source": []})");
    Log::Capture log;
    EXPECT_EQ(ParticleEffect("Broken", files, pictures).Duration(), 0);
    EXPECT_TRUE(log.Contains("Assets/Effects/Broken.json"));
    AnimatedPicture missing("Missing", files, pictures);
    EXPECT_TRUE(log.Contains("Assets/Animations/Missing.json"));
    missing.Advance(1);
    EXPECT_TRUE(Drawn([&] { missing.Draw(painter, {0, 0, 10, 10}); }).empty());
}

class AnimationTest : public EffectsTest {
protected:
    AnimationTest() {
        folder.Write("assets/Animations/Mill.json", R"({
            "size": [100, 100],
            "parts": [{"name": "Arm", "place": [50, 50]},
                      {"name": "Hand", "on": "Arm", "pictures": ["hand.svg"], "place": [20, 0], "size": [10, 10]}],
            "clips": [
                {"name": "Rest"},
                {"name": "Work", "flag": "Working", "loops": true, "seconds": 2,
                 "tracks": [{"part": "Arm", "movement": "Turn", "points": [[0, 0], [2, 360]]}]}
            ]})");
        mill = AnimatedPicture("Mill", files, pictures);
    }
    Vec2 HandPlace() {
        auto corners = Drawn([&] { mill.Draw(painter, {0, 0, 100, 100}); });
        Vec2 middle = (corners.at(0).position + corners.at(2).position) / 2;
        return {std::round(middle.x), std::round(100 - middle.y)};
    }

    AnimatedPicture mill;
};

TEST_F(AnimationTest, AFlagKeepsAClipGoing) {
    EXPECT_EQ(HandPlace(), (Vec2{70, 50}));
    mill.Advance(1);
    EXPECT_EQ(mill.Clip(), "Rest");

    mill.SetFlag("Working", true);
    EXPECT_EQ(mill.Clip(), "Work");
    for (int i = 0; i < 5; ++i) mill.Advance(0.1f);
    EXPECT_EQ(HandPlace(), (Vec2{50, 70})) << "the hand moves with the arm";
    mill.Advance(2);
    EXPECT_EQ(HandPlace(), (Vec2{50, 70})) << "once round";

    mill.SetFlag("Working", false);
    EXPECT_EQ(HandPlace(), (Vec2{50, 70})) << "it goes back gently";
    mill.Advance(0.2f);
    EXPECT_EQ(HandPlace(), (Vec2{70, 50}));
}

TEST(EffectNodesTest, EffectsPlayWhileTheirNodesAreActive) {
    HeadlessApplication application;
    auto& node = application.stage.Root().AddChild("Effect");
    node.place.size = {200, 200};
    auto& particles = node.Add(application.container.Make<Particles>(node));
    particles.effect = ParticleEffect("Sparkles", application.files, application.pictures);
    node.SetActive(false);
    node.SetActive(true);
    application.loop.Run(1);
    EXPECT_FALSE(particles.effect.IsEmpty());
    application.Draw();
    EXPECT_GT(application.screen.Figures().triangles, 0);

    node.SetActive(false);
    EXPECT_TRUE(particles.effect.IsEmpty());
    application.loop.Run(1);
    EXPECT_TRUE(particles.effect.IsEmpty());
}

}  // namespace
}  // namespace mapwright
