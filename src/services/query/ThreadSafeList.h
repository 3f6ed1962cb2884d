#pragma once
#include <algorithm>
#include <vector>

namespace mapwright {

// The list type of saved records: a vector with the operations that their owners need. Only the main thread touches
// records, so the list needs no lock. A loop that calls code that may change the list has to use its Snapshot.
template <class T>
class ThreadSafeList : public std::vector<T> {
public:
    using std::vector<T>::vector;
    ThreadSafeList(std::vector<T> elements) : std::vector<T>(std::move(elements)) {}

    void Add(T element) { this->push_back(std::move(element)); }

    template <class Match>
    int FindIndex(Match match) const {
        auto found = std::ranges::find_if(*this, match);
        return found == this->end() ? -1 : static_cast<int>(found - this->begin());
    }
    int IndexOf(const T& element) const {
        return FindIndex([&](const T& other) { return other == element; });
    }
    bool Contains(const T& element) const { return IndexOf(element) >= 0; }

    // Removes only the first match, and returns whether there was one.
    template <class Match>
    bool RemoveFirst(Match match) {
        auto index = FindIndex(match);
        if (index >= 0) this->erase(this->begin() + index);
        return index >= 0;
    }
    bool Remove(const T& element) {
        return RemoveFirst([&](const T& other) { return other == element; });
    }

    std::vector<T> Snapshot() const { return *this; }
};

}  // namespace mapwright
