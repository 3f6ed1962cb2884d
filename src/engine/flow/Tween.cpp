#include "engine/flow/Tween.h"

#include <algorithm>
#include <limits>
#include <stdexcept>
#include <utility>

#include "engine/flow/Tweens.h"

namespace mapwright {
namespace {

using tween_detail::Way;

Tweens* current = nullptr;
int64_t lastNumber = 0;
// The sum of the loop's steps may differ from a tween's length by this much.
constexpr double tolerance = 1e-5;

// The length of the whole tween, including delay and hold.
double TotalSeconds(const Tweens::State& state) {
    auto& settings = state.settings;
    if (settings.cycles == TweenSettings::endless) return std::numeric_limits<double>::infinity();
    return settings.delay + static_cast<double>(state.seconds) * settings.cycles + settings.hold;
}

bool IsWayBack(const Tweens::State& state) { return state.settings.repeat == Repeat::BackAndForth && state.cycle % 2; }

bool IsOrphan(const Tweens::State& state) {
    const auto isGone = [](auto& owner) { return !*owner; };
    if (state.owner) return isGone(state.owner);
    return !state.ownersOfSteps.empty() && std::ranges::all_of(state.ownersOfSteps, isGone);
}

// Returns the cycle at that time, and the place in it from 0 to 1.
std::pair<int, float> CycleAt(const Tweens::State& state, double time) {
    const int last =
        state.settings.cycles == TweenSettings::endless ? std::numeric_limits<int>::max() : state.settings.cycles - 1;
    if (time < state.settings.delay) return {0, 0.f};
    if (state.seconds <= 0) return {std::min(last, 1), 1.f};
    const double cycles = (time - state.settings.delay) / state.seconds;
    const int cycle = static_cast<int>(std::min<double>(cycles, last));
    return {cycle, static_cast<float>(std::min(cycles - cycle, 1.0))};
}

// The function may end its own tween, which destroys the state that holds the function, so it is moved out for the
// call.
template <class... Args>
void Call(Tweens& tweens, Tween tween, std::function<void(Args...)> Tweens::State::* function, Args... args) {
    auto* state = tweens.Find(tween);
    if (!state || !(state->*function)) return;
    auto called = std::exchange(state->*function, {});
    called(args...);
    if (state = tweens.Find(tween); state && !(state->*function)) state->*function = std::move(called);
}

}  // namespace

Tweens::Tweens(Loop& loop)
    : outer_(std::exchange(current, this)),
      connection_(loop.On(StepPhase::Tweens, [this](float seconds) { Advance(seconds); })) {}
Tweens::~Tweens() { current = outer_; }

Tweens::State* Tweens::Find(Tween tween) {
    if (tween.place_ < 0 || tween.place_ >= std::ssize(states_)) return nullptr;
    auto& state = states_[tween.place_];
    return state && state->number == tween.number_ ? &*state : nullptr;
}

Tween Tweens::Start(float seconds, const TweenSettings& settings) {
    if (freePlaces_.empty()) {
        freePlaces_.push_back(static_cast<int>(states_.size()));
        states_.emplace_back();
    }
    Tween tween(freePlaces_.back(), ++lastNumber);
    freePlaces_.pop_back();
    auto& state = states_[tween.place_].emplace();
    state.number = tween.number_;
    state.settings = settings;
    state.seconds = seconds;
    playing_.push_back(tween);
    return tween;
}

void Tweens::End(Tween tween, bool isComplete) {
    auto* state = Find(tween);
    if (!state) return;
    if (state->way != Way::Straight) PutBack(*state);
    auto onComplete = state->isStep ? nullptr : std::move(state->onComplete);
    auto steps = std::move(state->steps);
    Line<Tween::Wait> waiters;
    waiters.Take(state->waiters);
    states_[tween.place_].reset();
    freePlaces_.push_back(tween.place_);

    for (auto& step : steps) End(step.tween, isComplete);
    if (isComplete && onComplete) onComplete();
    while (auto* waiter = waiters.Pop()) {
        waiter->isComplete_ = isComplete;
        waiter->Wake();
    }
}

void Tweens::Complete(Tween tween) {
    auto* state = Find(tween);
    if (!state) return;
    if (state->settings.cycles == TweenSettings::endless) state->settings.cycles = state->cycle + 1;
    MoveTo(tween, TotalSeconds(*state));
    End(tween, true);
}

void Tweens::Advance(float seconds) {
    for (size_t i = 0, count = playing_.size(); i < count; ++i) {
        auto tween = playing_[i];
        auto* state = Find(tween);
        if (!state || state->isStep) continue;
        const auto time = std::max(state->time, 0.0) + seconds;
        const bool isLast = time > TotalSeconds(*state) - tolerance;
        MoveTo(tween, time);
        if (isLast) End(tween, true);
    }
    std::erase_if(playing_, [&](Tween tween) {
        auto* state = Find(tween);
        return !state || state->isStep;
    });
}

// Time may also run backwards, for the steps of a sequence.
void Tweens::MoveTo(Tween tween, double time) {
    auto* state = Find(tween);
    if (!state) return;
    if (IsOrphan(*state)) return End(tween, false);

    const double total = TotalSeconds(*state), before = state->time;
    state->time = time < -tolerance ? notBegun : time > total - tolerance ? total : std::max(time, 0.0);
    if (state->time == before || std::max(state->time, before) < state->settings.delay) return;

    auto [cycle, place] = CycleAt(*state, state->time);
    if (state->steps.empty())
        state->cycle = cycle;
    else
        FinishCyclesBefore(tween, cycle);
    if (!(state = Find(tween))) return;
    if (IsWayBack(*state)) place = 1 - place;
    if (state->way == Way::Straight) place = state->settings.ease(place);
    if (state->steps.empty())
        Show(tween, place);
    else
        MoveSteps(tween, place);
    if (state = Find(tween); state && state->isStep && state->time == total) Call(*this, tween, &State::onComplete);
}

void Tweens::Show(Tween tween, float place) {
    auto& state = *Find(tween);
    PutBack(state);
    if (state.way != Way::Straight) return Swing(state, place);
    if (!state.from) std::ranges::copy(state.value, state.from.emplace().begin());
    std::array<float, 4> values;
    for (size_t i = 0; i < values.size(); ++i)
        values[i] = place == 1 ? state.to[i] : Lerp((*state.from)[i], state.to[i], place);
    std::copy_n(values.begin(), state.value.size(), state.value.begin());
    Call(*this, tween, &State::function, values[0]);
}

void Tweens::Swing(const State& state, float place) {
    constexpr float rebound = 0.3f;
    if (place <= 0 || place >= 1) return;
    float swings = std::max(1.f, std::round(state.frequency * state.seconds));
    for (size_t i = 0; auto& part : state.value) {
        float swing = std::sin(place * swings * std::numbers::pi_v<float>) * (1 - std::floor(place * swings) / swings);
        if (state.way == Way::Punch && swing < 0) swing *= rebound;
        if (state.way == Way::Shake) ++swings;  // differs for each part, so that x and y don't move along one line
        displaced_.push_back({&part, part, part + state.to[i++] * swing});
        part = displaced_.back().shown;
    }
}

// Undoes the displacement. A value that other code has set meanwhile stays.
void Tweens::PutBack(const State& state) {
    std::erase_if(displaced_, [&](const Displaced& displaced) {
        if (std::ranges::none_of(state.value, [&](float& part) { return &part == displaced.part; })) return false;
        if (*state.owner && *displaced.part == displaced.shown) *displaced.part = displaced.rest;
        return true;
    });
}

void Tweens::MoveSteps(Tween tween, float place) {
    auto* state = Find(tween);
    const bool isGoingBack = place < std::exchange(state->shown, place);
    const double time = static_cast<double>(place) * state->seconds;
    for (size_t i = 0, count = state->steps.size(); i < count && (state = Find(tween)); ++i) {
        auto step = state->steps[isGoingBack ? count - 1 - i : i];
        MoveTo(step.tween, time - step.start);
    }
}

void Tweens::FinishCyclesBefore(Tween tween, int cycle) {
    auto* state = Find(tween);
    while (state && state->cycle < cycle) {
        MoveSteps(tween, IsWayBack(*state) ? 0 : 1);
        if (!(state = Find(tween))) return;
        ++state->cycle;
        if (state->settings.repeat == Repeat::FromStart) Rewind(*state);
    }
}

void Tweens::Rewind(State& sequence) {
    sequence.shown = 0;
    for (auto& step : sequence.steps)
        if (auto* state = Find(step.tween)) {
            state->time = notBegun;
            state->cycle = 0;
            Rewind(*state);
        }
}

bool Tween::IsPlaying() const { return current && current->Find(*this); }

void Tween::Stop() {
    if (current) current->End(*this, false);
}

void Tween::Complete() {
    if (current) current->Complete(*this);
}

float Tween::Duration() const { return IsPlaying() ? current->Find(*this)->seconds : 0; }

Tween& Tween::OnComplete(std::function<void()> call) {
    if (IsPlaying()) current->Find(*this)->onComplete = std::move(call);
    return *this;
}

Tween::Wait Tween::operator co_await() const { return Wait(*this, true); }
Tween::Wait Tween::Ended() const { return Wait(*this, false); }
Line<Tween::Wait>& Tween::Wait::Waiters() const { return current->Find(tween_)->waiters; }

void Tween::StopAllOf(const bool* owner) {
    if (current) current->StopWhere([&](auto& state) { return state.owner.get() == owner; });
}

Tween tween_detail::StartMoving(const Movement& movement, float seconds, const TweenSettings& settings) {
    if (!current) throw std::logic_error("Something is animated, but there is no loop: make one first.");
    auto tween = current->Start(seconds, settings);
    auto& state = *current->Find(tween);
    state.owner = movement.owner;
    state.value = movement.value;
    state.function = movement.function;
    state.way = movement.way;
    state.frequency = movement.frequency;
    if (!movement.from.empty()) std::ranges::copy(movement.from, state.from.emplace().begin());
    std::ranges::copy(movement.to, state.to.begin());
    return tween;
}

float tween_detail::Distance(std::span<const float> from, std::span<const float> to) {
    float squares = 0;
    for (size_t i = 0; i < from.size(); ++i) squares += (to[i] - from[i]) * (to[i] - from[i]);
    return std::sqrt(squares);
}

Sequence::Sequence(int cycles, Repeat repeat, Easing ease)
    : Tween(tween_detail::StartMoving({}, 0, {.ease = ease, .cycles = cycles, .repeat = repeat})) {}

Sequence& Sequence::Then(Tween step) { return At(Duration(), step); }
Sequence& Sequence::With(Tween step) { return At(lastStart_, step); }

Sequence& Sequence::At(float seconds, Tween step) {
    auto *sequence = current->Find(*this), *state = current->Find(step);
    if (!sequence || !state) return *this;
    if (state->settings.cycles == TweenSettings::endless)
        throw std::logic_error("A tween without an end can't be part of a sequence.");
    state->isStep = true;
    if (state->owner) sequence->ownersOfSteps.push_back(state->owner);
    std::ranges::copy(state->ownersOfSteps, std::back_inserter(sequence->ownersOfSteps));
    sequence->steps.insert(std::ranges::upper_bound(sequence->steps, seconds, {}, &Tweens::Step::start),
                           {step, seconds});
    sequence->seconds = std::max(sequence->seconds, seconds + static_cast<float>(TotalSeconds(*state)));
    lastStart_ = seconds;
    return *this;
}

Sequence& Sequence::Pause(float seconds) {
    if (auto* sequence = current->Find(*this)) sequence->seconds += seconds;
    return *this;
}

Sequence& Sequence::Call(std::function<void()> call) {
    return Then(tween_detail::StartMoving({.function = [call = std::move(call)](float) { call(); }}, 0, {}));
}

}  // namespace mapwright
