#include "features/hub/advisors/ui/AdvisorWindowAvatar.h"

#include "engine/widgets/Visuals.h"
#include "features/hub/advisors/HubMinistryService.h"
#include "features/hub/advisors/ui/HubMinistryFlag.h"
#include "services/core/catalogues/ColorSettings.h"
#include "shell/overlays/OverlaysTexts.h"

namespace mapwright {

void AdvisorWindowAvatar::Show(Look look) {
    look_ = look;
    const auto& advisor = *look.advisor;
    node.interactable = !look.isLocked;
    node.Find<Image>("Picture").Set(advisor.settings.TryGetSmallIcon());
    node.Find<Image>("Picture").muted = look.isLocked;
    auto& frame = node.Find<Shape>("Frame");
    frame.style.fill = ColorSettings::GetRarityHeaderColor(advisor.settings.itemRarity);
    frame.muted = look.isLocked;
    node.Find<Text>("Level").SetKey(Constants::Localization::Inventory::UPGRADE_LVL_INFINITE,
                                    {std::to_string(advisor.Level())});
    node.Find<Text>("Bonus").Set(fmt::format("{}{}", look.coin, advisor.GetBonusText(RoundMultiplier(look.bonus))));
    node.Find<HubMinistryFlag>("Flag").UpdateVisuals(look.ministry);
    for (auto [name, isShown] : {std::pair{"Level", !look.isLocked},
                                 {"Lock", look.isLocked},
                                 {"Selected", look.isSelected},
                                 {"Fade", look.isFaded},
                                 {"Used", look.isUsed},
                                 {"Marker", look.hasMarker}})
        node.Find(name).SetActive(isShown);
}

}  // namespace mapwright
