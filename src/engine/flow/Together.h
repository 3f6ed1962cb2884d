#pragma once
#include <tuple>
#include <variant>
#include <vector>

#include "engine/flow/Scope.h"

namespace mapwright {

namespace flow_detail {

// Runs flows side by side until all are done, the first is done or one has failed. The others end before the waiting
// flow resumes, so they may refer to its locals.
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

// The type in which a result is stored: std::monostate if there is none.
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

// Runs the flows side by side and waits for all of them. The first failure ends the others and is thrown here.
Flow<> All(std::vector<Flow<>> flows);

// Runs the flows side by side until one is done, ends the others, and returns the index of the one that is done.
Flow<int> Any(std::vector<Flow<>> flows);

// `All` and `Any` for anything that can be awaited: flows, waits, events. `All` returns a tuple if any of them has a
// result.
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

// Runs a flow that also ends with the scope, and returns whether it finished. The scope has to exist when this starts
// to run, but may be destroyed before the flow is done.
Flow<bool> Within(Scope& scope, Flow<> flow);

}  // namespace mapwright
