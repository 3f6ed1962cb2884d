#include "features/hub/advisors/ui/HubAdvisorUpgradeWindow.h"

#include "features/hub/HubTexts.h"
#include "features/hub/advisors/ui/HubMinistryFlag.h"
#include "features/hub/ui/HubDoors.h"
#include "services/core/catalogues/ColorSettings.h"
#include "shell/ui/WindowKit.h"

namespace mapwright {

namespace Texts = Constants::Localization::Hub;

HubAdvisorUpgradeWindow::HubAdvisorUpgradeWindow(Node& view, UpgradeWindowServices& services,
                                                 HubAdvisorFeature& advisors, const HubMinistrySettings& ministries,
                                                 const HubBuildingService& buildings, HubDoors& doors, Scope& scene)
    : BaseUpgradeWindow(view, services),
      advisors_(advisors),
      ministries_(ministries),
      buildings_(buildings),
      academy_(buildings.academy),
      doors_(doors),
      scene_(scene) {}

ItemUpgradeWindowParams HubAdvisorUpgradeWindow::Sample() { return {IdToGuidConverter::GetGuid("advisor_scientist")}; }

bool HubAdvisorUpgradeWindow::IsLockedByAcademy() const {
    return !Item().IsMaxLevel() && Item().Level() >= academy_.GetCurrentAdvisorMaxLevel();
}

// The first academy level that allows the advisor's next upgrade; one above the last level if none does.
int HubAdvisorUpgradeWindow::RequiredAcademyLevel() const {
    const auto& caps = academy_.academy.maxAdvisorsLevel;
    const auto found = std::ranges::find_if(caps, [this](int cap) { return cap > Item().Level(); });
    return static_cast<int>(found - caps.begin()) + 1;
}

void HubAdvisorUpgradeWindow::RedrawScreenVisual() {
    BaseUpgradeWindow::RedrawScreenVisual();
    const auto& advisor = Item();
    const bool isLocked = IsLockedByAcademy();
    if (isLocked)
        node.Find<Text>("UpgradeButton/Label")
            .SetKey(Texts::REQUIRED_BUILDING_LEVEL,
                    {Localized(Texts::ACADEMY), std::to_string(RequiredAcademyLevel())});
    node.Find("PriceBar").SetActive(!advisor.IsMaxLevel() && (isLocked || !IsButtonBlocked()));
    const int cap = academy_.GetCurrentAdvisorMaxLevel();
    const auto color =
        advisor.Level() < cap ? ColorSettings::enoughResourcesColor : ColorSettings::insufficientResourcesColor;
    node.Find<Text>("AcademyCount").Set(fmt::format("<color={}>{}</color>/{}", color.Text(), advisor.Level(), cap));
}

void HubAdvisorUpgradeWindow::SetupPanels() {
    BaseUpgradeWindow::SetupPanels();
    const auto& advisor = Item();
    auto* ministry = ministries_.GetData(advisors_.MinistryOf(advisor));
    node.Find("OwnPanel").SetActive(!advisors_.MinistryOf(advisor).empty());
    node.Find<HubMinistryFlag>("MinistryFlag").UpdateVisuals(ministry);
    for (auto& counter : Counters()) node.Find<Text>(counter.text).Set(counter.words(counter.after));
    for (auto* name : {"NextMinistryBonus", "MinistryArrow"}) node.Find(name).SetActive(!advisor.IsMaxLevel());
}

std::vector<BaseUpgradeWindow::Counter> HubAdvisorUpgradeWindow::Counters() const {
    auto counters = BaseUpgradeWindow::Counters();
    const auto bonusAt = [this](int step) {
        return advisors_.CalculateMinistryBonusForLevel(Item(), Item().Level() + step);
    };
    const auto words = [](float bonus) {
        return fmt::format("x{}", ToDecimalText(std::nearbyint(bonus * 10) / 10, 7));
    };
    counters.push_back({"CurrentMinistryBonus", bonusAt(-1), bonusAt(0), words});
    counters.push_back({"NextMinistryBonus", bonusAt(0), bonusAt(1), words});
    return counters;
}

std::vector<std::string_view> HubAdvisorUpgradeWindow::Glows() const {
    auto glows = BaseUpgradeWindow::Glows();
    glows.push_back("OwnPanel/Glow");
    return glows;
}

void HubAdvisorUpgradeWindow::UpgradeItem() {
    const auto& upgrades = Feature().Upgrades();
    const bool lacksCards = !upgrades.HasEnoughCardsForUpgrade(Item());
    if (!IsButtonBlocked() && !lacksCards && Feature().Upgrades().UpgradeInventoryItem(Item()).IsDone()) return;
    const HubBuilding* source = &academy_;
    if (upgrades.GetNeededResources(Item()) > 0) source = &buildings_.elixirMine;
    if (lacksCards) source = &buildings_.shrine;
    scene_.Start(doors_.Open(*source, HubDoors::Current::Closes, source == &academy_));
}

}  // namespace mapwright
