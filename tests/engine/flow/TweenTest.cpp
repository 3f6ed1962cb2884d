#include "engine/flow/Tween.h"

#include <gmock/gmock.h>

#include "engine/flow/Loop.h"

namespace mapwright {
namespace {

using Lines = std::vector<std::string>;

class TweenTest : public testing::Test {
protected:
    Loop loop;
    Scope scope;
    float value = 0;
    Lines lines;
    std::function<void()> Tell(std::string line) {
        return [this, line] { lines.push_back(line); };
    }
};

TEST(Ease, EachGoesFrom0To1) {
    for (auto [ease, name] : NamesOf(Ease())) {
        EXPECT_EQ(Easing(ease)(0), 0) << name;
        EXPECT_EQ(Easing(ease)(1), 1) << name;
        EXPECT_NEAR(Easing(ease)(0.999f), 1, 0.1f) << name;
    }
    const std::tuple<Ease, float, float> samples[] = {
        {Ease::OutQuad, 0.5f, 0.75f},    {Ease::InCubic, 0.5f, 0.125f},    {Ease::OutSine, 0.5f, 0.70711f},
        {Ease::InCirc, 0.6f, 0.2f},      {Ease::OutBack, 0.5f, 1.08770f},  {Ease::OutBounce, 0.5f, 0.765625f},
        {Ease::OutElastic, 0.1f, 1.25f}, {Ease::InBounce, 0.5f, 0.234375f}};
    for (auto [ease, at, expected] : samples) EXPECT_NEAR(Easing(ease)(at), expected, 1e-3f) << NameOf(ease);
    EXPECT_GT(Easing(Ease::OutBack, 5)(0.5f), Easing(Ease::OutBack)(0.5f));
}

TEST(Ease, ACurveGoesThroughItsPoints) {
    const Curve curve{{{0, 0}, {0.5f, 1.4f}, {1, 0.9f}}};
    const Easing easing = curve;
    for (auto point : curve.points) EXPECT_FLOAT_EQ(easing(point.x), point.y);
    EXPECT_EQ(easing(2), 0.9f);
    EXPECT_GT(easing(0.25f), 0.5f);
}

TEST_F(TweenTest, MovesAValueInItsTime) {
    value = 10;
    auto tween = Animate(scope, value, 20, 0.5f, {.ease = Ease::Linear, .delay = 0.1f, .hold = 0.1f});
    tween.OnComplete(Tell("done"));
    loop.Run(0.1f);
    EXPECT_NEAR(value, 10, 1e-4f);
    loop.Run(0.25f);
    EXPECT_NEAR(value, 15, 1e-4f);
    loop.Run(0.25f);
    EXPECT_EQ(value, 20);
    EXPECT_TRUE(tween.IsPlaying());
    loop.Run(0.1f);
    EXPECT_FALSE(tween.IsPlaying());
    EXPECT_EQ(lines, Lines{"done"});

    Color color;
    Animate(scope, color, {0, 0.5f, 1, 0}, 0);
    loop.Step();
    EXPECT_EQ(color, (Color{0, 0.5f, 1, 0}));
}

TEST_F(TweenTest, TheLatestOfSeveralWinsAndAllEndWithTheirOwner) {
    Animate(scope, value, 0, 1, 1);
    Animate(scope, value, 5, 5, 0.5f);
    loop.Run(0.5f);
    EXPECT_EQ(value, 5);
    loop.Step();
    EXPECT_LT(value, 1);
    scope.End();
    value = 7;
    loop.Run(1);
    EXPECT_EQ(value, 7);
}

TEST_F(TweenTest, RepeatsAndStops) {
    auto pulse = Animate(scope, value, 0, 1, 0.2f,
                         {.ease = Ease::Linear, .cycles = TweenSettings::endless, .repeat = Repeat::BackAndForth});
    loop.Run(0.25f);
    EXPECT_NEAR(value, 0.75f, 1e-3f);
    pulse.Complete();
    EXPECT_EQ(value, 0);
    EXPECT_FALSE(pulse.IsPlaying());

    auto spin = Animate(scope, value, 0, 1, 0.2f, {.ease = Ease::Linear, .cycles = 2});
    spin.OnComplete(Tell("never"));
    loop.Run(0.3f);
    EXPECT_NEAR(value, 0.5f, 1e-3f);
    spin.Stop();
    loop.Run(1);
    EXPECT_NEAR(value, 0.5f, 1e-3f);
    EXPECT_TRUE(lines.empty());
}

Flow<> TellEnd(Tween tween, Lines& lines) { lines.push_back(co_await tween ? "finished" : "stopped"); }
Flow<> Watch(Tween tween, Lines& lines) {
    co_await tween.Ended();
    lines.push_back("seen");
}

TEST_F(TweenTest, AFlowThatLosesARaceStopsItsTweenAndNeverGoesOn) {
    auto race = [](Tween tween, Lines& lines) -> Flow<> { co_await Any(TellEnd(tween, lines), Seconds(0.1f)); };
    const auto tween = Animate(scope, value, 1, 1);
    const auto running = scope.Start(race(tween, lines));
    loop.Run(0.2f);
    EXPECT_TRUE(running.IsOver());
    EXPECT_FALSE(tween.IsPlaying());
    EXPECT_EQ(lines, Lines{});
}

TEST_F(TweenTest, FlowsWaitForIt) {
    Scope waiting, watching;
    auto first = Animate(scope, value, 1, 0.1f), second = Animate(scope, value, 1, 0.1f);
    waiting.Start(TellEnd(first, lines));
    waiting.Start(TellEnd(second, lines));
    second.Stop();
    EXPECT_EQ(lines, Lines{"stopped"});
    loop.Run(0.1f);
    EXPECT_EQ(lines, (Lines{"stopped", "finished"}));

    auto third = Animate(scope, value, 1, 0.1f);
    watching.Start(Watch(third, lines));
    watching.End();
    EXPECT_TRUE(third.IsPlaying());
    waiting.Start(TellEnd(third, lines));
    waiting.End();
    EXPECT_FALSE(third.IsPlaying());
}

TEST_F(TweenTest, ASequencePlaysItsStepsInTurn) {
    float other = 0;
    Sequence sequence;
    sequence.Call(Tell("start"))
        .Then(Animate(scope, value, 1, 0.2f, {.ease = Ease::Linear}))
        .With(Animate(scope, other, 10, 0.1f).OnComplete(Tell("other")))
        .Pause(0.1f)
        .Then(Animate(scope, value, 2, 0.2f, {.ease = Ease::Linear}))
        .Call(Tell("end"));
    EXPECT_FLOAT_EQ(sequence.Duration(), 0.5f);
    loop.Run(0.1f);
    EXPECT_NEAR(value, 0.5f, 1e-3f);
    EXPECT_EQ(other, 10);
    EXPECT_EQ(lines, (Lines{"start", "other"}));
    loop.Run(0.15f);
    EXPECT_EQ(value, 1);
    value = 4;  // where the next step starts
    loop.Run(0.15f);
    EXPECT_NEAR(value, 3, 1e-3f);
    sequence.Complete();
    EXPECT_EQ(value, 2);
    EXPECT_EQ(lines, (Lines{"start", "other", "end"}));
}

TEST_F(TweenTest, ASequenceEndsWithTheLastOwnerOfItsStepsAndCallsNobody) {
    for (const bool isOneLeft : {true, false}) {
        Scope first, second;
        int calls = 0;
        const auto move = [](Scope& owner) { return Animate(owner, [](float) {}, 0, 1, 1); };
        Sequence().Then(move(first)).Then(move(second)).Call([&] { ++calls; }).OnComplete([&] { ++calls; });
        first.End();
        if (!isOneLeft) second.End();
        loop.Run(3);
        EXPECT_EQ(calls, isOneLeft ? 2 : 0);
    }
}

TEST_F(TweenTest, ASequenceRepeats) {
    auto grow = [&] { return Animate(scope, value, 0, 1, 0.2f, {.ease = Ease::Linear}); };
    Sequence(2, Repeat::BackAndForth).Then(grow()).Pause(0.1f);
    loop.Run(0.3f);
    EXPECT_EQ(value, 1);
    loop.Run(0.2f);
    EXPECT_NEAR(value, 0.5f, 1e-3f);
    loop.Run(0.1f);
    EXPECT_EQ(value, 0);

    Sequence inner(2);
    inner.Call(Tell("inner")).Then(grow());
    Tween outer = Sequence(TweenSettings::endless).Then(inner).Call(Tell("outer"));
    loop.Run(0.9f);
    EXPECT_EQ(lines, (Lines{"inner", "inner", "outer", "inner", "inner", "outer", "inner"}));
    EXPECT_NEAR(value, 0.5f, 1e-3f);
    outer.Stop();
    loop.Run(1);
    EXPECT_NEAR(value, 0.5f, 1e-3f);
}

TEST_F(TweenTest, ACallMayEndItsOwnTween) {
    Tween tween;
    tween = Animate(
        scope,
        [&](float at) {
            if (at > 0.5f)
                tween.Stop();
            else
                value = at;
        },
        0, 1, 0.1f);
    Sequence sequence;
    sequence.Call([&] { sequence.Stop(); }).Call(Tell("never"));
    loop.Run(0.2f);
    EXPECT_FALSE(tween.IsPlaying());
    EXPECT_LE(value, 0.5f);
    EXPECT_TRUE(lines.empty());
}

TEST_F(TweenTest, ASpeedDecidesHowLongTheWayTakes) {
    Vec2 place{100, 100};
    auto tween = AnimateAtSpeed(scope, place, {400, 500}, 1000, {.ease = Ease::Linear});
    EXPECT_FLOAT_EQ(tween.Duration(), 0.5f);
    loop.Run(0.25f);
    EXPECT_NEAR(place.x, 250, 0.01f);
    AnimateAtSpeed(scope, value, 5, 0);
    loop.Step();
    EXPECT_EQ(value, 5);
}

// Stands in for a node.
struct Thing {
    Vec2 scale{0.7f, 1.3f};
    std::shared_ptr<bool> alive = std::make_shared<bool>(true);
    std::shared_ptr<const bool> Alive() const { return alive; }
};

TEST_F(TweenTest, AShakeGoesToBothSidesAndAPunchMostlyToOne) {
    Thing thing;
    float punched = 0;
    Shake(thing, value, 15, 2, 3);
    Punch(thing, punched, 15, 2, 3);
    std::vector<float> shakes, punches;
    for (int step = 0; step < 120; ++step) {
        loop.Step();
        shakes.push_back(value);
        punches.push_back(punched);
    }
    EXPECT_NEAR(std::ranges::max(shakes), 15, 0.1f);
    EXPECT_NEAR(std::ranges::max(punches), 15, 0.1f);
    EXPECT_LT(std::ranges::min(shakes), -10);
    EXPECT_GT(std::ranges::min(punches), -5);
    EXPECT_LT(std::ranges::max(std::span(shakes).last(40)), 6);
}

TEST_F(TweenTest, PunchesAndShakesLeaveTheValueWhereItWas) {
    Thing thing;
    const auto rest = thing.scale;
    auto shake = [&] { return Shake(thing, thing.scale, {0.3f, 0.3f}, 1); };
    auto punch = [&] { return Punch(thing, thing.scale.x, 0.3f, 0.5f); };
    auto inTurn = [&] { return Sequence(TweenSettings::endless).Then(shake()).Then(punch()); };
    const std::function<Tween()> starts[] = {shake, punch, inTurn};
    for (auto& first : starts)
        for (auto& second : starts)
            for (auto end : {&Tween::Stop, &Tween::Complete}) {
                auto older = first();
                loop.Run(0.13f);
                EXPECT_NE(thing.scale, rest);
                auto newer = second();
                loop.Run(0.12f);
                (older.*end)();
                loop.Run(1.55f);
                (newer.*end)();
                ASSERT_EQ(thing.scale, rest);
            }
}

TEST_F(TweenTest, APunchKeepsWhatOthersDidMeanwhileAndLeavesTheDeadAlone) {
    Thing thing;
    Animate(thing, thing.scale, {0, 0}, {1, 1}, 0.3f);
    loop.Run(0.1f);
    Punch(thing, thing.scale, {0.2f, 0.2f}, 1);
    loop.Run(1.1f);
    EXPECT_EQ(thing.scale, (Vec2{1, 1}));

    Punch(thing, thing.scale, {0.2f, 0.2f}, 1);
    loop.Run(0.05f);
    *thing.alive = false;
    const auto last = thing.scale;
    loop.Step();
    EXPECT_EQ(thing.scale, last);
}

}  // namespace
}  // namespace mapwright
