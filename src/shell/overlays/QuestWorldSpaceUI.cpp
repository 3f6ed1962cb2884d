#include "shell/overlays/QuestWorldSpaceUI.h"

#include "world/map/HexLayout.h"

namespace mapwright {

QuestWorldSpaceUI::QuestTasks QuestWorldSpaceUI::TasksOf(const Building& quest) {
    QuestTasks tasks;
    for (auto* storage : quest.storages)
        if (tasks.count < tasks.taskUis.size()) tasks.taskUis[tasks.count++] = QuestTaskUI::Of(*storage);
    return tasks;
}

void QuestWorldSpaceUI::AddLabels(LabelFrame& frame) {
    if (!quests_) return;
    kept_.resize(quests_->Quests().size());
    for (std::size_t i = 0; i < kept_.size(); ++i) {
        auto& quest = quests_->Quests()[i];
        if (!quest.state.isActive || !quest.building->open) continue;
        frame.At(hexLayout.HexToPixel3(quest.building->hex), [&] {
            const auto tasks = TasksOf(*quest.building);
            frame.Show(kept_[i], tasks, [&] { Draw(frame.painter, tasks, frame.detail); });
        });
    }
}

// Draws several bars below each other, starting a little higher than a single one.
void QuestWorldSpaceUI::Draw(Painter& painter, const QuestTasks& tasks, LabelDetail detail) {
    constexpr float firstOfSeveral = -40, step = QuestTaskUI::size.y + 5;
    Vec2 place{0, tasks.count == 1 ? LabelLook::foot : firstOfSeveral};
    for (std::size_t i = 0; i < tasks.count; ++i, place.y -= step)
        tasks.taskUis[i].Draw(painter, labels_, place, detail);
}

}  // namespace mapwright
