#pragma once
#include <memory>
#include <vector>

#include "engine/flow/Event.h"
#include "engine/flow/OneShot.h"

namespace mapwright {

// A flow that runs in a scope. `co_await running` waits for it and tells whether it finished: it didn't when it failed
// or when its scope ended first. Many may wait; ending them does not end it.
class RunningFlow {
public:
    RunningFlow() { finished_->Complete(); }  // none, so it is over
    explicit RunningFlow(std::shared_ptr<OneShot<bool>> finished) : finished_(std::move(finished)) {}
    bool IsOver() const { return finished_->IsComplete(); }
    OneShot<bool>::Wait operator co_await() const { return OneShot<bool>::Wait(*finished_); }

private:
    std::shared_ptr<OneShot<bool>> finished_ = std::make_shared<OneShot<bool>>();
};

// Owns flows and connections: a scene, a window while it shows, a window while it has focus, a guide.
class Scope {
public:
    Scope();
    Scope(Scope&&) noexcept = default;
    Scope& operator=(Scope&& other) noexcept;
    ~Scope() { End(); }

    // A flow that fails is logged. In a scope that has ended no line of it runs.
    RunningFlow Start(Flow<> flow);
    void Add(Connection connection);

    // This scope ends with the other one too; it may hang from several and ends with the first.
    void EndWith(Scope& other);
    // Ends the scopes that hang from this one, then its flows, the last started first, then its connections; then it
    // tells those who asked for its end.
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
