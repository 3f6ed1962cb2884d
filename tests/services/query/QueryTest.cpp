#include "services/query/Query.h"

#include <list>
#include <map>
#include <stdexcept>

namespace mapwright {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

bool IsEven(int number) { return number % 2 == 0; }

struct Card {
    std::string name;
    int level = 0;
    bool IsStrong() const { return level > 2; }
};
const std::vector<Card> cards = {{"saw", 3}, {"hammer", 1}, {"flask", 2}};

TEST(Query, FiltersAndProjectsLazilyAndOnce) {
    std::vector<int> numbers = {5, 6, 7, 8};
    std::vector<std::string> calls;
    auto query = From(numbers)
                     .Where([&](int n) { return calls.push_back(fmt::format("test {}", n)), IsEven(n); })
                     .Select([&](int n, int index) {
                         calls.push_back(fmt::format("make {} at {}", n, index));
                         return std::make_unique<int>(n * 10);
                     });
    EXPECT_THAT(calls, IsEmpty());
    EXPECT_EQ(**query.FirstOrDefault(), 60);
    EXPECT_THAT(calls, ElementsAre("test 5", "test 6", "make 6 at 0"));

    calls.clear();
    numbers[0] = 4;  // a query sees the collection as it is when it is asked
    std::vector<int> made;
    for (auto& number : query) made.push_back(*number);
    EXPECT_THAT(made, ElementsAre(40, 60, 80));
    EXPECT_EQ(calls.size(), 7u);
}

TEST(Query, FilterCountsPositionsInItsSource) {
    std::vector<int> positions, numbers = {5, 6, 7, 8, 9};
    auto late = From(numbers).Where([&](int, int index) { return positions.push_back(index), index >= 3; });
    EXPECT_THAT(late.ToVector(), ElementsAre(8, 9));
    EXPECT_THAT(positions, ElementsAre(0, 1, 2, 3, 4));
}

TEST(Query, ReadsCollectionsThatEndWithAnotherType) {
    std::vector<int> numbers = {5, 6, 7, 8};
    EXPECT_THAT(From(std::views::counted(numbers.data(), 3)).Where(IsEven).ToVector(), ElementsAre(6));
    std::list<int> list = {5, 6, 7, 8};
    EXPECT_THAT(From(std::views::counted(list.begin(), 3)).Where(IsEven).ToVector(), ElementsAre(6));
}

TEST(Query, AnswersAsSoonAsItCan) {
    std::vector<int> numbers = {1, 2, 3}, none;
    int calls = 0;
    auto isTwo = [&](int number) { return ++calls, number == 2; };
    EXPECT_TRUE(From(numbers).Any(isTwo));
    EXPECT_EQ(std::exchange(calls, 0), 2);
    EXPECT_FALSE(From(numbers).All([&](int number) { return ++calls, number != 2; }));
    EXPECT_EQ(std::exchange(calls, 0), 2);
    EXPECT_EQ(From(numbers).Count(isTwo), 1);
    EXPECT_EQ(std::exchange(calls, 0), 3);
    EXPECT_EQ(From(numbers).FirstIndex(isTwo), 1);
    EXPECT_EQ(std::exchange(calls, 0), 2);

    EXPECT_TRUE(From(none).All(isTwo));
    EXPECT_FALSE(From(none).Any(isTwo));
    EXPECT_FALSE(From(none).Any());
    EXPECT_EQ(From(none).Count(isTwo), 0);
    EXPECT_EQ(From(none).FirstIndex(isTwo), -1);
    EXPECT_EQ(calls, 0);
}

TEST(Query, SearchGivesWhatTheElementsAre) {
    const Card* card = From(cards).FirstOrDefault([](const Card& card) { return card.level == 2; });
    EXPECT_EQ(card, &cards[2]);
    EXPECT_EQ(From(cards).FirstOrDefault([](const Card& card) { return card.level > 9; }), nullptr);

    const int* level = From(cards).Select(&Card::level).Where(IsEven).FirstOrDefault();
    EXPECT_EQ(level, &cards[2].level);
    std::optional<int> next = From(cards).Select([](auto& card) { return card.level + 1; }).FirstOrDefault(IsEven);
    EXPECT_EQ(next, 4);

    std::vector<const Card*> hand = {&cards[1], &cards[0]};
    const Card* strong = From(hand).FirstOrDefault(&Card::IsStrong);
    EXPECT_EQ(strong, &cards[0]);
    EXPECT_EQ(From(hand).Where([](auto*) { return false; }).FirstOrDefault(), nullptr);

    std::map<std::string, int> stock = {{"wood", 4}, {"iron", 0}};
    EXPECT_EQ(From(stock).FirstOrDefault([](auto& pair) { return pair.second > 0; })->first, "wood");
}

TEST(Query, OrdersByKeysMadeOnce) {
    int calls = 0;
    auto level = [&](const Card& card) { return ++calls, card.level; };
    EXPECT_THAT(From(cards).OrderBy(level).Select(&Card::name).ToVector(), ElementsAre("hammer", "flask", "saw"));
    EXPECT_EQ(calls, 3);
    constexpr int least = std::numeric_limits<int>::min(), most = std::numeric_limits<int>::max();
    auto extremes = From(std::views::iota(0, 3)).Select([](int index) { return std::array{0, least, most}[index]; });
    EXPECT_THAT(extremes.OrderByDescending(std::identity()).ToVector(), ElementsAre(most, 0, least));
    EXPECT_THAT(extremes.Where([](int) { return false; }).OrderBy(std::identity()).ToVector(), IsEmpty());
}

TEST(Query, FlattensWithoutReadingAhead) {
    std::vector<std::vector<int>> lists = {{1, 2}, {}, {3}};
    EXPECT_THAT(From(lists).SelectMany([](auto& list) -> auto& { return list; }).ToVector(), ElementsAre(1, 2, 3));

    int opened = 0;
    auto cycles = From(std::views::iota(0, std::numeric_limits<int>::max())).SelectMany([&](int cycle) {
        ++opened;
        return From(cards).Select([=](const Card& card) { return card.name + std::to_string(cycle); });
    });
    EXPECT_THAT(cycles.Take(4).ToVector(), ElementsAre("saw0", "hammer0", "flask0", "saw1"));
    EXPECT_EQ(opened, 2);
}

TEST(Query, SequencesHideHowTheyAreMade) {
    AnyQuery<const Card&> strong = From(cards).Where(&Card::IsStrong).AsEnumerable();
    for (int time = 0; time < 2; ++time) EXPECT_EQ(strong.FirstOrDefault(), &cards[0]);
    AnyQuery<int> levels = From(cards).Select([](auto& card) { return card.level; }).AsEnumerable();
    EXPECT_THAT(levels.Where(IsEven).ToVector(), ElementsAre(2));
    EXPECT_EQ(levels.Count(), 3);
}

TEST(Query, WalksBackwardsWhileElementsGo) {
    std::vector<int> numbers = {1, 2, 3}, seen;
    ForEachReverse(numbers, [&](int number) {
        seen.push_back(number);
        std::erase(numbers, number);
    });
    EXPECT_THAT(seen, ElementsAre(3, 2, 1));
}

TEST(Query, FailuresReachTheCallerAndFreeTheWalk) {
    auto witness = std::make_shared<int>();
    int reads = 0;
    auto failing = From(cards).Select([&reads, witness](const Card&) -> int {
        if (++reads == 2) throw std::runtime_error("broken");
        return 1;
    });
    EXPECT_THROW(failing.ToThreadSafeList(), std::runtime_error);
    EXPECT_EQ(reads, 2);
    EXPECT_EQ(witness.use_count(), 2);
}

TEST(Query, PicksEachElementEquallyOften) {
    Random::Seed(7);
    const std::vector<int> numbers = {0, 1, 2, 3, 4, 5}, none;
    auto odd = From(numbers).Where([](int number) { return !IsEven(number); });
    auto made = odd.Select([](int number) { return number; });
    std::map<int, int> picked, pickedOdd, pickedMade;
    for (int draw = 0; draw < 6000; ++draw) {
        ++picked[*From(numbers).GetRandom()];
        ++pickedOdd[*odd.GetRandom()];
        ++pickedMade[*made.GetRandom()];
    }
    EXPECT_EQ(picked.size(), 6u);
    for (auto [number, times] : picked) EXPECT_NEAR(times, 1000, 120) << number;
    EXPECT_THAT(pickedOdd, testing::UnorderedElementsAre(testing::Key(1), testing::Key(3), testing::Key(5)));
    for (auto [number, times] : pickedOdd) EXPECT_NEAR(times, 2000, 150) << number;
    for (auto [number, times] : pickedMade) EXPECT_NEAR(times, 2000, 150) << number;
    EXPECT_FALSE(From(none).GetRandom());
    EXPECT_FALSE(From(numbers).Where([](int number) { return number > 9; }).GetRandom());
}

}  // namespace
}  // namespace mapwright
