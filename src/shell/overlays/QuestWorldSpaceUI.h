#pragma once
#include "shell/overlays/QuestTaskUI.h"
#include "world/economy/MapQuestsFeature.h"

namespace mapwright {

// The bubbles of active quests, with a bar for each kind of goods that a quest asks for.
class QuestWorldSpaceUI : public ILabelSource {
public:
    struct QuestTasks {
        std::array<QuestTaskUI, 4> taskUis;  // further tasks get none
        std::size_t count = 0;
        friend bool operator==(const QuestTasks&, const QuestTasks&) = default;
    };
    static QuestTasks TasksOf(const Building& quest);

    QuestWorldSpaceUI(LabelPainter& labels, const MapQuestsFeature* quests) : labels_(labels), quests_(quests) {}
    void AddLabels(LabelFrame& frame) override;

private:
    void Draw(Painter& painter, const QuestTasks& tasks, LabelDetail detail);

    LabelPainter& labels_;
    const MapQuestsFeature* quests_;  // nullptr on a map without quests
    std::vector<KeptLabel<QuestTasks>> kept_;
};

}  // namespace mapwright
