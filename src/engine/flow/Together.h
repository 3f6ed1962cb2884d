#pragma once
#include <tuple>
#include <variant>
#include <vector>

#include "engine/flow/Scope.h"

namespace mapwright {

namespace flow_detail {

// Runs flows side by side until all are done, the first is done or one has failed. Those left over end before the
// waiting flow goes on, so they may refer to its locals.
class Gathering {
public:
    enum class Until { AllDone, FirstDone };
    Gathering(std::vector<Flow<>> members, Until until) : members_(std::move(members)), until_(until) {}

    bool await_ready() const { return members_.empty(); }
    template <class P>
    bool await_suspend(std::coroutine_handle<P> waiter) {
        return StartMembers(waiter.promise());
    }
    int await_resume();

private:
    bool StartMembers(PromiseBase& waiter);
    void OnMemberLeft(int index);
    void GoOnWhenDecided();
    bool Decided() const;

    std::vector<Flow<>> members_;
    Until until_;
    PromiseBase* waiter_ = nullptr;
    std::exception_ptr error_;
    int first_ = -1;
    size_t done_ = 0;
    bool starting_ = false;
};

template <class Awaitable>
auto ResultIn(Awaitable& awaitable) {
    if constexpr (requires { awaitable.operator co_await(); })
        return awaitable.operator co_await().await_resume();
    else
        return awaitable.await_resume();
}
template <class Awaitable>
using ResultOf = decltype(ResultIn(std::declval<std::remove_reference_t<Awaitable>&>()));

// Stands for the result of what has none.
template <class Awaitable>
using StoredOf = std::conditional_t<std::is_void_v<ResultOf<Awaitable>>, std::monostate, ResultOf<Awaitable>>;

template <class Awaitable>
Flow<> WaitFor(Awaitable awaitable) {
    co_await std::forward<Awaitable>(awaitable);
}
template <class Awaitable>
Flow<> Store(Awaitable awaitable, std::optional<StoredOf<Awaitable>>& result) {
    if constexpr (std::is_void_v<ResultOf<Awaitable>>) {
        co_await std::forward<Awaitable>(awaitable);
        result.emplace();
    } else {
        result.emplace(co_await std::forward<Awaitable>(awaitable));
    }
}

template <class... Flows>
std::vector<Flow<>> List(Flows... flows) {
    std::vector<Flow<>> list;
    (list.push_back(std::move(flows)), ...);
    return list;
}

template <class... Awaitables>
Flow<std::tuple<StoredOf<Awaitables>...>> AllResults(Awaitables... awaitables) {
    std::tuple<std::optional<StoredOf<Awaitables>>...> results;
    co_await Gathering(
        std::apply(
            [&](auto&... result) { return List(Store<Awaitables>(std::forward<Awaitables>(awaitables), result)...); },
            results),
        Gathering::Until::AllDone);
    co_return std::apply([](auto&... result) { return std::tuple(std::move(*result)...); }, results);
}

}  // namespace flow_detail

// Runs all at once and waits for every one. The first failure ends the others and is thrown here.
Flow<> All(std::vector<Flow<>> flows);

// Runs them all at once, ends the others as soon as one is done, and gives the place of that one in the list.
Flow<int> Any(std::vector<Flow<>> flows);

// The same for what can be awaited: flows, waits, events. `All` gives a tuple if any of them has a result.
template <class... Awaitables>
auto All(Awaitables&&... awaitables) {
    if constexpr ((std::is_void_v<flow_detail::ResultOf<Awaitables>> && ...))
        return All(flow_detail::List(flow_detail::WaitFor<Awaitables>(std::forward<Awaitables>(awaitables))...));
    else
        return flow_detail::AllResults<Awaitables...>(std::forward<Awaitables>(awaitables)...);
}
template <class... Awaitables>
Flow<int> Any(Awaitables&&... awaitables) {
    return Any(flow_detail::List(flow_detail::WaitFor<Awaitables>(std::forward<Awaitables>(awaitables))...));
}

// Runs a flow that also ends with the scope, and tells whether it finished. The scope must outlive the call, not the
// flow.
Flow<bool> Within(Scope& scope, Flow<> flow);

}  // namespace mapwright
