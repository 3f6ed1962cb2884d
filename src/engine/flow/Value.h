#pragma once
#include "engine/flow/Event.h"

namespace mapwright {

// A value that other code can follow. A new listener gets the current value, then each one that is written, even if it
// is equal.
template <class T>
class Value {
public:
    explicit Value(T value = {}) : value_(std::move(value)) {}

    const T& Get() const { return value_; }
    void Set(T value) {
        value_ = std::move(value);
        ++writes_;
        written_.Raise(value_);
    }

    template <class Handler>
    [[nodiscard]] Connection Connect(Handler handler) {
        handler(value_);
        return written_.Connect(std::move(handler));
    }

    // For a flow that follows the value: `auto changes = value.Follow(); while (true) Show(co_await changes.Next());`
    // The first `Next` returns the current value at once. A flow that was busy during several writes gets only the
    // latest value.
    class Follower {
    public:
        explicit Follower(Value& value) : value_(&value) {}
        Flow<T> Next() {
            if (seen_ == value_->writes_) co_await value_->written_.Next();
            seen_ = value_->writes_;
            co_return value_->value_;
        }

    private:
        Value* value_;
        int64_t seen_ = -1;
    };
    Follower Follow() { return Follower(*this); }

private:
    T value_;
    int64_t writes_ = 0;
    Event<T> written_;
};

}  // namespace mapwright
