#pragma once
#include "engine/nodes/Node.h"
#include "features/events/lost_treasures/LostTreasuresExcavationService.h"
#include "features/events/lost_treasures/ui/PanelSwitcher.h"

namespace mapwright {

class GuideStatus;
class LostTreasuresWindow;

// The window's middle page: the top reward that the player digs for, with one of four panels below it. The panels are
// the board, the choice of the top reward, the list of the stage's rewards, and the question whether to continue once
// the top reward is found.
class LostTreasuresDiscoveryPage : public Component {
public:
    LostTreasuresDiscoveryPage(Node& owner, LostTreasuresExcavationService& excavation, LostTreasuresInfo& info,
                               const RewardService& rewards, const GuideStatus& guides);
    void Fields(RecordFields&) {}

    void OnActivated() override;

    // The names of the panels.
    static constexpr std::string_view excavationPanel = "Excavation", topRewardPanel = "TopReward",
                                      roundRewardPanel = "RoundReward", preTransitionPanel = "PreTransition";
    void ShowPanel(std::string_view panel, float seconds);
    bool IsOpeningStone() const;

    // For lessons: whether the board takes touches and no other panel covers it, and the nodes to point at.
    bool IsBoardReady() const;
    std::vector<Handle<Node>> TopRewards() const;
    std::vector<Handle<Node>> ClosedStones() const;

private:
    void ListenToPanels();
    std::optional<std::string_view> DuePanel() const;
    void ShowNextPanel();
    void ShowTopReward();
    void OnResetClicked();
    void OnStoneRefused(std::string_view reason);
    void LeavePreTransition(std::string_view panel);
    LostTreasuresWindow& Window() const;

    LostTreasuresExcavationService& excavation_;
    LostTreasuresInfo& info_;
    const RewardService& rewards_;
    const GuideStatus& guides_;
    std::optional<PanelSwitcher> panels_;
};

}  // namespace mapwright
