#pragma once
#include <algorithm>
#include <cmath>
#include <functional>
#include <memory>

#include "engine/flow/Flow.h"

namespace mapwright {

class StepWait;
class Tweens;

// The phases of one step of the loop, in this order. Then the frame is drawn.
enum class StepPhase {
    Input,  // fingers and keys
    Tweens,
    Tick,      // rules; flows that wait for frames and time resume before the handlers
    LateTick,  // what depends on the rules, like cameras and pointers
    EndOfFrame,
    Layout,  // places of interface nodes
    Free,    // removed nodes
    Count
};

// Game time: 60 steps a second. A test makes its own loop and steps it by hand; waits belong to the newest loop.
class Loop {
public:
    static constexpr int stepsPerSecond = 60;
    static constexpr float stepSeconds = 1.f / stepsPerSecond;

    Loop();
    ~Loop();
    Loop(const Loop&) = delete;
    Loop& operator=(const Loop&) = delete;
    static Loop& Current();

    // The handler may take the step's length in seconds. If it throws, the error is logged, and it is called again in
    // the next step.
    [[nodiscard]] Connection On(StepPhase phase, std::function<void(float seconds)> handler);
    [[nodiscard]] Connection On(StepPhase phase, std::function<void()> handler);

    // Takes one step, after all work on other threads is done, so that tests always give the same result. A class with
    // a thread of its own completes its pending work when `SteppedByHand` is raised.
    void Step();
    Event<> SteppedByHand;
    void Run(float seconds);
    // Steps until the condition is true. Returns false if it still isn't after `maximumSteps`.
    bool RunUntil(const std::function<bool()>& condition, int maximumSteps = 600);

    // For the program's main loop: takes the steps that are due after this much real time, and returns their number. A
    // late loop takes several steps at once; after a pause it drops most of them.
    int Advance(double realSeconds);
    // How many steps of this frame are left, including the current one, so that the frame's input can be spread over
    // them.
    int StepsLeft() const { return stepsLeft_; }

    int64_t StepCount() const { return stepCount_; }
    double Seconds() const { return static_cast<double>(stepCount_) / stepsPerSecond; }

    // Runs the function at the start of the next step. Any thread may call this.
    void Post(std::function<void()> function);
    // Runs the function on another thread.
    void RunOnWorker(std::function<void()> function);

private:
    friend class StepWait;
    struct Threads;
    void RunStep();

    Event<float> phases_[static_cast<int>(StepPhase::Count)];
    Line<StepWait> waits_[static_cast<int>(StepPhase::Count)];
    int64_t lastRun_[static_cast<int>(StepPhase::Count)] = {};
    int64_t stepCount_ = 0;
    double owedSeconds_ = 0;
    bool stepping_ = false;
    int stepsLeft_ = 1;
    std::unique_ptr<Threads> threads_;
    std::unique_ptr<Tweens> tweens_;
    Loop* outer_;
};

// A wait for steps of the loop. It can be kept and awaited again, and then waits as long as the first time.
class StepWait : public flow_detail::Waiter {
public:
    StepWait(StepPhase phase, int64_t steps) : phase_(phase), steps_(steps) {}
    template <class P>
    void await_suspend(std::coroutine_handle<P> flow) {
        auto& loop = Loop::Current();
        auto phase = static_cast<int>(phase_);
        // If this step's late tick or end of frame is still to come, it counts as the next one.
        bool comesYet = phase_ != StepPhase::Tick && loop.lastRun_[phase] < loop.stepCount_;
        due_ = loop.stepCount_ + steps_ - (comesYet ? 1 : 0);
        WaitIn(loop.waits_[phase], flow);
    }
    void await_resume() const {}

private:
    friend Loop;
    StepPhase phase_;
    int64_t steps_;
    int64_t due_ = 0;
};

inline StepWait NextFrame() { return {StepPhase::Tick, 1}; }
inline StepWait NextLateTick() { return {StepPhase::LateTick, 1}; }
inline StepWait EndOfFrame() { return {StepPhase::EndOfFrame, 1}; }
inline StepWait Frames(int count) { return {StepPhase::Tick, std::max(count, 1)}; }
// Waits at least until the next frame.
inline StepWait Seconds(float seconds) {
    auto steps = std::ceil(static_cast<double>(seconds) * Loop::stepsPerSecond - 0.001);
    return {StepPhase::Tick, std::max<int64_t>(static_cast<int64_t>(steps), 1)};
}
// Ticks for one flow: `auto tick = Every(1); while (true) { co_await tick; ... }`. The time starts again when the flow
// waits for the next tick, so ticks are never closer together than `seconds`.
inline StepWait Every(float seconds) { return Seconds(seconds); }
// Waits until the condition is true, which is tested at once and then in every frame.
Flow<> Until(std::function<bool()> condition);

// Runs a function on another thread and returns its result at the start of a step. The function must not touch what the
// main thread uses. If the flow ends meanwhile, the result is dropped.
template <class Function>
auto OnWorker(Function function) -> Flow<std::invoke_result_t<Function>> {
    using Result = std::invoke_result_t<Function>;
    struct Work {
        Function function;
        std::conditional_t<std::is_void_v<Result>, std::monostate, std::optional<Result>> result = {};
        std::exception_ptr error = {};
        OneShot<> done = {};
    };
    auto work = std::make_shared<Work>(std::move(function));
    Loop::Current().RunOnWorker([work, &loop = Loop::Current()] {
        try {
            if constexpr (std::is_void_v<Result>)
                work->function();
            else
                work->result = work->function();
        } catch (...) { work->error = std::current_exception(); }
        loop.Post([work] { work->done.Complete(); });
    });
    co_await work->done;
    if (work->error) std::rethrow_exception(work->error);
    if constexpr (!std::is_void_v<Result>) co_return std::move(*work->result);
}

// Runs its work once in the next frame, however often `Mark` is called, and never after this object or its scope is
// gone.
class Refresh {
public:
    explicit Refresh(std::function<void()> work) : work_(std::move(work)) {}
    Refresh(Scope& scope, std::function<void()> work) : work_(std::move(work)) { scope_.EndWith(scope); }
    Refresh(const Refresh&) = delete;
    Refresh& operator=(const Refresh&) = delete;
    void Mark();

private:
    Flow<> RunNextFrame();
    std::function<void()> work_;
    bool marked_ = false;
    Scope scope_;
};

}  // namespace mapwright
