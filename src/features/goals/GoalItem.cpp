#include "features/goals/GoalItem.h"

#include "features/goals/GoalHintTexts.h"

namespace mapwright {

namespace {

bool HasStages(const GoalInfo& info) { return info.goalCustomInfo && info.goalCustomInfo->MaxStage() >= 0; }

// Finds a saved record by its id. If any of the records belongs to another kind of goal than `info`, all are ignored.
template <class Record>
std::optional<Record> FindSaved(const GoalItemData& saved, const GoalInfo& info, std::string_view id) {
    if (!saved.strategiesData) return std::nullopt;
    std::optional<Record> found;
    for (auto& tree : *saved.strategiesData) {
        auto record = FromJson<Record>(tree);
        if (!record) return std::nullopt;
        if (record->id != info.type && !(record->id == GoalStrategy::GOAL_WITH_STAGE && HasStages(info)))
            return std::nullopt;
        if (record->id == id) found = record;
    }
    return found;
}

bool WasClaimable(const GoalItemData& saved, const GoalInfo& info) {
    if (const auto stage = FindSaved<StageData>(saved, info, GoalStrategy::GOAL_WITH_STAGE))
        return stage->isCurrentStageCompleted;
    const auto count = FindSaved<GoalData>(saved, info, info.type);
    return count && count->isCompleted;
}

}  // namespace

GoalItem::GoalItem(const GoalKind& kind, const GoalInfo& info, const GoalItemData& saved)
    : primary_(kind, info, FindSaved<GoalData>(saved, info, info.type)) {
    if (HasStages(info))
        stages_.emplace(*info.goalCustomInfo, FindSaved<StageData>(saved, info, GoalStrategy::GOAL_WITH_STAGE));
}

bool GoalItem::IsOfAnotherKind(const GoalItemData& saved, const GoalInfo& info) {
    return saved.strategiesData && std::ranges::any_of(*saved.strategiesData, [&](const Json& tree) {
               const auto id = FromJson<GoalData>(tree).value_or(GoalData()).id;
               return !id.empty() && id != info.type && id != GoalStrategy::GOAL_WITH_STAGE;
           });
}

Refusal GoalItem::CheckHint() {
    auto& hint = Kind().hint;
    if (!hint.show) return Constants::Localization::GoalHints::NOTHING_TO_DO;
    return hint.check ? hint.check(primary_) : Refusal::None;
}

// All stages of a staged goal can be claimed afterwards.
void GoalItem::ForceComplete() {
    const Amount lastStage = stages_ ? stages_->Info().targetValueN.back() : 0;
    primary_.Set(std::max(primary_.TargetProgress(), lastStage));
    TellChanges();
}

void GoalItem::ForceAddProgress() {
    primary_.Add(1);
    TellChanges();
}

void GoalItem::KeepCompletion(const GoalItemData& saved) {
    const Amount target = stages_ ? stages_->TargetProgress() : primary_.TargetProgress();
    if (WasClaimable(saved, primary_.Info()) && primary_.CurrentProgress() < target) primary_.Set(target);
}

void GoalItem::Initialize() {
    primary_.Initialize();
    // The game may have been saved after the last count, but before the stage was updated.
    if (Progress() != primary_.CurrentProgress()) primary_.MarkChanged();
}

void GoalItem::TellChanges() {
    if (!std::exchange(primary_.hasChanged_, false)) return;
    const auto alive = weak_from_this().lock();  // a listener may finish it
    if (stages_) stages_->UpdateStrategy(primary_.CurrentProgress());
    Changed.Raise(*this);
}

void GoalItem::ClaimStage() {
    if (stages_) stages_->UpdateStageData();
}

std::string GoalItem::Serialize() const {
    std::vector records{*Json::Parse(WriteJson(primary_.Data()))};
    if (stages_) records.push_back(*Json::Parse(WriteJson(stages_->Data())));
    return WriteJson(GoalItemData{std::move(records)});
}

}  // namespace mapwright
