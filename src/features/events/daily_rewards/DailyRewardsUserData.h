#pragma once
#include <set>
#include <vector>

#include "features/goals/GoalRecords.h"

namespace mapwright {

struct QuestPack : GoalChainRecord {
    std::vector<std::int32_t> claimedMilestones;  // their points
    std::int32_t currentCycleIndex = -1;          // which pack is running; -1 until a new player's first pack begins
    std::int64_t dayTime = 0;                     // the local day on which it began
    std::int64_t beganAt = 0;                     // when it began, in Unix seconds, which don't depend on the time zone

    void Fields(auto& field) {
        field("activeQuests", activeGoals);
        field("completedIds", completedIds);
        field("unlisted", unlisted);
        field("claimedMilestones", claimedMilestones);
        field("currentCycleIndex", currentCycleIndex, Limits{-1, countable.most});
        field("dayTime", dayTime);
        field("beganAt", beganAt, notNegative);
    }
};

struct EndedQuestPack : QuestPack {
    std::int64_t points = 0;

    void Fields(auto& field) {
        QuestPack::Fields(field);
        field("points", points, notNegative);
    }
};

// The running pack of daily or weekly quests.
struct QuestPackData : QuestPack {
    std::vector<EndedQuestPack> packsBefore;  // the newest last; wrong clocks in a row may have ended several

    void Fields(auto& field) {
        QuestPack::Fields(field);
        field("packsBefore", packsBefore);
    }
};
using DailyQuestsData = QuestPackData;
using WeeklyQuestsData = QuestPackData;

// The login calendar.
struct DailyRewardsData {
    std::vector<std::int32_t> claimedIds;  // days, in the order of their claims
    std::int32_t currentDay = 0;           // how many days of this calendar are reached
    std::int32_t cycledDayIndex = 0;       // days claimed in earlier calendars
    std::int32_t currentCycleIndex = 0;    // which calendar is running
    std::int64_t dayTime = 0;              // the last local day that was counted

    void Fields(auto& field) {
        field("claimedIds", claimedIds);
        field("currentDay", currentDay, countable);
        field("cycledDayIndex", cycledDayIndex, countable);
        field("currentCycleIndex", currentCycleIndex, countable);
        field("dayTime", dayTime);
    }
};

struct DailyRewardsAnalyticData {
    std::set<std::int32_t> dailyQuestCompleteIndex, weeklyQuestCompleteIndex;  // reported as done
    bool isDailyRewardTracked = false;  // a day was reported as available, and none has been claimed since
    std::int32_t dailyRewardPackNumber = 0, dailyQuestPackNumber = 0, weeklyQuestPackNumber = 0;

    void Fields(auto& field) {
        field("dailyQuestCompleteIndex", dailyQuestCompleteIndex);
        field("weeklyQuestCompleteIndex", weeklyQuestCompleteIndex);
        field("isDailyRewardTracked", isDailyRewardTracked);
        field("dailyRewardPackNumber", dailyRewardPackNumber, countable);
        field("dailyQuestPackNumber", dailyQuestPackNumber, countable);
        field("weeklyQuestPackNumber", weeklyQuestPackNumber, countable);
    }
};

struct DailyRewardsUserData {
    DailyQuestsData dailyQuestsData;
    WeeklyQuestsData weeklyQuestsData;
    DailyRewardsData dailyRewardsData;
    DailyRewardsAnalyticData dailyRewardsAnalyticData;

    void Fields(auto& field) {
        field("dailyQuestsData", dailyQuestsData);
        field("weeklyQuestsData", weeklyQuestsData);
        field("dailyRewardsData", dailyRewardsData);
        field("dailyRewardsAnalyticData", dailyRewardsAnalyticData);
    }
};

}  // namespace mapwright
