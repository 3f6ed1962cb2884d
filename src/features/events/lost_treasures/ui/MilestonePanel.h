#pragma once
#include "features/events/lost_treasures/LostTreasuresMilestoneService.h"
#include "shell/ui/Window.h"

namespace mapwright {

class Anchors;
class Haptics;

// Calculates where the milestones stand along their bar, and how far the bar is filled.
class MilestoneBar {
public:
    MilestoneBar(const std::vector<LostTreasuresMilestone>& milestones, float length, float gap);

    float PositionOf(int index) const { return positions_[index]; }
    float FillAmount(Amount spent) const;  // from 0 to 1

private:
    const std::vector<LostTreasuresMilestone>& milestones_;
    float length_;
    std::vector<float> positions_;
};

// All milestones of the event: the player can claim those that are reached, and see what the others hold.
class MilestonePanel : public Window {
public:
    MilestonePanel(Node& view, LostTreasuresMilestoneService& milestones, Anchors& anchors, Haptics& haptics);

private:
    void OnShow() override;
    void UpdateView();
    void ShowItem(Node& item, int index);
    void OnMilestoneClaimButtonClicked(int index);

    LostTreasuresMilestoneService& milestones_;
    Anchors& anchors_;
    Haptics& haptics_;
    Node& milestoneTemplate_;
};

}  // namespace mapwright
