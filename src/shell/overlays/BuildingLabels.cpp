#include "shell/overlays/BuildingLabels.h"

#include <algorithm>

#include "world/map/HexLayout.h"

namespace mapwright {

void BuildingLabels::AddLabels(LabelFrame& frame) {
    for (std::size_t i = 0; auto& building : buildings_.All()) {
        if (i == uis_.size()) uis_.push_back({hexLayout.HexToPixel3(building.hex), frame.now});
        auto& ui = uis_[i++];
        frame.At(ui.place, [&] { Draw(frame, ui, building); });
    }
}

void BuildingLabels::Draw(LabelFrame& frame, BuildingUI& ui, const Building& building) {
    auto label = LabelOf(building, economy_);
    for (auto* changer : changers_) changer->ChangeLabel(building, label);
    if (!label) return;
    UpdateWarning(frame, ui, *label);
    frame.Show(ui.kept, *label, [&] { labels_.DrawBuilding(frame.painter, *label, frame.detail, ui.warning); });
    const bool isProducing = building.generator && building.generator->generationStarted && !label->isStopped;
    const bool isWarning = ui.warning == 1;  // its red ring stays whole
    if (isProducing && !isWarning && !label->product.Empty() && frame.detail != LabelDetail::Far)
        labels_.DrawProgress(frame.painter, *label, frame.detail,
                             building.generator->Progress(buildings_.now, economy_.bonuses.backpack));
}

// What isn't connected as it should be turns red after a while.
void BuildingLabels::UpdateWarning(const LabelFrame& frame, BuildingUI& ui, const BuildingLabel& label) {
    constexpr double delay = 3;
    if (!label.isIdle) ui.workedLast = frame.now;
    const bool isWrong = label.isIdle ? frame.now >= ui.workedLast + delay : label.isStopped;
    const float before = ui.warning;
    ui.warning += std::clamp((isWrong ? 1 : 0) - ui.warning, -frame.seconds, frame.seconds);
    if (ui.warning != before) ui.kept.content.reset();
}

}  // namespace mapwright
