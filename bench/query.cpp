// Compares queries with hand-written loops over 1,000 elements. The counter tells how often they allocate memory.
#include "services/query/Query.h"

#include "CountedAllocations.h"

namespace mapwright {
namespace {

struct Card {
    int id, rarity, level;
};

const std::vector<Card> cards = [] {
    std::vector<Card> made;
    for (int id = 0; id < 1000; ++id) made.push_back({id, id * 7919 % 5, id * 104729 % 977});
    return made;
}();

template <class Function>
void Measure(benchmark::State& state, Function function) {
    benchmark::DoNotOptimize(function());
    CountedAllocations counted(state);
    for (auto _ : state) {
        const void* source = cards.data();
        benchmark::DoNotOptimize(source);
        benchmark::DoNotOptimize(function());
    }
}

bool IsRare(const Card& card) { return card.rarity == 3; }

void KeepStronger(const Card*& best, const Card& card) {
    if (!best || card.level > best->level) best = &card;
}
int FilterByQuery() {
    const Card* best = nullptr;
    for (auto& card : From(cards).Where([](auto& card) { return IsRare(card); })) KeepStronger(best, card);
    return best->id;
}
int FilterByLoop() {
    const Card* best = nullptr;
    for (auto& card : cards)
        if (IsRare(card)) KeepStronger(best, card);
    return best->id;
}

int ProjectByQuery() {
    int sum = 0;
    for (int worth : From(cards).Select([](auto& card) { return card.level * card.rarity; })) sum ^= worth;
    return sum;
}
int ProjectByLoop() {
    int sum = 0;
    for (auto& card : cards) {
        int worth = card.level * card.rarity;
        sum ^= worth;
    }
    return sum;
}

int OrderByQuery() {
    int sum = 0, place = 0;
    for (auto& card : From(cards).OrderBy(&Card::level)) sum += card.id * ++place;
    return sum;
}
int OrderByLoop() {
    std::vector<std::pair<int, const Card*>> order;
    order.reserve(cards.size());
    for (auto& card : cards) order.emplace_back(card.level, &card);
    std::ranges::sort(order, {}, &std::pair<int, const Card*>::first);
    int sum = 0, place = 0;
    for (auto& [level, card] : order) sum += card->id * ++place;
    return sum;
}

int PickByQuery() {
    return From(cards).Where([](auto& card) { return IsRare(card); }).GetRandom()->id;
}
int PickByLoop() {
    const Card* chosen = nullptr;
    int seen = 0;
    for (auto& card : cards)
        if (IsRare(card) && Random::Range(0, ++seen) == 0) chosen = &card;
    return chosen->id;
}

BENCHMARK_CAPTURE(Measure, filter_by_query, FilterByQuery);
BENCHMARK_CAPTURE(Measure, filter_by_loop, FilterByLoop);
BENCHMARK_CAPTURE(Measure, project_by_query, ProjectByQuery);
BENCHMARK_CAPTURE(Measure, project_by_loop, ProjectByLoop);
BENCHMARK_CAPTURE(Measure, order_by_query, OrderByQuery);
BENCHMARK_CAPTURE(Measure, order_by_loop, OrderByLoop);
BENCHMARK_CAPTURE(Measure, pick_by_query, PickByQuery);
BENCHMARK_CAPTURE(Measure, pick_by_loop, PickByLoop);

}  // namespace
}  // namespace mapwright
