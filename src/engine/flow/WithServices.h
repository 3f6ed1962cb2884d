#pragma once
#include <functional>

#include "engine/flow/Container.h"
#include "engine/flow/Flow.h"

namespace mapwright {

// A lambda or a plain function whose parameters are services, for a row of a table that is written before they exist.
template <class Result>
class WithServices {
public:
    WithServices() = default;
    template <class Function>
        requires requires(Function function) { std::function(function); }
    WithServices(Function function, std::source_location place = std::source_location::current())
        : bind_(Binder(std::function(std::move(function)), place)) {}

    std::function<Result()> Bind(Container& container) const { return bind_ ? bind_(container) : nullptr; }

private:
    template <class Own, class... Services>
    static auto Binder(std::function<Own(Services&...)> function, std::source_location place) {
        return [function, place](Container& container) -> std::function<Result()> {
            auto bound = container.Inject(function, place);
            if constexpr (std::is_same_v<Result, Flow<>>)
                return [bound] { return Run(bound); };
            else
                return bound;
        };
    }
    // Where a flow is expected, the function may also return a flow with a result, or nothing.
    template <class Own>
    static Flow<> Run(std::function<Own()> function) {
        if constexpr (std::is_void_v<Own>)
            function();
        else
            co_await function();
        co_return;
    }

    std::function<std::function<Result()>(Container&)> bind_;
};

}  // namespace mapwright
