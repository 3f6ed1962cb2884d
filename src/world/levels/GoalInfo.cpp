#include "world/levels/GoalInfo.h"

#include "engine/data/Slips.h"
#include "services/core/ids/ResourceIds.h"
#include "services/core/resources/KnownResources.h"

namespace mapwright {

namespace {

// These ids are kept as text, so nothing else would notice a misspelt id while it is read.
void NameSlips(std::initializer_list<std::string_view> readableIds) {
    if (Slips::AreSought())
        for (auto id : readableIds) ReadableIds::FromReadable(id);
}

}  // namespace

PriceAward GoalReward::AsAward() const {
    return isChest ? PriceAward{Constants::Chest::GetChestGuid(isEpicChest), 1} : PriceAward{ResourceGuid(), amount};
}

bool GoalReward::IsPayable() const { return isChest || (amount > 0 && FindKnownResource(ResourceGuid())); }

void AddPriceIncrement(GoalInfo& goal, float coinReward, float coinTask) {
    using namespace GoalStrategy;
    const bool countsCoins =
        goal.type == ACCUMULATE_N_COINS || goal.type == RECEIVE_CITY_INCOME || goal.type == EARN_N_COIN;
    auto scaleReward = [&](GoalReward& reward) {
        if (reward.ResourceGuid() == Constants::UserResource::COIN)
            reward.amount = Truncate(static_cast<float>(reward.amount) * coinReward);
    };
    auto scaleTarget = [&](Amount& target) {
        if (countsCoins) target = Truncate(static_cast<float>(target) * coinTask);
    };
    scaleReward(goal.reward);
    scaleTarget(goal.targetValueN);
    if (!goal.goalCustomInfo) return;
    std::ranges::for_each(goal.goalCustomInfo->rewards, scaleReward);
    std::ranges::for_each(goal.goalCustomInfo->targetValueN, scaleTarget);
}

void GoalReward::Fields(RecordFields& field) {
    field("isChest", isChest);
    field("isEpicChest", isEpicChest);
    field("amount", amount);
    field("currency", currency);
    NameSlips({currency});
}

void StageInfo::Fields(RecordFields& field) {
    field("rewards", rewards);
    field("targetValueN", targetValueN);
    field("targetValueM", targetValueM);
}

void GoalInfo::Fields(RecordFields& field) {
    field("id", id);
    field("type", type);
    field("reward", reward);
    field("targetValueN", targetValueN);
    field("targetValueM", targetValueM);
    field("useMBuildingImage", useMBuildingImage);
    field("goalCustomInfo", goalCustomInfo);
    field("buildingNType", buildingNType);
    field("buildingMType", buildingMType);
    field("resourceType", resourceType);
    field("inventoryItemType", inventoryItemType);
    NameSlips({buildingNType, buildingMType, resourceType, inventoryItemType});
}

void LevelGoalInfo::Fields(RecordFields& field) {
    field("goalInfos", goalInfos);
    field("isEpicChest", isEpicChest);
    field("goalsByTrain", goalsByTrain);
}

void CtLevelGoalInfo::Fields(RecordFields& field) {
    field("goalInfos", goalInfos);
    field("cycleStartNumber", cycleStartNumber);
}

void CtLevelGoalInfoMap::Fields(RecordFields& field) { field("goalMap", goalMap, MapForm::Object); }

}  // namespace mapwright
