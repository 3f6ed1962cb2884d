#pragma once
// Flows, events and scopes: how scripted and waiting work is written.
//
//  - A flow belongs to a Scope. It runs to its first real wait inside the call that starts it, and whatever it waits
//    for resumes it inline, in the call that completes the wait.
//  - Ending the scope ends the flow: its frames are destroyed, locals die in reverse order (locks let go, connections
//    close) and no line of it ever runs again. There are no tokens to pass and no "cancelled" errors to catch.
//  - A flow may end its own scope, for example by closing its window: it runs on to its next wait and dies there.
//  - Handlers and waiters may come and go while an event is raised; one added during a raise hears the next raise.
//    Flows that wait for an event resume after its handlers, so they find what the handlers just did.
//
// When writing flows: parameters by value or to objects that outlive the scope; no coroutine lambda with captures.

#include <coroutine>
#include <exception>
#include <functional>
#include <memory>
#include <optional>
#include <tuple>
#include <utility>
#include <vector>

namespace mapwright {

template <class T = void>
class Flow;

namespace flow_detail {

struct PromiseBase {
    PromiseBase* caller = nullptr;  // the flow that awaits this one
    std::coroutine_handle<> callerFrame;
    std::coroutine_handle<> frame;
    std::exception_ptr error;
    int running = 0;     // kept on the outermost flow: how often it stands on the call stack
    bool ended = false;  // kept on the outermost flow: its scope is gone
    std::function<void(std::exception_ptr)> whenDone;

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

// Every wait resumes its flow through here. `promise` is the frame that waited.
inline void Resume(PromiseBase& promise) {
    auto& outermost = promise.Outermost();
    if (outermost.ended) return;
    ++outermost.running;
    promise.frame.resume();
    if (--outermost.running > 0) return;
    if (outermost.ended)
        outermost.frame.destroy();
    else if (outermost.frame.done() && outermost.whenDone)
        std::exchange(outermost.whenDone, {})(outermost.error);
}

template <class T>
struct Promise : PromiseBase {
    std::optional<T> value;
    Flow<T> get_return_object();
    void return_value(T result) { value.emplace(std::move(result)); }
    T Take() { return std::move(*value); }
};
template <>
struct Promise<void> : PromiseBase {
    Flow<void> get_return_object();
    void return_void() {}
    void Take() {}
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
        if (promise_->running)
            promise_->ended = true;  // on the call stack: Resume() destroys it at its next wait
        else
            promise_->frame.destroy();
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

// Closes the line to an event when it dies.
class Connection {
public:
    Connection() = default;
    explicit Connection(std::shared_ptr<bool> open) : open_(std::move(open)) {}
    Connection(Connection&&) = default;
    Connection& operator=(Connection&& other) noexcept {
        Close();
        open_ = std::move(other.open_);
        return *this;
    }
    ~Connection() { Close(); }
    void Close() {
        if (open_) *open_ = false;
        open_.reset();
    }

private:
    std::shared_ptr<bool> open_;
};

template <class... Args>
class Event {
public:
    [[nodiscard]] Connection Connect(std::function<void(Args...)> handler) { return Add(std::move(handler), false); }
    void Raise(Args... args) {
        auto snapshot = handlers_;  // keeps handlers alive that leave, or whose event dies, during the raise
        std::erase_if(handlers_, [](const Handler& handler) { return !*handler.open; });
        for (bool waiters : {false, true})
            for (auto& handler : snapshot)
                if (handler.waiter == waiters && *handler.open) (*handler.call)(args...);
    }

    // co_await event.Next() gives the arguments of the next raise.
    struct NextRaise {
        Event& event;
        Connection connection;
        std::optional<std::tuple<Args...>> args;
        bool await_ready() const { return false; }
        template <class P>
        void await_suspend(std::coroutine_handle<P> waiter) {
            connection = event.Add(
                [this, &promise = waiter.promise()](Args... raised) {
                    connection.Close();
                    args.emplace(std::move(raised)...);
                    flow_detail::Resume(promise);
                },
                true);
        }
        auto await_resume() {
            if constexpr (sizeof...(Args) == 1)
                return std::get<0>(std::move(*args));
            else if constexpr (sizeof...(Args) > 1)
                return std::move(*args);
        }
    };
    NextRaise Next() { return {*this, {}, {}}; }

private:
    struct Handler {
        std::shared_ptr<bool> open;
        std::shared_ptr<std::function<void(Args...)>> call;
        bool waiter;
    };
    Connection Add(std::function<void(Args...)> call, bool waiter) {
        auto open = std::make_shared<bool>(true);
        handlers_.push_back({open, std::make_shared<std::function<void(Args...)>>(std::move(call)), waiter});
        return Connection(open);
    }
    std::vector<Handler> handlers_;
};

// Owns flows and connections: a scene, a window while it shows, a window while it has focus, a guide.
class Scope {
public:
    Scope() = default;
    Scope(Scope&&) = default;
    ~Scope() { End(); }

    void Start(Flow<> flow) {
        auto held = held_;  // the flow may end this very scope before it first waits
        if (held->ended) return;
        auto& slot = held->flows.emplace_back(std::make_unique<Flow<>>(std::move(flow)));
        auto* running = slot.get();
        running->Promise().whenDone = [weak = std::weak_ptr(held), running](std::exception_ptr error) {
            if (auto held = weak.lock()) std::erase_if(held->flows, [&](auto& flow) { return flow.get() == running; });
            if (error) onError(error);
        };
        running->Start();
    }
    void Add(Connection connection) {
        if (!held_->ended) held_->connections.push_back(std::move(connection));
    }
    void End() {
        if (!held_ || held_->ended) return;
        held_->ended = true;
        auto flows = std::move(held_->flows);
        auto connections = std::move(held_->connections);
        held_->flows.clear();
        held_->connections.clear();
        while (!flows.empty()) flows.pop_back();  // last started, first ended
    }

    static inline std::function<void(std::exception_ptr)> onError = [](std::exception_ptr) {};  // the game logs here

private:
    struct Held {
        std::vector<std::unique_ptr<Flow<>>> flows;
        std::vector<Connection> connections;
        bool ended = false;
    };
    std::shared_ptr<Held> held_ = std::make_shared<Held>();
};

}  // namespace mapwright
