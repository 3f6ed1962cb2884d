#pragma once
// Queries over collections: filter, project, order and search without building intermediate lists.
//
//     auto nearest = From(buildings)
//                        .Where([&](const Building& building) { return building.open; })
//                        .OrderBy([&](const Building& building) { return building.hex.Distance(hex); })
//                        .FirstOrDefault();
//     for (auto& building : From(buildings).Where(isOpen)) ...
//
//  - Nothing is read until elements are asked for; then each is read, tested and projected once, one by one.
//  - A query is a value that can be used repeatedly. Each use walks through the collection again and sees its elements
//    as they are at that moment. After elements were added or removed, make a new query.
//  - Only OrderBy, AsEnumerable and functions that return a list allocate memory.
//  - Your functions get the element. Those for Where, Select and ForEach may take its position as a second argument.
//    Pointers to members work too: Select(&Card::id).

#include <algorithm>
#include <functional>
#include <iterator>
#include <memory>
#include <optional>
#include <ranges>
#include <stdexcept>
#include <type_traits>
#include <utility>
#include <vector>

#include "engine/base/Random.h"
#include "services/query/ThreadSafeList.h"

namespace mapwright {

namespace query_detail {

// Each stage returns the address of its next element, and null at the end. Its Reference is T& if the elements live in
// a collection, and T if they are created during the walk; a Place then holds the latest of them.
template <class Reference>
class Place {
public:
    Place() = default;
    Place(const Place&) {}  // an element belongs to one walk
    Reference* Put(Reference&& element) { return &made_.emplace(std::move(element)); }

private:
    std::optional<Reference> made_;
};
template <class T>
class Place<T&> {
public:
    T* Put(T& element) { return &element; }
};

template <class Function, class T>
decltype(auto) Call(Function& function, T& element, [[maybe_unused]] int index) {
    if constexpr (std::is_invocable_v<Function&, T&, int>)
        return std::invoke(function, element, index);
    else
        return std::invoke(function, element);
}
template <class Function, class T>
using Result = decltype(Call(std::declval<Function&>(), std::declval<T&>(), 0));

template <std::ranges::borrowed_range Range>
struct Elements {
    using Reference = std::ranges::range_reference_t<Range>;
    std::ranges::iterator_t<Range> next;
    std::ranges::sentinel_t<Range> end;
    Place<Reference> place;

    explicit Elements(Range&& range) : next(std::ranges::begin(range)), end(std::ranges::end(range)) {}
    auto* Next() {
        if (next == end) return decltype(place.Put(*next))(nullptr);
        auto* element = place.Put(*next);
        if (!element) __builtin_unreachable();
        ++next;
        return element;
    }
    // Returns the next match. This is as fast as a loop written by hand, while calling Next in a loop isn't.
    template <class Predicate>
    auto* NextWhere(Predicate& predicate, int& index)
        requires std::is_lvalue_reference_v<Reference>
    {
        auto at = next;
        while (at != end)
            if (auto& element = *at++; Call(predicate, element, index++)) {
                next = at;
                return &element;
            }
        next = at;
        return static_cast<std::remove_reference_t<Reference>*>(nullptr);
    }
    auto Size() const
        requires std::sized_sentinel_for<decltype(end), decltype(next)>
    {
        return static_cast<std::size_t>(end - next);
    }
    void Skip(int count)
        requires std::ranges::random_access_range<Range>
    {
        next += count;
    }
};

template <class Source, class Predicate>
struct Filter {
    using Reference = typename Source::Reference;
    Source source;
    Predicate predicate;
    int index = 0;

    auto* Next() {
        if constexpr (requires { source.NextWhere(predicate, index); }) {
            return source.NextWhere(predicate, index);
        } else {
            auto* element = source.Next();
            while (element && !Call(predicate, *element, index++)) element = source.Next();
            return element;
        }
    }
};

template <class Source, class Selector>
struct Projection {
    using Reference = Result<Selector, std::remove_reference_t<typename Source::Reference>>;
    Source source;
    Selector selector;
    int index = 0;
    Place<Reference> place;

    std::remove_reference_t<Reference>* Next() {
        auto* element = source.Next();
        return element ? place.Put(Call(selector, *element, index++)) : nullptr;
    }
};

template <class Source>
struct Beginning {
    using Reference = typename Source::Reference;
    Source source;
    int left;

    auto* Next() { return left-- > 0 ? source.Next() : nullptr; }
};

}  // namespace query_detail

template <class Stage>
class Query;

template <std::ranges::borrowed_range Range>
auto From(Range&& collection) {
    return Query(query_detail::Elements<Range>(std::forward<Range>(collection)));
}
template <class Stage>
Query<Stage> From(Query<Stage> query) {
    return query;
}

namespace query_detail {

template <class Source, class Selector>
struct Flattening {
    using Inner = typename decltype(From(
        std::declval<Result<Selector, std::remove_reference_t<typename Source::Reference>>>()))::Walk;
    using Reference = typename Inner::Reference;
    Source source;
    Selector selector;
    std::optional<Inner> inner;

    std::remove_reference_t<Reference>* Next() {
        while (true) {
            if (inner)
                if (auto* element = inner->Next()) return element;
            inner.reset();
            auto* outer = source.Next();
            if (!outer) return nullptr;
            inner.emplace(From(Call(selector, *outer, 0)).NewWalk());
        }
    }
};

template <class Source, class KeySelector, class Before>
struct Ordering {
    using Reference = typename Source::Reference;
    using Element = std::remove_reference_t<Reference>;
    struct Entry {
        std::decay_t<Result<KeySelector, Element>> key;
        Element* element;
    };
    Source source;
    KeySelector keySelector;
    std::vector<Entry> entries;
    std::vector<std::remove_const_t<Element>> made;
    std::size_t next = 0, count = 0;
    bool isSorted = false;

    Element* Next() {
        if (next == count && !isSorted) Sort();
        return next == count ? nullptr : entries[next++].element;
    }
    void Sort() {
        isSorted = true;
        if constexpr (requires { source.Size(); }) entries.reserve(source.Size());
        auto add = [&](Element& element) { entries.push_back({Call(keySelector, element, 0), &element}); };
        if constexpr (std::is_lvalue_reference_v<Reference>) {
            while (auto* element = source.Next()) add(*element);
        } else {
            while (auto* element = source.Next()) made.push_back(std::move(*element));
            for (auto& element : made) add(element);
        }
        std::ranges::sort(entries, Before(), &Entry::key);
        count = entries.size();
    }
};

// Hides the type of any stage.
template <class Ref>
class Hidden {
public:
    using Reference = Ref;
    using Element = std::remove_reference_t<Reference>;

    template <class Stage>
        requires(!std::is_same_v<Stage, Hidden>)
    explicit Hidden(Stage stage) : walk_(std::make_unique<Walk<Stage>>(std::move(stage))) {}
    Hidden(const Hidden& other) : walk_(other.walk_->Copy()) {}
    Element* Next() { return walk_->Next(); }

private:
    struct AnyWalk {
        virtual ~AnyWalk() = default;
        virtual Element* Next() = 0;
        virtual std::unique_ptr<AnyWalk> Copy() const = 0;
    };
    template <class Stage>
    struct Walk : AnyWalk {
        explicit Walk(Stage stage) : stage(std::move(stage)) {}
        Element* Next() override { return stage.Next(); }
        std::unique_ptr<AnyWalk> Copy() const override { return std::make_unique<Walk>(stage); }
        Stage stage;
    };
    std::unique_ptr<AnyWalk> walk_;
};

}  // namespace query_detail

// A query with any stages, for interfaces that can't be templates: AnyQuery<const Card&> for cards that live in a
// collection, AnyQuery<Card> for cards that are created during the walk.
template <class Reference>
using AnyQuery = Query<query_detail::Hidden<Reference>>;

template <class Stage>
class Query {
public:
    using Walk = Stage;
    using Reference = typename Stage::Reference;
    using Element = std::remove_reference_t<Reference>;
    using Value = std::remove_cvref_t<Reference>;

    explicit Query(Stage stage) : stage_(std::move(stage)) {}

    // Stages

    template <class Predicate>
    auto Where(Predicate predicate) const {
        return Query<query_detail::Filter<Stage, Predicate>>({stage_, std::move(predicate)});
    }
    template <class Selector>
    auto Select(Selector selector) const {
        return Query<query_detail::Projection<Stage, Selector>>({stage_, std::move(selector)});
    }
    // The selector returns a collection or a query for each element, and the result joins them all.
    template <class Selector>
    auto SelectMany(Selector selector) const {
        return Query<query_detail::Flattening<Stage, Selector>>({stage_, std::move(selector), {}});
    }
    // Elements with equal keys come in any order.
    template <class KeySelector>
    auto OrderBy(KeySelector keySelector) const {
        return Query<query_detail::Ordering<Stage, KeySelector, std::ranges::less>>({stage_, std::move(keySelector)});
    }
    template <class KeySelector>
    auto OrderByDescending(KeySelector keySelector) const {
        return Query<query_detail::Ordering<Stage, KeySelector, std::ranges::greater>>(
            {stage_, std::move(keySelector)});
    }
    auto Take(int count) const { return Query<query_detail::Beginning<Stage>>({stage_, count}); }
    AnyQuery<Reference> AsEnumerable() const { return AnyQuery<Reference>(query_detail::Hidden<Reference>(stage_)); }

    // Answers

    template <class Predicate>
    bool All(Predicate predicate) const {
        for (auto& element : *this)
            if (!std::invoke(predicate, element)) return false;
        return true;
    }
    template <class Predicate>
    bool Any(Predicate predicate) const {
        return Where(std::move(predicate)).Any();
    }
    bool Any() const { return NewWalk().Next() != nullptr; }
    template <class Predicate>
    int Count(Predicate predicate) const {
        return Where(std::move(predicate)).Count();
    }
    int Count() const {
        int count = 0;
        for ([[maybe_unused]] auto& element : *this) ++count;
        return count;
    }

    // Returns the first element, or a value that is false if there is none. Elements that live in a collection are
    // returned as pointers, newly created ones as optionals, and elements that are pointers themselves as they are.
    auto FirstOrDefault() const {
        auto walk = NewWalk();
        auto* element = walk.Next();
        if constexpr (std::is_pointer_v<Value>)
            return element ? *element : Value();
        else if constexpr (std::is_lvalue_reference_v<Reference>)
            return element;
        else
            return element ? std::optional<Value>(std::move(*element)) : std::nullopt;
    }
    template <class Predicate>
    auto FirstOrDefault(Predicate predicate) const {
        return Where(std::move(predicate)).FirstOrDefault();
    }
    // Returns a random element in the same form as FirstOrDefault. All elements are equally likely.
    auto GetRandom() const {
        auto walk = NewWalk();
        if constexpr (requires { walk.Skip(0); }) {
            walk.Skip(Random::Range(0, static_cast<int>(walk.Size())));
            return Query(std::move(walk)).FirstOrDefault();
        } else {
            // Each further element replaces the chosen one with the right probability, so one walk is enough.
            std::conditional_t<std::is_lvalue_reference_v<Reference>, Element*, std::optional<Value>> chosen{};
            for (int seen = 1; auto* element = walk.Next(); ++seen) {
                if (Random::Range(0, seen) != 0) continue;
                if constexpr (std::is_lvalue_reference_v<Reference>)
                    chosen = element;
                else
                    chosen.emplace(std::move(*element));
            }
            if constexpr (std::is_pointer_v<Value>)
                return chosen ? *chosen : Value();
            else
                return chosen;
        }
    }
    // Returns the position of the first match, or -1 if there is none.
    template <class Predicate>
    int FirstIndex(Predicate predicate) const {
        int index = 0;
        for (auto& element : *this) {
            if (std::invoke(predicate, element)) return index;
            ++index;
        }
        return -1;
    }

    template <class Action>
    void ForEach(Action action) const {
        int index = 0;
        for (auto& element : *this) query_detail::Call(action, element, index++);
    }

    std::vector<Value> ToVector() const {
        std::vector<Value> list;
        auto walk = NewWalk();
        if constexpr (requires { walk.Size(); }) list.reserve(walk.Size());
        while (auto* element = walk.Next()) {
            if constexpr (std::is_lvalue_reference_v<Reference>)
                list.push_back(*element);
            else
                list.push_back(std::move(*element));
        }
        return list;
    }
    ThreadSafeList<Value> ToThreadSafeList() const { return ToVector(); }

    // For `for` loops only: newly created elements live in the iterator, so it can't be copied.
    class Iterator {
    public:
        explicit Iterator(const Stage& stage) : walk_(stage), element_(walk_.Next()) {}
        Iterator(const Iterator&) = delete;
        Element& operator*() const { return *element_; }
        void operator++() { element_ = walk_.Next(); }
        friend bool operator==(const Iterator& iterator, std::default_sentinel_t) { return !iterator.element_; }

    private:
        Stage walk_;
        Element* element_;
    };
    Iterator begin() const { return Iterator(stage_); }
    std::default_sentinel_t end() const { return {}; }

    Stage NewWalk() const { return stage_; }

private:
    Stage stage_;
};

// Calls the action for each element, from the last to the first. The action may remove the element that it is given.
template <class List, class Action>
void ForEachReverse(List& list, Action action) {
    for (auto index = std::size(list); index-- > 0;) action(list[index]);
}

}  // namespace mapwright
