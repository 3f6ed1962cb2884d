// What a click and the frame after it cost, for each way of listening to a button's clicks. In the first three, the
// listener responds a frame later.
#include "CountedAllocations.h"
#include "HeadlessApplication.h"
#include "engine/widgets/Buttons.h"

namespace mapwright {
namespace {

struct Listener {
    Button& button;
    Scope scope = {};
    std::string text = {};

    void Append() { text += "aa"; }
    Flow<> AppendNextFrame() {
        co_await NextFrame();
        Append();
    }
};

// Calls `answer` for each click. If it returns a flow, clicks are ignored until that is over.
template <class Answer, class... State>
Flow<> ForEachClick(Button& button, Answer answer, State&... state) {
    while (true) {
        co_await button.Clicked.Next();
        if constexpr (std::is_void_v<std::invoke_result_t<Answer, State&...>>)
            std::invoke(answer, state...);
        else
            co_await std::invoke(answer, state...);
    }
}

void Regular(Listener& listener) {
    listener.scope.Add(
        listener.button.Clicked.Connect([&listener] { listener.scope.Start(listener.AppendNextFrame()); }));
}
void AsyncLambda(Listener& listener) {
    listener.scope.Start(ForEachClick(listener.button, [&listener] { return listener.AppendNextFrame(); }));
}
void AsyncState(Listener& listener) {
    listener.scope.Start(ForEachClick(listener.button, &Listener::AppendNextFrame, listener));
}
void SyncRegular(Listener& listener) {
    listener.scope.Add(listener.button.Clicked.Connect([&listener] { listener.Append(); }));
}
void SyncLambda(Listener& listener) {
    listener.scope.Start(ForEachClick(listener.button, [&listener] { listener.Append(); }));
}
void SyncState(Listener& listener) { listener.scope.Start(ForEachClick(listener.button, &Listener::Append, listener)); }

void Click(benchmark::State& state, void (*subscribe)(Listener&)) {
    HeadlessApplication application;
    Listener listener{application.stage.Root().Add<Button>()};
    subscribe(listener);
    std::int64_t unheard = 0;
    CountedAllocations counted(state);
    for (auto _ : state) {
        listener.text.clear();
        listener.button.Click();
        application.loop.Step();
        unheard += listener.text != "aa";
    }
    if (unheard > 0) state.SkipWithError("clicks were lost");
}
BENCHMARK_CAPTURE(Click, Regular, Regular);
BENCHMARK_CAPTURE(Click, AsyncLambda, AsyncLambda);
BENCHMARK_CAPTURE(Click, AsyncState, AsyncState);
BENCHMARK_CAPTURE(Click, SyncRegular, SyncRegular);
BENCHMARK_CAPTURE(Click, SyncLambda, SyncLambda);
BENCHMARK_CAPTURE(Click, SyncState, SyncState);

}  // namespace
}  // namespace mapwright
