#include "features/enemies/ui/CityDefenderSection.h"

#include "engine/widgets/Visuals.h"
#include "features/enemies/MapEnemiesFeature.h"
#include "services/core/ids/ResourceIds.h"
#include "world/economy/Building.h"

namespace mapwright {

bool CityDefenderSection::IsShownFor(const Building& building) const {
    return building.Type() == BuildingTypes::City && features_.IsFeatureActive<MapEnemiesFeature>() &&
           defenders_.AreWorthShowing();
}

void CityDefenderSection::Update(Node& view, const Building& city) {
    auto text = fmt::format("{} x{}", Constants::Icons::DEFENDER, defenders_.GetDefendersForCity(city));
    const int increase =
        defenders_.GetDefenderCountForLevel(city.level + 1) - defenders_.GetDefenderCountForLevel(city.level);
    if (increase > 0) text += fmt::format(" <color=#53E92F>+{}", increase);
    view.Find<Text>("DefenderCountText").Set(text);
}

}  // namespace mapwright
