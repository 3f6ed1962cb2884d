#pragma once
#include <optional>

#include "engine/data/Record.h"
#include "services/core/resources/Amount.h"

namespace mapwright {

// The progress of a goal.
struct GoalData {
    bool isCompleted = false;
    Amount progressValue = 0;         // for a kind that follows a total: the total when the goal began
    std::int32_t activeTime = 0;      // seconds of play
    std::int32_t completionTime = 0;  // the active time at which it was first seen complete
    bool isCompletedTracked = false;
    std::string id;                // of its kind
    std::optional<Amount> seenAt;  // for goals that count days: when it was last started or loaded, in Unix seconds

    std::int32_t TimeAfterCompletion() const { return activeTime - completionTime; }

    void Fields(auto& field) {
        field("isCompleted", isCompleted);
        field("progressValue", progressValue);
        field("activeTime", activeTime, countable);
        field("completionTime", completionTime, countable);
        field("isCompletedTracked", isCompletedTracked);
        field("id", id);
        field("seenAt", seenAt);
    }
};

struct StageData {
    std::string id;
    std::int32_t currentStage = 0;  // how many are claimed
    bool isCurrentStageCompleted = false;
    Amount currentProgress = 0;

    void Fields(auto& field) {
        field("id", id);
        field("currentStage", currentStage, countable);
        field("isCurrentStageCompleted", isCurrentStageCompleted);
        field("currentProgress", currentProgress, notNegative);
    }
};

// The saved text of one goal: its GoalData, then its StageData if it has stages.
struct GoalItemData {
    std::optional<std::vector<Json>> strategiesData;

    void Fields(auto& field) { field("strategiesData", strategiesData); }
};

using GoalTexts = std::vector<std::pair<std::int32_t, std::string>>;  // by id, in the order in which they started

// Started and finished goals that the tuned list now lacks, and started ones whose ids it has given to others.
struct UnlistedGoals {
    GoalTexts activeGoals;
    std::vector<std::int32_t> completedIds;

    void Fields(auto& field) {
        field("activeGoals", activeGoals);
        field("completedIds", completedIds);
    }
};

// The saved state of a goal chain. Its owner's record derives from this, and lists the fields to save.
struct GoalChainRecord {
    GoalTexts activeGoals;
    std::vector<std::int32_t> completedIds;
    std::optional<UnlistedGoals> unlisted = {};
};

struct GoalUserData : GoalChainRecord {
    bool isChestOpened = false;
    std::string currentLevelName;

    void Fields(auto& field) {
        field("activeGoals", activeGoals);
        field("isChestOpened", isChestOpened);
        field("completedIds", completedIds);
        field("unlisted", unlisted);
        field("currentLevelName", currentLevelName);
    }
};

// Goals of the territory event repeat, so the number of finished goals is saved instead of their ids.
struct CtGoalUserData : GoalChainRecord {
    std::string currentLevelName;
    std::int32_t completedGoalsCount = 0;

    void Fields(auto& field) {
        field("currentLevelName", currentLevelName);
        field("activeGoals", activeGoals);
        field("unlisted", unlisted);
        field("completedGoalsCount", completedGoalsCount, countable);
    }
};

}  // namespace mapwright
