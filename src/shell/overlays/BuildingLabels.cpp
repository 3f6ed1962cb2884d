#include "shell/overlays/BuildingLabels.h"

#include <algorithm>

#include "engine/flow/Loop.h"
#include "world/map/HexLayout.h"

namespace mapwright {

BuildingLabels::BuildingLabels(Buildings& buildings, ConnectionsService& connections, const MapEconomy& economy,
                               LabelPainter& labels, std::vector<IBuildingLabelChanger*> changers)
    : buildings_(buildings), economy_(economy), labels_(labels), changers_(std::move(changers)) {
    for (auto* change : {&buildings.Opened, &connections.ConnectionCreated, &connections.Disconnected})
        listeners_.Add(
            change->Connect([this](Building& building) { UIOf(building).changedAt = Loop::Current().Seconds(); }));
}

BuildingLabels::BuildingUI& BuildingLabels::UIOf(const Building& building) {
    const auto place = static_cast<std::size_t>(building.place);
    while (uis_.size() <= place) {
        const double now = Loop::Current().Seconds();
        uis_.push_back({hexLayout.HexToPixel3(buildings_.All()[uis_.size()].hex), now, now});
    }
    return uis_[place];
}

void BuildingLabels::AddLabels(LabelFrame& frame) {
    for (auto& building : buildings_.All()) {
        auto& ui = UIOf(building);
        frame.At(ui.place, [&] { Draw(frame, ui, building); });
    }
}

void BuildingLabels::Draw(LabelFrame& frame, BuildingUI& ui, const Building& building) {
    auto label = LabelOf(building, economy_);
    for (auto* changer : changers_) changer->ChangeLabel(building, label);
    if (!label) return;
    UpdateWarning(frame.now, ui, *label);
    if (building.Type() == BuildingTypes::Warehouse) KeepOrder(ui, *label);
    if (label->growth) UpdateGrowth(frame.now, ui, std::exchange(label->growth->progress, 0));
    ui.seenAt = frame.now;
    frame.Show(ui.kept, *label, [&] { labels_.DrawBuilding(frame.painter, *label, frame.detail, ui.warning); });
    if (frame.detail == LabelDetail::Far) return;

    if (label->growth) labels_.DrawGrowthBar(frame.painter, *ui.growth);
    const bool isProducing = building.generator && building.generator->generationStarted && !label->isStopped;
    const bool isWarning = ui.warning == 1;  // its red ring stays whole
    if (isProducing && !isWarning && !label->product.Empty())
        labels_.DrawProgress(frame.painter, *label,
                             building.generator->Progress(buildings_.now, economy_.bonuses.backpack));
}

// Turns a building's ring red, even off the screen: at once if the building is stopped, and after a while if it lacks
// lines. The change takes a second.
void BuildingLabels::UpdateWarning(double now, BuildingUI& ui, const BuildingLabel& label) {
    constexpr double delay = 3;
    const double due = ui.changedAt + (label.isIdle ? delay : 0);
    const bool isWrong = label.isIdle || label.isStopped;
    double since = ui.seenAt;
    if (now >= due && std::exchange(ui.isWarned, isWrong) != isWrong) since = std::max(since, due);
    const auto seconds = static_cast<float>(now - since);
    const float before = ui.warning;
    ui.warning = std::clamp(ui.warning + (ui.isWarned ? seconds : -seconds), 0.f, 1.f);
    if (ui.warning != before) ui.kept.content.reset();
}

void BuildingLabels::UpdateGrowth(double now, BuildingUI& ui, float progress) {
    constexpr float quickness = 9;
    const float behind = std::exp(-quickness * static_cast<float>(now - ui.seenAt));
    ui.growth = Lerp(progress, ui.growth.value_or(progress), behind);
}

void BuildingLabels::KeepOrder(BuildingUI& ui, BuildingLabel& label) {
    const auto goods = std::span(label.goods).first(label.goodsCount);
    auto placeOf = [&](const BuildingLabel::Goods& each) { return std::ranges::find(ui.firstHeld, each.resource); };
    for (auto& each : goods)
        if (placeOf(each) == ui.firstHeld.end()) ui.firstHeld.push_back(each.resource);
    std::ranges::sort(goods, {}, placeOf);
}

}  // namespace mapwright
