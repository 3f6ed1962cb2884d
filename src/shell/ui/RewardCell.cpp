#include "shell/ui/RewardCell.h"

#include "engine/widgets/Visuals.h"
#include "services/core/catalogues/ColorSettings.h"
#include "services/core/texts/NumberText.h"
#include "shell/ui/RewardItemIcon.h"

namespace mapwright {

void RewardCell::Set(const RewardInfo& reward) {
    node.Get<RewardItemIcon>().SetVisuals(reward);
    node.Find<Text>("Amount").Set(ToKFormat(reward.amount));
    auto& frame = node.Find<Shape>("Frame");
    frame.node.SetActive(reward.rarity.has_value());
    if (!reward.rarity) return;
    frame.style.border = ColorSettings::GetRarityHeaderColor(*reward.rarity);
    frame.style.fill = Lerp(Color{}, frame.style.border, 0.18f);
}

}  // namespace mapwright
