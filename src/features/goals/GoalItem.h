#pragma once
#include <algorithm>
#include <memory>

#include "features/goals/GoalKind.h"
#include "features/goals/GoalWithStageStrategy.h"

namespace mapwright {

// One goal: its count, and its stages if it has any. Code that shows a goal even after it has finished keeps
// `shared_from_this()`.
class GoalItem : public std::enable_shared_from_this<GoalItem> {
public:
    // Continues from the saved text if that fits the configuration, and otherwise starts afresh.
    GoalItem(const GoalKind& kind, const GoalInfo& info, const GoalItemData& saved = {});

    // Returns whether the text was saved while the goal was still of another kind.
    static bool IsOfAnotherKind(const GoalItemData& saved, const GoalInfo& info);

    int Id() const { return Info().id; }
    const GoalInfo& Info() const { return primary_.Info(); }
    const GoalKind& Kind() const { return primary_.Kind(); }
    GoalCounter& Primary() { return primary_; }
    const GoalCounter& Primary() const { return primary_; }
    const GoalWithStageStrategy* Stages() const { return stages_ ? &*stages_ : nullptr; }

    // What the goal's row shows; for a staged goal, the current stage.
    Amount Progress() const { return stages_ ? stages_->Data().currentProgress : primary_.CurrentProgress(); }
    Amount Target() const { return stages_ ? stages_->TargetProgress() : primary_.TargetProgress(); }
    Amount ShownProgress() const { return std::min(Progress(), Target()); }  // "5/5", however much more was done
    GoalReward GetGoalReward() const { return stages_ ? stages_->GetGoalReward() : Info().reward; }
    bool IsClaimable() const { return IsCompleted() || (stages_ && stages_->IsClaimable()); }

    bool IsCompleted() const { return primary_.IsCompleted() && (!stages_ || stages_->IsCompleted()); }
    bool IsPrimaryStrategyCompleted() const { return primary_.CurrentProgress() >= primary_.TargetProgress(); }
    Refusal CheckHint();  // why the hint leads nowhere now, or `Refusal::None`
    bool IsHintAvailable() { return !IsCompleted() && CheckHint().IsDone(); }

    // For skips and cheats. These raise `Changed` at once.
    void ForceComplete();
    void ForceAddProgress();
    // Keeps a goal complete if it was saved as complete and is still of the same kind, even if its target has changed.
    void KeepCompletion(const GoalItemData& saved);

    // The goal's chain calls these. The goal counts from `Initialize` to `Dispose`.
    void Initialize();
    void Dispose() { primary_.Dispose(); }
    void TellChanges();  // at each tick
    void ClaimStage();
    std::string Serialize() const;

    Event<GoalItem&> Changed;  // at a tick, once for everything counted since the last one; after a claim, at once

private:
    GoalCounter primary_;
    std::optional<GoalWithStageStrategy> stages_;
};

}  // namespace mapwright
