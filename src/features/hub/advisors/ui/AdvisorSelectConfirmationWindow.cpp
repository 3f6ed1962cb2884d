#include "features/hub/advisors/ui/AdvisorSelectConfirmationWindow.h"

#include "engine/base/Log.h"
#include "features/hub/HubTexts.h"
#include "features/hub/advisors/HubMinistrySettings.h"
#include "features/hub/advisors/ui/AdvisorWindowAvatar.h"
#include "features/hub/advisors/ui/HubMinistryFlag.h"
#include "features/rewards/inventory/InventoryRepository.h"
#include "shell/ui/WindowKit.h"
#include "world/economy/Buildings.h"

namespace mapwright {

namespace Texts = Constants::Localization::Hub;

AdvisorMove AdvisorSelectConfirmationWindow::Sample() {
    return {.advisor = IdToGuidConverter::GetGuid("advisor_guard"),
            .from = {.ministry = "axe_ministry"},
            .to = {.ministry = "fire_ministry"},
            .confirm = [] {},
            .isAsked = std::make_shared<bool>(true)};
}

void AdvisorSelectConfirmationWindow::OnFocus() {
    if (!*move_.isAsked) return Close();
    auto* advisor = advisors_.TryGetItemByKey(move_.advisor);
    const bool isMinistry = !move_.to.ministry.empty();
    if (!advisor || !(isMinistry ? ShowMinistries() : ShowBuildings())) return Close();
    for (auto* name : {"FromBuilding", "ToBuilding"}) node.Find(name).SetActive(!isMinistry);
    node.Find<AdvisorWindowAvatar>("Advisor").Show(
        {.advisor = advisor,
         .bonus = advisor->CalculateBonusForLevel(std::max(advisor->Level(), 1)),
         .isUsed = true,
         .ministry = ministries_.GetData(move_.from.ministry),
         .coin = move_.coin});
    node.Find<Text>("Question")
        .SetKey(isMinistry ? Texts::ADVISOR_MINISTRY_APPOINTMENT_CONFIRMATION
                           : Texts::ADVISOR_CITY_APPOINTMENT_CONFIRMATION);
    focused.Add(node.Find<Button>("Cancel").Clicked.Connect([this] { Close(); }));
    focused.Add(node.Find<Button>("Confirm").Clicked.Connect([this] {
        move_.confirm();  // first, since the window below redraws as this one closes
        Close();
    }));
}

bool AdvisorSelectConfirmationWindow::ShowMinistries() {
    auto* to = ministries_.GetData(move_.to.ministry);
    if (!to) {
        Log::Error(Row().id, "Dont find MinistryData");
        return false;
    }
    node.Find<HubMinistryFlag>("ToMinistry").UpdateVisuals(to);
    node.Find<HubMinistryFlag>("FromMinistry").UpdateVisuals(ministries_.GetData(move_.from.ministry));
    node.Find<Text>("ToName").SetKey(to->localizationNameKey);
    return true;
}

bool AdvisorSelectConfirmationWindow::ShowBuildings() {
    auto *from = buildings_.Find(move_.from.building), *to = buildings_.Find(move_.to.building);
    if (!from || !to) return false;
    for (auto* name : {"ToMinistry", "FromMinistry"}) node.Find<HubMinistryFlag>(name).UpdateVisuals(nullptr);
    node.Find<Image>("FromBuilding").Set(from->data->buildingImage);
    node.Find<Image>("ToBuilding").Set(to->data->buildingImage);
    node.Find<Text>("ToName").SetKey(to->data->localizationNameKey);
    return true;
}

}  // namespace mapwright
