#pragma once
// The machinery behind flows. engine/flow/Flow.h explains how to use them.

#include <concepts>
#include <coroutine>
#include <exception>
#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>

#include "engine/base/Line.h"

namespace mapwright {

template <class T = void>
class Flow;

// A flow's parameter for a text: it keeps a copy, since the original may be gone when the flow resumes.
struct KeptText : std::string {
    template <std::convertible_to<std::string_view> Text>
    KeptText(const Text& text) : std::string(std::string_view(text)) {}
};

namespace flow_detail {

struct PromiseBase {
    PromiseBase() = default;
    // The compiler calls this constructor with the flow's own parameters.
    template <class... Parameters>
    explicit PromiseBase(const Parameters&...) {
        static_assert((!std::is_same_v<Parameters, std::string_view> && ...), "A flow takes texts as KeptText.");
    }

    PromiseBase* caller = nullptr;  // the flow that awaits this one
    std::coroutine_handle<> callerFrame;
    std::coroutine_handle<> frame;
    std::exception_ptr error;

    // Used only in outermost flows.
    PromiseBase* host = nullptr;     // the outermost flow that waits for this one and others, through All or Any
    int running = 0;                 // how many times it is on the call stack
    bool ended = false;              // it may run on to its next wait, but never resumes
    std::function<void()> whenDone;  // called once it is done or ended, and no longer on the call stack

    PromiseBase& Outermost() {
        auto* promise = this;
        while (promise->caller) promise = promise->caller;
        return *promise;
    }

    std::suspend_always initial_suspend() noexcept { return {}; }
    struct Final {
        bool await_ready() noexcept { return false; }
        template <class P>
        std::coroutine_handle<> await_suspend(std::coroutine_handle<P> self) noexcept {
            return self.promise().callerFrame ? self.promise().callerFrame : std::noop_coroutine();
        }
        void await_resume() noexcept {}
    };
    Final final_suspend() noexcept { return {}; }
    void unhandled_exception() noexcept { error = std::current_exception(); }
};

// Every wait resumes its flow through this function. `promise` belongs to the frame that waited. A flow is never
// destroyed while it is on the call stack: its locals live until it waits again.
inline void Resume(PromiseBase& promise) {
    auto* outermost = &promise.Outermost();
    for (auto* flow = outermost; flow; flow = flow->host)
        if (flow->ended) return;
    for (auto* flow = outermost; flow; flow = flow->host) ++flow->running;
    promise.frame.resume();
    for (auto* flow = outermost; flow;) {
        auto* host = flow->host;
        if (--flow->running == 0 && (flow->ended || flow->frame.done()) && flow->whenDone)
            std::exchange(flow->whenDone, {})();
        flow = host;
    }
}

template <class T>
struct Promise : PromiseBase {
    using PromiseBase::PromiseBase;
    std::optional<T> value;
    Flow<T> get_return_object();
    template <class Result>
    void return_value(Result&& result) {
        value.emplace(std::forward<Result>(result));
    }
    T Take() { return std::move(*value); }
};
template <>
struct Promise<void> : PromiseBase {
    using PromiseBase::PromiseBase;
    Flow<void> get_return_object();
    void return_void() {}
    void Take() {}
};

// The base of waits for events, results, steps and tweens. It stays in a Line until the owner of that Line wakes it.
class Waiter : public PlaceInLine {
public:
    bool await_ready() const { return false; }
    template <class Wait, class P>
    void WaitIn(Line<Wait>& line, std::coroutine_handle<P> frame) {
        flow_ = &frame.promise();
        line.Join(static_cast<Wait&>(*this));
    }
    void Wake() { Resume(*flow_); }

private:
    PromiseBase* flow_ = nullptr;
};

}  // namespace flow_detail

template <class T>
class [[nodiscard]] Flow {
public:
    using promise_type = flow_detail::Promise<T>;
    explicit Flow(promise_type& promise) : promise_(&promise) {}
    Flow(Flow&& other) noexcept : promise_(std::exchange(other.promise_, nullptr)) {}
    Flow& operator=(Flow&& other) noexcept {
        std::swap(promise_, other.promise_);
        return *this;
    }
    ~Flow() {
        if (!promise_) return;
        if (promise_->running) {
            promise_->ended = true;
            promise_->whenDone = [frame = promise_->frame] { frame.destroy(); };
        } else {
            promise_->frame.destroy();
        }
    }

    void Start() { flow_detail::Resume(*promise_); }
    bool Done() const { return promise_->frame.done(); }
    promise_type& Promise() const { return *promise_; }

    bool await_ready() const { return false; }
    template <class P>
    std::coroutine_handle<> await_suspend(std::coroutine_handle<P> caller) {
        promise_->caller = &caller.promise();
        promise_->callerFrame = caller;
        return promise_->frame;
    }
    T await_resume() {
        if (promise_->error) std::rethrow_exception(promise_->error);
        return promise_->Take();
    }

private:
    promise_type* promise_;
};

namespace flow_detail {
template <class T>
Flow<T> Promise<T>::get_return_object() {
    frame = std::coroutine_handle<Promise>::from_promise(*this);
    return Flow<T>(*this);
}
inline Flow<void> Promise<void>::get_return_object() {
    frame = std::coroutine_handle<Promise>::from_promise(*this);
    return Flow<void>(*this);
}
}  // namespace flow_detail

}  // namespace mapwright
