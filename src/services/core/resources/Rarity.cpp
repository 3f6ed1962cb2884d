#include "services/core/resources/Rarity.h"

namespace mapwright {
namespace {

constexpr auto gradesByWeight = NamesOf(Rarity());

}  // namespace

int ToWeight(Rarity rarity) {
    auto grade = std::ranges::find(gradesByWeight, rarity, &EnumName<Rarity>::value);
    return grade == gradesByWeight.end() ? 0 : static_cast<int>(grade - gradesByWeight.begin());
}

Rarity FromWeight(int weight) {
    return weight >= 0 && weight < std::ssize(gradesByWeight) ? gradesByWeight[weight].value : Rarity::Common;
}

}  // namespace mapwright
