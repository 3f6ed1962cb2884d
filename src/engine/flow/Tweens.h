#pragma once
#include <array>
#include <deque>
#include <optional>
#include <vector>

#include "engine/flow/Loop.h"
#include "engine/flow/Tween.h"

namespace mapwright {

// The tweens of a loop. The places of finished tweens are reused, so the list soon stops growing.
class Tweens {
public:
    static constexpr double notBegun = -1;
    struct Step {
        Tween tween;
        float start;
    };
    struct State {
        int64_t number = 0;  // of the tween that has this place
        TweenSettings settings;
        float seconds = 0;
        bool isStep = false;  // of a sequence, which moves it
        double time = notBegun;
        int cycle = 0;
        float shown = 0;  // of a sequence: the place in the cycle

        std::shared_ptr<const bool> owner;
        std::span<float> value;
        std::optional<std::array<float, 4>> from;
        std::array<float, 4> to{};
        std::function<void(float)> function;
        tween_detail::Way way = tween_detail::Way::Straight;
        float frequency = 0;
        std::vector<Step> steps;  // sorted by their starts
        std::vector<std::shared_ptr<const bool>> ownersOfSteps;

        std::function<void()> onComplete;
        Line<Tween::Wait> waiters;
    };

    explicit Tweens(Loop& loop);
    ~Tweens();
    Tweens(const Tweens&) = delete;
    Tweens& operator=(const Tweens&) = delete;

    Tween Start(float seconds, const TweenSettings& settings);
    State* Find(Tween tween);  // null when it is over
    void Complete(Tween tween);
    void End(Tween tween, bool isComplete);
    template <class Condition>
    void StopWhere(Condition condition) {
        for (size_t i = 0; i < playing_.size(); ++i)
            if (auto* state = Find(playing_[i]); state && condition(*state)) End(playing_[i], false);
    }

private:
    // A number that a punch or a shake has displaced.
    struct Displaced {
        float* part;
        float rest, shown;
    };

    void Advance(float seconds);
    void MoveTo(Tween tween, double time);
    void Show(Tween tween, float place);
    void Swing(const State& state, float place);
    void PutBack(const State& state);
    void MoveSteps(Tween tween, float place);
    void FinishCyclesBefore(Tween tween, int cycle);
    void Rewind(State& sequence);

    Tweens* outer_;
    Connection connection_;
    std::deque<std::optional<State>> states_;
    std::vector<int> freePlaces_;
    std::vector<Tween> playing_;  // in the order in which they started
    std::vector<Displaced> displaced_;
};

}  // namespace mapwright
