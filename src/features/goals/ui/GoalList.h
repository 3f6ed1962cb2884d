#pragma once
#include "engine/widgets/ListAnimation.h"
#include "features/goals/GoalChain.h"
#include "features/goals/ui/GoalItemViewProvider.h"

namespace mapwright {

class Anchors;
class FlyResourceController;
class GoalHintRunner;
class Navigator;

// Shows the running goals of any chain, one row each, from the top of its node, which may be a ScrollView's content.
// Below them are the finished goals that the chain keeps. The list claims goals, lets their rewards fly and starts
// their hints. A finished row shrinks away, the others close the gap, and new ones grow in below. Lessons find the
// first claim button as the anchor "goal_finish_button".
//
//     {"name": "Content", "at": "Top", "stretch": "Width", "GoalList": {"row": "DailyQuestItem"}}
//     node.Find<GoalList>("Content").Follow(quests.Quests(), shown, {});
class GoalList : public Component {
public:
    enum class NewRows { WaitForGap, ShowAtOnce };
    struct Options {
        GoalItemViewProvider::Data rows;
        NewRows newRows = NewRows::WaitForGap;
        bool claimableFirst = false;                    // only when the list starts to follow a chain
        std::function<bool(const GoalReward&)> mayFly;  // by default, all currencies may
    };

    GoalList(Node& owner, Navigator& navigator, GoalHintRunner& hints, FlyResourceController& flights,
             Anchors& anchors);
    void Fields(RecordFields& field);

    std::string row = "GoalRow";  // the layout of its rows
    float spacing = 20;

    // The rows disappear when the scope ends.
    void Follow(GoalChain& chain, Scope& scope, Options options);

    // The first row whose goal can be claimed; nullptr if there is none.
    GoalItemViewProvider* FirstCompletedGoalItemView() const;
    GoalItemViewProvider* FirstGoalItemView() const;
    void ClaimFirst();  // if there is one to claim

    Event<GoalItem&> SkipClicked;  // of a goal that is still under way

private:
    using Rows = ListAnimation::Items;

    void ShowRows();
    AnimatedListItem& InstantiateGoalItemView(GoalItem& goal);
    void Append(AnimatedListItem& item);
    float GetTargetYPositionForItem(int slot) const {
        return -rowHeight_ / 2 - (rowHeight_ + spacing) * static_cast<float>(slot);
    }
    void FitRows();
    void UpdateAnchor();
    void Clear();

    void OnGoalStarted(GoalItem& goal);
    Flow<> OnGoalFinished(GoalItem& goal);
    Flow<> ShowPendingUnlessRowsMove();
    void AddPendingGoalViews();
    void Claim(const GoalItemViewProvider& view);
    bool IsClaimingOn() const;
    void TrySendFlyResources(const GoalItemViewProvider& view, const GoalReward& reward);

    Navigator& navigator_;
    GoalHintRunner& hints_;
    FlyResourceController& flights_;
    Anchors& anchors_;
    GoalChain* chain_ = nullptr;
    Options options_;
    float rowHeight_ = 0;
    Rows goalViews_, goalViewsToShow_, hidingGoalViews_;
    bool areRowsMoving_ = false;
    Vec2 claimPoint_;  // where the player has just claimed
    double endOfClaiming_ = 0;
    ListAnimation listAnimation_;
    Connection anchor_, clearing_;
    Scope following_;
};

}  // namespace mapwright
