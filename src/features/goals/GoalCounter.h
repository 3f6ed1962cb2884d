#pragma once
#include "engine/flow/Flow.h"
#include "features/goals/GoalRecords.h"
#include "world/levels/GoalInfo.h"

namespace mapwright {

struct GoalKind;

// The progress of one goal towards its target, and the functions with which goal kinds count.
class GoalCounter {
public:
    GoalCounter(const GoalKind& kind, GoalInfo info, std::optional<GoalData> saved);
    GoalCounter(const GoalCounter&) = delete;
    GoalCounter& operator=(const GoalCounter&) = delete;

    const GoalKind& Kind() const { return kind_; }
    const GoalInfo& Info() const { return info_; }
    GoalData& Data() { return data_; }
    const GoalData& Data() const { return data_; }
    bool IsRestored() const { return isRestored_; }

    Amount TargetProgress() const { return target_; }
    Amount CurrentProgress() const;
    bool IsCompleted() const { return data_.isCompleted; }

    // These compare the progress with the target and mark the goal as changed. Counting continues past the target.
    void Add(Amount amount);
    void Set(Amount progress);         // completion may be lost again
    void SetLatched(Amount progress);  // once complete, the goal stays complete
    void Compare();                    // for a kind that follows a total
    void Complete() { Set(target_); }
    void MarkChanged() { hasChanged_ = true; }

    // These listen while the goal is counting.
    template <class Source, class Handler>
    void On(Source& event, Handler handler) {
        listening_.Add(event.Connect(std::move(handler)));
    }
    template <class Source>
    void AddOneOn(Source& event) {
        On(event, [this] { Add(1); });
    }
    // Calls `count` now, and again after each of the events.
    template <class Count, class... Sources>
    void Recount(Count count, Sources&... events) {
        (On(events, count), ...);
        count();
    }
    Scope& Listening() { return listening_; }

private:
    friend class GoalItem;
    void Initialize();
    void Dispose();

    const GoalKind& kind_;
    GoalInfo info_;
    GoalData data_;
    Amount target_;
    bool isRestored_;
    bool hasChanged_ = false;
    Scope listening_;
};

}  // namespace mapwright
