#include "features/enemies/CityDefenderInfo.h"

#include <algorithm>
#include <ranges>

#include "world/economy/Building.h"

namespace mapwright {

int CityDefenderInfo::GetDefendersForCity(const Building& city) const {
    return GetBonusDefendersForCity(city) + GetDefenderCountForLevel(city.level);
}

int CityDefenderInfo::GetDefenderCountForLevel(int level) const {
    int count = 0;
    for (int gained : info_.defenderForLevelAmount | std::views::take(std::max(level, 0))) count += gained;
    return count;
}

int CityDefenderInfo::GetBonusDefendersForCity(const Building& city) const {
    const auto saved = data_->bonusDefenders.find(city.hex);
    return saved == data_->bonusDefenders.end() ? 0 : std::max(std::min(saved->second, info_.maxBonusDefenderCount), 0);
}

int CityDefenderInfo::AddBonusDefenderToCity(const Building& city, int amount) {
    const int before = GetBonusDefendersForCity(city);
    const int taken = std::min(amount, info_.maxBonusDefenderCount - before);
    data_->bonusDefenders[city.hex] = before + taken;
    return amount - taken;
}

}  // namespace mapwright
