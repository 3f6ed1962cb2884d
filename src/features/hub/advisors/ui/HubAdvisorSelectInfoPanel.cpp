#include "features/hub/advisors/ui/HubAdvisorSelectInfoPanel.h"

#include "engine/widgets/Visuals.h"
#include "features/hub/advisors/HubMinistryService.h"
#include "features/hub/advisors/ui/AdvisorWindowAvatar.h"
#include "features/hub/advisors/ui/HubMinistryFlag.h"

namespace mapwright {

void HubAdvisorSelectInfoPanel::UpdateView(const InventoryItem* advisor, std::string_view ministryId) {
    node.Find("Chosen").SetActive(advisor != nullptr);
    node.Find("Nobody").SetActive(!advisor);
    if (!advisor) return;
    const auto& trade = advisors_.MinistryOf(*advisor);
    const float bonus = advisors_.BonusInMinistry(*advisor, ministryId);
    node.Find<Text>("AdvisorTitle").SetKey(advisor->settings.localizationTitleKey);
    node.Find<Text>("AdvisorDescription").SetKey(advisor->settings.descriptionKey);
    node.Find<AdvisorWindowAvatar>("Portrait")
        .Show({.advisor = advisor,
               .bonus = bonus,
               .isLocked = !advisor->Exists(),
               .isFaded = !advisor->Exists(),
               .ministry = ministries_.GetData(trade)});
    node.Find("Specialist").SetActive(!trade.empty() && trade == ministryId);
    node.Find<HubMinistryFlag>("MinistryFlag").UpdateVisuals(ministries_.GetData(ministryId));
    node.Find<Text>("MinistryBonus").Set(advisor->GetBonusText(RoundMultiplier(bonus)));
}

}  // namespace mapwright
