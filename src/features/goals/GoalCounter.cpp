#include "features/goals/GoalCounter.h"

#include "features/goals/GoalKind.h"

namespace mapwright {

GoalCounter::GoalCounter(const GoalKind& kind, GoalInfo info, std::optional<GoalData> saved)
    : kind_(kind),
      info_(std::move(info)),
      data_(saved.value_or(GoalData{.id = info_.type})),
      target_(info_.targetValueN),
      isRestored_(saved) {
    if (kind.total && !saved) data_.progressValue = kind.total(*this);
    if (kind.populate) kind.populate(*this);
    if (kind.target) target_ = kind.target(*this);
}

// For a kind with a total, `progressValue` is a baseline and may have any value; otherwise a negative value is damaged.
Amount GoalCounter::CurrentProgress() const {
    if (!kind_.total) return std::max<Amount>(data_.progressValue, 0);
    const Amount growth = SubtractSaturated(kind_.total(const_cast<GoalCounter&>(*this)), data_.progressValue);
    return std::max<Amount>(growth / kind_.totalPerStep, 0);
}

void GoalCounter::Add(Amount amount) { Set(AddSaturated(CurrentProgress(), amount)); }

void GoalCounter::Set(Amount progress) {
    data_.progressValue =
        kind_.total ? SubtractSaturated(kind_.total(*this), MultiplySaturated(progress, kind_.totalPerStep)) : progress;
    Compare();
}

void GoalCounter::SetLatched(Amount progress) {
    const bool wasCompleted = data_.isCompleted;
    Set(progress);
    data_.isCompleted |= wasCompleted;
}

void GoalCounter::Compare() {
    data_.isCompleted = CurrentProgress() >= target_;
    MarkChanged();
}

void GoalCounter::Initialize() {
    listening_ = {};
    kind_.count(*this);
    if (kind_.hint.watch) kind_.hint.watch(*this);
}

void GoalCounter::Dispose() {
    listening_.End();
    hasChanged_ = false;
}

}  // namespace mapwright
