#pragma once
#include "engine/nodes/Node.h"

namespace mapwright {

class LostTreasuresMilestoneService;
class Navigator;

// The chest on the dig page that counts the pickaxes spent, and opens the panel of all milestones.
class MilestoneButton : public Component {
public:
    MilestoneButton(Node& owner, LostTreasuresMilestoneService& milestones, Navigator& navigator)
        : Component(owner), milestones_(milestones), navigator_(navigator) {}
    void Fields(RecordFields&) {}

    void OnActivated() override;

private:
    void UpdateView();
    void SetAvailable(bool isAvailable);

    LostTreasuresMilestoneService& milestones_;
    Navigator& navigator_;
};

}  // namespace mapwright
