#include "engine/Flow.h"

#include <gtest/gtest.h>

namespace mapwright {
namespace {

Flow<> CountRaises(Event<int>& event, int& sum) {
    while (true) sum += co_await event.Next();
}

TEST(Flow, WaiterIsResumedInsideTheRaiseUntilItsScopeEnds) {
    Event<int> event;
    int sum = 0;
    Scope scope;
    scope.Start(CountRaises(event, sum));
    event.Raise(2);
    event.Raise(3);
    EXPECT_EQ(sum, 5);
    scope.End();
    event.Raise(4);
    EXPECT_EQ(sum, 5);
}

}  // namespace
}  // namespace mapwright
