#pragma once
#include "engine/flow/Tween.h"
#include "engine/nodes/Node.h"

namespace mapwright {

class Haptics;
class QuestsManager;

// A bar with the points of a pack of quests, and along it the chests that they open.
class DailyRewardsProgressBar : public Component {
public:
    DailyRewardsProgressBar(Node& owner, Haptics& haptics) : Component(owner), haptics_(haptics) {}
    void Fields(RecordFields&) {}

    void Follow(QuestsManager& quests, Scope& scope);

private:
    void ShowPoints(const QuestsManager& quests);
    void OnMilestoneItemClicked(QuestsManager& quests, std::size_t index);
    Node& ChestAt(std::size_t index);

    Haptics& haptics_;
};

}  // namespace mapwright
