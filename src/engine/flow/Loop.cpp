#include "engine/flow/Loop.h"

#include <condition_variable>
#include <deque>
#include <mutex>
#include <stdexcept>
#include <thread>

#include "engine/base/Log.h"
#include "engine/flow/Tweens.h"

namespace mapwright {
namespace {
Loop* current = nullptr;
constexpr int maximumStepsAtOnce = 20;  // a third of a second, since slow devices need many steps a frame
constexpr int stepsAfterPause = 4;      // a longer frame was a pause, such as loading, and nothing may jump after it
constexpr int maximumThreads = 4;
}  // namespace

// Threads are started when there is work for them, and stop with the loop.
struct Loop::Threads {
    std::mutex lock;
    std::condition_variable workCame, workDone;
    std::deque<std::function<void()>> work;
    std::vector<std::function<void()>> posted;
    int unfinished = 0;
    bool stopping = false;
    std::vector<std::thread> threads;

    ~Threads() {
        {
            std::lock_guard guard(lock);
            stopping = true;
        }
        workCame.notify_all();
        for (auto& thread : threads) thread.join();
    }
    void Start(std::function<void()> function) {
        std::lock_guard guard(lock);
        work.push_back(std::move(function));
        ++unfinished;
        if (static_cast<int>(threads.size()) < std::min(unfinished, maximumThreads))
            threads.emplace_back([this] { Work(); });
        workCame.notify_one();
    }
    void Work() {
        std::unique_lock guard(lock);
        while (true) {
            workCame.wait(guard, [&] { return stopping || !work.empty(); });
            if (stopping) return;
            auto next = std::move(work.front());
            work.pop_front();
            guard.unlock();
            next();
            next = {};
            guard.lock();
            if (--unfinished == 0) workDone.notify_all();
        }
    }
    void WaitForAll() {
        std::unique_lock guard(lock);
        workDone.wait(guard, [&] { return unfinished == 0; });
    }
    std::vector<std::function<void()>> TakePosted() {
        std::lock_guard guard(lock);
        return std::exchange(posted, {});
    }
};

Loop::Loop()
    : threads_(std::make_unique<Threads>()),
      tweens_(std::make_unique<Tweens>(*this)),
      outer_(std::exchange(current, this)) {}
Loop::~Loop() { current = outer_; }

Loop& Loop::Current() {
    if (!current) throw std::logic_error("Something waits for time, but there is no loop: make one first.");
    return *current;
}

namespace {
// Logs what a handler throws, so that the other handlers are still called.
template <class... Args>
auto Guarded(std::function<void(Args...)> handler) {
    return [handler = std::move(handler)](Args... args) {
        try {
            handler(args...);
        } catch (...) { Log::Failure("Loop", std::current_exception()); }
    };
}
}  // namespace

Connection Loop::On(StepPhase phase, std::function<void(float)> handler) {
    return phases_[static_cast<int>(phase)].Connect(Guarded(std::move(handler)));
}
Connection Loop::On(StepPhase phase, std::function<void()> handler) {
    return phases_[static_cast<int>(phase)].Connect(Guarded(std::move(handler)));
}

void Loop::Step() {
    threads_->WaitForAll();
    RunStep();
    SteppedByHand.Raise();
}

void Loop::RunStep() {
    if (std::exchange(stepping_, true)) throw std::logic_error("A step of the loop can't run inside another one.");
    ++stepCount_;
    for (auto& function : threads_->TakePosted()) Guarded(std::move(function))();
    for (int phase = 0; phase < static_cast<int>(StepPhase::Count); ++phase) {
        lastRun_[phase] = stepCount_;
        Line<StepWait> waiting;
        waiting.Take(waits_[phase]);
        while (auto* wait = waiting.Pop()) {
            if (wait->due_ > stepCount_)
                waits_[phase].Join(*wait);
            else
                wait->Wake();
        }
        phases_[phase].Raise(stepSeconds);
    }
    stepping_ = false;
}

void Loop::Run(float seconds) {
    for (auto steps = std::lround(seconds * stepsPerSecond); steps > 0; --steps) Step();
}

bool Loop::RunUntil(const std::function<bool()>& condition, int maximumSteps) {
    for (; !condition(); --maximumSteps) {
        if (maximumSteps <= 0) return false;
        Step();
    }
    return true;
}

int Loop::Advance(double realSeconds) {
    owedSeconds_ += realSeconds;
    int steps = static_cast<int>(std::min<double>(owedSeconds_ * stepsPerSecond + 0.001, maximumStepsAtOnce + 1));
    if (steps > maximumStepsAtOnce) {
        steps = stepsAfterPause;
        owedSeconds_ = 0;
    } else {
        owedSeconds_ -= static_cast<double>(steps) / stepsPerSecond;
    }
    for (stepsLeft_ = steps; stepsLeft_ > 0; --stepsLeft_) RunStep();
    stepsLeft_ = 1;
    return steps;
}

void Loop::Post(std::function<void()> function) {
    std::lock_guard guard(threads_->lock);
    threads_->posted.push_back(std::move(function));
}

void Loop::RunOnWorker(std::function<void()> function) { threads_->Start(std::move(function)); }

Flow<> Until(std::function<bool()> condition) {
    while (!condition()) co_await NextFrame();
}

void Refresh::Mark() {
    if (!std::exchange(marked_, true)) scope_.Start(RunNextFrame());
}

Flow<> Refresh::RunNextFrame() {
    co_await NextFrame();
    marked_ = false;
    work_();
}

}  // namespace mapwright
