#pragma once
#include <memory>
#include <vector>

#include "engine/flow/Event.h"
#include "engine/flow/OneShot.h"

namespace mapwright {

// A flow that runs in a scope. `co_await running` waits for it and returns true if it finished, or false if it failed
// or its scope ended first. Several flows may wait for it, and it continues even if they end.
class RunningFlow {
public:
    RunningFlow() { finished_->Complete(); }  // no flow, so it counts as over
    explicit RunningFlow(std::shared_ptr<OneShot<bool>> finished) : finished_(std::move(finished)) {}
    bool IsOver() const { return finished_->IsComplete(); }
    OneShot<bool>::Wait operator co_await() const { return OneShot<bool>::Wait(*finished_); }

private:
    std::shared_ptr<OneShot<bool>> finished_ = std::make_shared<OneShot<bool>>();
};

// Owns the flows and connections of, for example, a scene, a guide, or a window while it is shown or has focus.
class Scope {
public:
    Scope();
    Scope(Scope&&) noexcept = default;
    Scope& operator=(Scope&& other) noexcept;
    ~Scope() { End(); }

    // If the flow fails, the error is logged. If the scope has already ended, the flow never runs.
    RunningFlow Start(Flow<> flow);
    void Add(Connection connection);

    // Ends this scope when the other one ends. It may depend on several scopes, and ends with the first of them.
    void EndWith(Scope& other);
    // Ends the scopes that depend on this one, then its flows, the last started first, then its connections. Only then
    // does it wake whatever waits for its flows or for its end.
    void End();
    bool HasEnded() const;
    std::shared_ptr<const bool> Alive() const;  // false once it has ended
    // Raised once, after everything in the scope has ended.
    Event<>& Ended();

private:
    struct Held;
    static void End(Held& held);
    std::shared_ptr<Held> held_;
};

}  // namespace mapwright
