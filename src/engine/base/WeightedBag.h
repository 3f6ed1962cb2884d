#pragma once
#include <utility>
#include <vector>

#include "engine/base/Random.h"

namespace mapwright {

// Draws one of its items at random, those with a higher weight more often.
template <class T>
class WeightedBag {
public:
    void Add(T item, float weight) { items_.emplace_back(std::move(item), weight); }
    void Remove(const T& item) {
        std::erase_if(items_, [&](auto& entry) { return entry.first == item; });
    }

    T GetOrDefault(std::mt19937_64& chance = Random::Generator()) const {
        float total = 0, sum = 0;
        for (auto& [item, weight] : items_) total += weight;
        const float drawn = Random::Range(0.f, total, chance);
        for (auto& [item, weight] : items_)
            if (drawn <= (sum += weight)) return item;
        return {};
    }

private:
    std::vector<std::pair<T, float>> items_;
};

}  // namespace mapwright
