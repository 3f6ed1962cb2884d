#pragma once
#include "engine/nodes/Node.h"

namespace mapwright {

class GoalItemViewProvider;
class GuideStatus;
class QuestsManager;
class ScrollView;

// The page of the daily or the weekly quests.
class QuestsPanel : public Component {
public:
    QuestsPanel(Node& owner, GuideStatus& guides) : Component(owner), guides_(guides) {}
    void Fields(RecordFields&) {}

    void Show(QuestsManager& quests, Scope& scope);
    Flow<> ScrollOnTop();

    // Returns the first row that can be claimed, or the first of all if none can; nullptr if the list is empty.
    GoalItemViewProvider* FirstCompletedOrDefaultQuestItemView();
    ScrollView& Scroll();

private:
    void SetupQuests(QuestsManager& quests, Scope& scope);

    GuideStatus& guides_;
};

}  // namespace mapwright
