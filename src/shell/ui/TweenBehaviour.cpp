#include "shell/ui/TweenBehaviour.h"

#include "engine/data/Record.h"

namespace mapwright {

void TweenBehaviour::Movement::Fields(RecordFields& field) {
    field("moves", moves);
    field("target", target);
    field("from", from);
    field("to", to);
    field("seconds", seconds);
    field("delay", delay);
    field("hold", hold);
    field("ease", ease);
    field("cycles", cycles);
    field("backAndForth", backAndForth);
}

void TweenBehaviour::Fields(RecordFields& field) {
    field("tweens", tweens);
    field("isManual", isManual);
}

void TweenBehaviour::OnFirstFrame() {
    if (!isManual) Play();
}

void TweenBehaviour::Play() {
    Stop();
    for (auto& movement : tweens) running_.push_back(Start(movement));
    playing_.EndWith(node.LifeScope());
    playing_.Start(AwaitAll());
}

void TweenBehaviour::Stop() {
    playing_ = Scope();
    for (auto& tween : std::exchange(running_, {})) tween.Stop();
    for (auto& movement : tweens) Set(TargetOf(movement), movement.moves, movement.from);
}

Flow<> TweenBehaviour::AwaitAll() {
    for (auto& tween : running_) co_await tween.Ended();
    Completed.Raise();
}

Tween TweenBehaviour::Start(const Movement& movement) {
    auto& target = TargetOf(movement);
    auto move = [&target, movement](float part) {
        Set(target, movement.moves, Lerp(movement.from, movement.to, part));
    };
    return Animate(target, move, 0, 1, movement.seconds,
                   {.ease = movement.ease,
                    .delay = movement.delay,
                    .hold = movement.hold,
                    .cycles = movement.cycles,
                    .repeat = movement.backAndForth ? Repeat::BackAndForth : Repeat::FromStart});
}

Node& TweenBehaviour::TargetOf(const Movement& movement) const {
    return movement.target.empty() ? node : node.Find(movement.target);
}

void TweenBehaviour::Set(Node& target, Moves moves, Vec2 value) {
    if (moves == Moves::Alpha) target.alpha = value.x;
    if (moves == Moves::Position) target.place.position = value;
    if (moves == Moves::Rotation) target.place.rotation = value.x;
    if (moves == Moves::Scale) target.place.scale = value;
}

}  // namespace mapwright
