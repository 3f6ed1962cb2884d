#include "features/hub/ui/HubMineWindows.h"

#include "engine/device/Input.h"
#include "features/hub/HubTexts.h"
#include "services/core/ids/ResourceIds.h"
#include "services/core/texts/LocalizationKeys.h"
#include "shell/ui/FlyResourceController.h"
#include "shell/ui/WindowKit.h"

namespace mapwright {
namespace {

namespace Keys = Constants::Localization::Hub;

std::string PerHour(float unitsPerSecond, bool isWhole) {
    const float perHour = unitsPerSecond * 3600;
    const auto text = isWhole ? ToKFormat(RoundHalfEven(perHour)) : ToKFormat(std::nearbyint(perHour * 10) / 10);
    return Localized(Keys::MINE_PER_HOUR, {text});
}

}  // namespace

void HubMainWindowMineResourceObject::SetData(const PriceAward& award, const HubMineBuilding& mine) {
    const bool isActive = award.amount >= mine.MinAvailableAmount();
    node.SetActive(isActive);
    if (!isActive) return;
    node.Find<Text>("Amount").Set(
        fmt::format("{} {}", Constants::Icons::GetIconForResource(award.currency), ToKFormat(award.amount)));
}

HubMineWindow::HubMineWindow(Node& view, const Services& services, HubMineBuilding& mine, Look look)
    : HubBuildingWindow(view, services.frame, mine, look), services_(services), mine_(mine) {}

void HubMineWindow::OnFocus() {
    HubBuildingWindow::OnFocus();
    for (auto* button : {"Bubble", "ForceCollect"})
        focused.Add(node.Find<Button>(button).Clicked.Connect([this] { Collect(); }));
    focused.Add(services_.mines.OnStorageUpdated.Connect([this](const HubMineBuilding& mine) {
        if (mine == mine_) UpdateProgress();
    }));
    focused.Add(services_.ticks.SecondTicks([this] { UpdateTimer(); }));
}

void HubMineWindow::UpdateVisual() {
    UpdateInfo();
    HubBuildingWindow::UpdateVisual();
    UpdateProgress();
    UpdateTimer();
}

void HubMineWindow::UpdateInfo() {
    const bool isLocked = services.buildings.IsBuildingLocked(mine_);
    const bool isWhole = mine_ == services.buildings.elixirMine;
    const auto current = mine_.GetData(isLocked ? 0 : mine_.Level());
    const auto next = isLocked ? mine_.GetCurrentData() : mine_.GetNextData();
    auto show = [&](std::string_view row, const std::string& now, const std::string& then) {
        auto& line = node.Find(row);
        line.Find<Text>("Now").Set(now);
        line.Find<Text>("Then").Set(then);
        for (auto* part : {"Then", "Arrow"}) line.Find(part).SetActive(!mine_.IsMaxLevel());
    };
    node.Find<Text>("Speed/Icon").Set(Constants::Icons::GetIconForResource(mine_.GetMiningCurrency()));
    show("Speed", PerHour(current.ProductionSpeed, isWhole), PerHour(next.ProductionSpeed, isWhole));
    show("Capacity", ToKFormat(current.TotalCapacity), ToKFormat(next.TotalCapacity));
}

void HubMineWindow::UpdateProgress() {
    const auto award = services_.mines.GetPriceAward(mine_);
    node.Find<RoundedProgressBar>("Stored").SetProgress(award.amount, mine_.GetCurrentData().TotalCapacity);
    node.Find<HubMainWindowMineResourceObject>("Bubble").SetData(award, mine_);
}

void HubMineWindow::UpdateTimer() {
    node.Find<Text>("MiningTime")
        .SetKey(Keys::MINE_PROGRESS_BAR_DESCRIPTION, {ToTimeWithWords(services_.mines.GetCurrentMiningTime(mine_))});
}

void HubMineWindow::Collect() {
    const auto award = services_.mines.Collect(mine_);
    if (award.amount > 0) services_.flights.FlyFrom(services_.input.Pointer(), award.currency);
}

HubCrystalMineWindow::HubCrystalMineWindow(Node& view, const Services& services)
    : HubMineWindow(view, services, services.frame.buildings.crystalMine,
                    {.headerKey = Keys::CRYSTAL_MINE_HEADER, .sound = "hub_crystal_mine"}) {}

HubElixirMineWindow::HubElixirMineWindow(Node& view, const Services& services)
    : HubMineWindow(view, services, services.frame.buildings.elixirMine,
                    {.headerKey = Keys::ELIXIR_MINE_HEADER, .sound = "hub_elixir_mine"}) {}

}  // namespace mapwright
