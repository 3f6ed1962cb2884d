#pragma once
#include <cmath>
#include <concepts>
#include <functional>
#include <memory>
#include <span>

#include "engine/flow/Flow.h"
#include "engine/math/Ease.h"

namespace mapwright {

enum class Repeat { FromStart, BackAndForth };

struct TweenSettings {
    static constexpr int endless = 0;

    Easing ease = {};
    float delay = 0, hold = 0;  // seconds before the movement and after it
    int cycles = 1;
    Repeat repeat = Repeat::FromStart;
};

// Moves a value gradually to another one. A tween moves its value in every step, even while its owner isn't active, and
// ends with its owner. If several tweens move the same value, the latest wins.
//
//     co_await Animate(panel, panel.place.position, {0, 40}, 0.3f, {.ease = Ease::OutBack});
//     Animate(coin, coin.alpha, 0, 1, 0.2f);                                  // from 0 to 1
//     Animate(label, [&](float coins) { label.Show(coins); }, 0, 250, 0.5f);  // calls the function in every step
//
// This is a handle, which can be copied freely. Once the tween is over, its functions do nothing.
class Tween {
public:
    Tween() = default;

    bool IsPlaying() const;
    void Stop();  // leaves values as they are, but undoes a Punch or Shake, and calls nothing more
    // Jumps to the end (of the current cycle, if it is endless) and makes the calls that are still due.
    void Complete();

    float Duration() const;  // of one cycle, in seconds
    Tween& OnComplete(std::function<void()> call);

    // `co_await tween` returns false if the tween is stopped meanwhile, and stops it if the waiting flow ends first.
    // `tween.Ended()` waits without ever stopping it.
    class Wait;
    Wait operator co_await() const;
    Wait Ended() const;

    template <class Owner>
    static void StopAllOf(Owner& owner) {
        StopAllOf(owner.Alive().get());
    }

private:
    friend class Tweens;
    Tween(int place, int64_t number) : place_(place), number_(number) {}
    static void StopAllOf(const bool* owner);

    int place_ = -1;
    int64_t number_ = 0;
};

class Tween::Wait : public flow_detail::Waiter {
public:
    Wait(Tween tween, bool isStopping) : tween_(tween), isStopping_(isStopping) {}
    ~Wait() {
        if (!InLine() || !isStopping_) return;
        Leave();  // otherwise the tween's end would wake the flow that is being destroyed
        tween_.Stop();
    }
    bool await_ready() const { return !tween_.IsPlaying(); }
    template <class P>
    void await_suspend(std::coroutine_handle<P> flow) {
        WaitIn(Waiters(), flow);
    }
    bool await_resume() const { return isComplete_; }

private:
    friend class Tweens;
    Line<Wait>& Waiters() const;
    Tween tween_;
    bool isStopping_;
    bool isComplete_ = true;
};

// Plays tweens one after another or at the same time. Each takes its start value when its turn comes.
//
//     co_await Sequence().Then(fadeIn).With(grow).Pause(0.5f).Then(fadeOut).Call([&] { ... });
class Sequence : public Tween {
public:
    explicit Sequence(int cycles = 1, Repeat repeat = Repeat::FromStart, Easing ease = Ease::Linear);

    Sequence& Then(Tween step);
    Sequence& With(Tween step);               // starts together with the previous one
    Sequence& At(float seconds, Tween step);  // after the start of the sequence
    Sequence& Pause(float seconds);
    Sequence& Call(std::function<void()> call);

private:
    float lastStart_ = 0;
};

template <class T>
concept Tweenable = std::same_as<T, float> || std::same_as<T, Vec2> || std::same_as<T, Vec3> || std::same_as<T, Color>;

namespace tween_detail {
enum class Way { Straight, Punch, Shake };
struct Movement {
    std::shared_ptr<const bool> owner;
    std::span<float> value;
    std::span<const float> from, to;  // without `from` it starts where the value is
    std::function<void(float)> function = {};
    Way way = Way::Straight;
    float frequency = 0;  // of a punch or a shake, whose strength is `to`
};
Tween StartMoving(const Movement& movement, float seconds, const TweenSettings& settings);
float Distance(std::span<const float> from, std::span<const float> to);

template <class Owner>
concept HoldsValues = !std::same_as<Owner, Scope>;

template <Tweenable T>
auto Parts(T& value) {
    constexpr size_t count = sizeof(T) / sizeof(float);
    using Part = std::conditional_t<std::is_const_v<T>, const float, float>;
    return std::span<Part>(reinterpret_cast<Part*>(&value), count);
}
}  // namespace tween_detail

// The owner is a node, a component or a scope.
template <class Owner, Tweenable T>
Tween Animate(Owner& owner, T& value, std::type_identity_t<T> to, float seconds, TweenSettings settings = {}) {
    using namespace tween_detail;
    return StartMoving({owner.Alive(), Parts(value), {}, Parts(to)}, seconds, settings);
}
template <class Owner, Tweenable T>
Tween Animate(Owner& owner, T& value, std::type_identity_t<T> from, std::type_identity_t<T> to, float seconds,
              TweenSettings settings = {}) {
    using namespace tween_detail;
    return StartMoving({owner.Alive(), Parts(value), Parts(from), Parts(to)}, seconds, settings);
}
template <class Owner>
Tween Animate(Owner& owner, std::function<void(float)> function, float from, float to, float seconds,
              TweenSettings settings = {}) {
    using namespace tween_detail;
    return StartMoving({owner.Alive(), {}, Parts(from), Parts(to), std::move(function)}, seconds, settings);
}

// Moves at an average speed, in units per second. The distance is measured now, not when the movement starts.
template <class Owner, Tweenable T>
Tween AnimateAtSpeed(Owner& owner, T& value, std::type_identity_t<T> to, float speed, TweenSettings settings = {}) {
    using namespace tween_detail;
    return Animate(owner, value, to, speed > 0 ? Distance(Parts(value), Parts(to)) / speed : 0, settings);
}

// A punch pushes the value away by `strength` and lets it spring back; a shake swings it to both sides. They swing
// `frequency` times a second, less far each time, and ignore the ease. Even if they are stopped or overlap, the value
// ends where it was, or where other code has moved it meanwhile. For that, the owner has to be the value's node or
// component, not a scope. A Row or Column sets its children's positions in each frame: there, shake a node's
// `contentShift`.
//
//     Punch(hint, hint.place.scale, {0.1f, 0.1f}, 0.2f);
//     co_await Shake(chest, chest.place.rotation, 15, 2, 3, {.hold = 2});
template <tween_detail::HoldsValues Owner, Tweenable T>
Tween Punch(Owner& owner, T& value, std::type_identity_t<T> strength, float seconds, float frequency = 10,
            TweenSettings settings = {}) {
    using namespace tween_detail;
    return StartMoving({owner.Alive(), Parts(value), {}, Parts(strength), {}, Way::Punch, frequency}, seconds,
                       settings);
}
template <tween_detail::HoldsValues Owner, Tweenable T>
Tween Shake(Owner& owner, T& value, std::type_identity_t<T> strength, float seconds, float frequency = 10,
            TweenSettings settings = {}) {
    using namespace tween_detail;
    return StartMoving({owner.Alive(), Parts(value), {}, Parts(strength), {}, Way::Shake, frequency}, seconds,
                       settings);
}

}  // namespace mapwright
