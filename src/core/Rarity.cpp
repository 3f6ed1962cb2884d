#include "core/Rarity.h"

#include <algorithm>
#include <iterator>

namespace mapwright {
namespace {

struct Grade {
    Rarity rarity;
    std::string_view name;
};
constexpr Grade gradesByWeight[] = {{Rarity::Common, "Common"},
                                    {Rarity::Uncommon, "Uncommon"},
                                    {Rarity::Rare, "Rare"},
                                    {Rarity::Epic, "Epic"},
                                    {Rarity::Legendary, "Legendary"}};

auto Find(Rarity rarity) { return std::ranges::find(gradesByWeight, rarity, &Grade::rarity); }

}  // namespace

int ToWeight(Rarity rarity) {
    auto grade = Find(rarity);
    return grade == std::end(gradesByWeight) ? 0 : static_cast<int>(grade - gradesByWeight);
}

Rarity FromWeight(int weight) {
    return weight >= 0 && weight < std::ssize(gradesByWeight) ? gradesByWeight[weight].rarity : Rarity::Common;
}

std::string_view ToString(Rarity rarity) {
    auto grade = Find(rarity);
    return grade == std::end(gradesByWeight) ? std::string_view() : grade->name;
}

}  // namespace mapwright
