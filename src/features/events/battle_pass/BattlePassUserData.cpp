#include "features/events/battle_pass/BattlePassUserData.h"

#include <fmt/format.h>

#include "features/events/EventSchedule.h"
#include "features/events/battle_pass/BattlePassConstants.h"

namespace mapwright {
namespace {

// Forms a reward's id from its stage and its number in the whole table.
std::string GetRewardId(PassCell cell) {
    return fmt::format("reward_{}_{}", cell.stage, cell.stage * battlePassColumns + cell.column);
}

}  // namespace

void ActiveBattlePassData::Fields(RecordFields& field) {
    field("boostEndTime", boostEndTime, eventSeconds);
    field("isStartButtonClicked", isStartButtonClicked);
    field("progress", progress, Limits{0, mostPassProgress});
    field("takenCycledRewardCount", takenCycledRewardCount, Limits{0, mostPassProgress});
    field("isSilverLaneBought", isSilverLaneBought);
    field("isGoldLaneBought", isGoldLaneBought);
    field("isUnlockEventSent", isUnlockEventSent);
    field("isStartEventSent", isStartEventSent);
    field("lastDayOfWeekEnter", lastDayOfWeekEnter);
    field("totalActiveDays", totalActiveDays, countable);
    ClaimsField(field, "collectedRewardIds", collectedRewards, battlePassColumns, GetRewardId);
    field("isFinished", isFinished);
}

void BattlePassStateData::Fields(RecordFields& field) {
    field("stateId", stateId);
    std::string text = field.Reading() || stateId.empty() ? "{}" : WriteJson(data);
    field("stateDataJson", text);
    if (!field.Reading()) return;
    if (text != "{}") stateId = ACTIVE;  // there is no other state
    std::string error;
    const auto tree = text.empty() ? Json::Object() : Json::Parse(text, &error);
    if (!tree || !RecordFields::Read(*tree, data, error)) field.Refuse("the state of a pass", error);
}

void BattlePassForgottenRewardsData::Fields(RecordFields& field) {
    field("rewards", rewards);
    field("reachedStage", reachedStage, countable);
    field("boughtLines", boughtLines);
    field("passName", passName);
    field("battlePassId", battlePassId);
}

void BattlePassUserData::Fields(RecordFields& field) {
    field("currentId", currentId);
    field("forgottenRewardsData", forgottenRewardsData);
    field("analyticsData", analyticsData);
    field("stateData", stateData);
    field("otherPass", otherPass);
}

}  // namespace mapwright
