#pragma once
#include <variant>

#include "engine/flow/Coroutine.h"

namespace mapwright {

// A result that arrives once. `co_await result` gives the value; OneShot<> has none. Flows that already wait resume
// inside Complete, and later ones don't wait at all.
template <class T = void>
class OneShot {
    using Stored = std::conditional_t<std::is_void_v<T>, std::monostate, T>;

public:
    // Only the first call counts. Returns false for any later one.
    bool Complete(Stored value = {}) {
        if (value_) return false;
        value_ = std::move(value);
        Line<Wait> woken;
        woken.Take(waiters_);
        for (auto result = *value_; auto* waiter = woken.Pop();) {
            waiter->value_ = result;
            waiter->Wake();
        }
        return true;
    }
    bool IsComplete() const { return value_.has_value(); }
    const Stored& Value() const { return *value_; }

    class Wait : public flow_detail::Waiter {
    public:
        explicit Wait(OneShot& result) : result_(&result), value_(result.value_) {}
        bool await_ready() const { return value_.has_value(); }
        template <class P>
        void await_suspend(std::coroutine_handle<P> flow) {
            WaitIn(result_->waiters_, flow);
        }
        T await_resume() {
            if constexpr (!std::is_void_v<T>) return std::move(*value_);
        }

    private:
        friend OneShot;
        OneShot* result_;
        std::optional<Stored> value_;
    };
    Wait operator co_await() { return Wait(*this); }

private:
    std::optional<Stored> value_;
    Line<Wait> waiters_;
};

}  // namespace mapwright
