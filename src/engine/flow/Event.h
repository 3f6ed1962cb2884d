#pragma once
#include <memory>
#include <tuple>
#include <vector>

#include "engine/flow/Coroutine.h"

namespace mapwright {

// Keeps a handler connected to an event until this object is destroyed.
class Connection {
public:
    struct Line {
        bool open = true;
        virtual ~Line() = default;
        virtual void Release() {}  // frees what only an open line needs
    };

    Connection() = default;
    explicit Connection(std::shared_ptr<Line> line) : line_(std::move(line)) {}
    Connection(Connection&&) = default;
    Connection& operator=(Connection&& other) noexcept {
        Close();
        line_ = std::move(other.line_);
        return *this;
    }
    ~Connection() { Close(); }
    void Close() {
        const auto line = std::move(line_);  // releasing the line may destroy this connection
        if (!line) return;
        line->open = false;
        line->Release();
    }

private:
    std::shared_ptr<Line> line_;
};

enum class CallOrder { OldestFirst, NewestFirst };

// Handlers are called in the order in which they were connected, or newest first if the event was made that way.
// Handlers and waiting flows may come and go while the event is raised; those added meanwhile wait for the next raise.
// Waiting flows resume after all handlers, so they see what the handlers did.
template <class... Args>
class Event {
public:
    explicit Event(CallOrder order = CallOrder::OldestFirst) : order_(order) {}
    Event(Event&&) = default;
    Event& operator=(Event&&) = default;

    // The handler may take fewer arguments than the event has.
    template <class Function>
    [[nodiscard]] Connection Connect(Function function) {
        if (!state_) state_ = std::make_shared<State>();
        auto handler = std::make_shared<Handler>();
        handler->call = TakingFirst<sizeof...(Args)>(std::move(function));
        state_->Add(handler);
        return Connection(std::move(handler));
    }

    void Raise(Args... args) {
        if (!state_) return;
        Raising raising(state_);
        const auto order = order_;  // a handler may destroy this event
        for (size_t i = 0, count = raising.state->handlers.size(); i < count; ++i) {
            auto& handler = *raising.state->handlers[order == CallOrder::OldestFirst ? i : count - 1 - i];
            if (handler.open) handler.Call(args...);
        }
        while (auto* waiter = raising.woken.Pop()) {
            waiter->args_.emplace(args...);
            waiter->Wake();
        }
    }

    // `co_await event.Next()` returns the arguments of the next raise.
    class NextRaise : public flow_detail::Waiter {
    public:
        explicit NextRaise(Event& event) : event_(&event) {}
        template <class P>
        void await_suspend(std::coroutine_handle<P> flow) {
            if (!event_->state_) event_->state_ = std::make_shared<State>();
            WaitIn(event_->state_->waiters, flow);
        }
        decltype(auto) await_resume() {
            if constexpr (sizeof...(Args) == 1)
                return (static_cast<Args>(std::get<0>(std::move(*args_))), ...);
            else if constexpr (sizeof...(Args) > 1)
                return std::tuple<Args...>(std::move(*args_));
        }

    private:
        friend Event;
        Event* event_;
        std::optional<std::tuple<Args...>> args_;
    };
    NextRaise Next() { return NextRaise(*this); }

private:
    struct Handler : Connection::Line {
        std::function<void(const Args&...)> call;
        int running = 0;

        void Call(const Args&... args) {
            struct Running {
                explicit Running(Handler& called) : handler(called) { ++handler.running; }
                ~Running() {
                    --handler.running;
                    if (!handler.open) handler.Release();
                }
                Handler& handler;
            } running(*this);
            call(args...);
        }
        // A handler that closes its own connection keeps its captures until it has returned.
        void Release() override {
            if (running == 0) std::exchange(call, {});
        }
    };
    struct State {
        std::vector<std::shared_ptr<Handler>> handlers;
        Line<NextRaise> waiters;
        size_t sweepAt = 8;
        int raising = 0;

        void Add(std::shared_ptr<Handler> handler) {
            if (!raising && handlers.size() >= sweepAt) {
                Sweep();
                sweepAt = 8 + 2 * handlers.size();
            }
            handlers.push_back(std::move(handler));
        }
        void Sweep() {
            std::erase_if(handlers, [](auto& handler) { return !handler->open; });
        }
    };
    // Keeps the handlers while they are called, even if the event is destroyed meanwhile.
    struct Raising {
        explicit Raising(std::shared_ptr<State> raised) : state(std::move(raised)) {
            ++state->raising;
            woken.Take(state->waiters);
        }
        ~Raising() {
            woken.Take(state->waiters);  // `woken` still holds flows if a handler threw: they keep waiting
            state->waiters.Take(woken);
            if (--state->raising == 0) state->Sweep();
        }
        std::shared_ptr<State> state;
        Line<NextRaise> woken;
    };

    template <class Function, size_t... Index>
    static constexpr bool Takes(std::index_sequence<Index...>) {
        return std::is_invocable_v<Function&, const std::tuple_element_t<Index, std::tuple<Args...>>&...>;
    }
    template <size_t Count, class Function>
    static std::function<void(const Args&...)> TakingFirst(Function function) {
        using First = std::make_index_sequence<Count>;
        if constexpr (!Takes<Function>(First())) {
            static_assert(Count > 0, "This handler doesn't take what the event tells.");
            return TakingFirst<Count - 1>(std::move(function));
        } else if constexpr (Count == sizeof...(Args)) {
            return function;
        } else {
            return [function = std::move(function)](const Args&... args) mutable {
                [&]<size_t... Index>(std::index_sequence<Index...>, [[maybe_unused]] auto all) {
                    function(std::get<Index>(all)...);
                }(First(), std::tie(args...));
            };
        }
    }

    std::shared_ptr<State> state_;
    CallOrder order_;
};

}  // namespace mapwright
