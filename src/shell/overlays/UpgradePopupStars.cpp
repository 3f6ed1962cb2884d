#include "shell/overlays/UpgradePopupStars.h"

#include "engine/widgets/Visuals.h"

namespace mapwright {

void ShowLevelStars(Node& row, LevelStars stars) {
    row.SetActive(stars.count > 0);
    constexpr std::string_view kinds[] = {"silver", "gold", "red"};
    for (int star = 1; star <= LevelStars::perKind; ++star) {
        auto kind = star <= stars.count ? kinds[static_cast<int>(stars.kind)] : "empty";
        row.Find<Image>(fmt::format("Star{}", star)).Set(fmt::format("Assets/Pictures/Icons/level_star_{}.svg", kind));
    }
}

}  // namespace mapwright
