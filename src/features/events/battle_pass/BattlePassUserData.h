#pragma once
#include <optional>
#include <string>

#include "features/events/ForgottenRewards.h"
#include "features/events/PassTable.h"

namespace mapwright {

// Far more than a week of coins can bring. This limits how many chests a single claim can contain.
inline constexpr int mostPassProgress = 1'000'000;

// Everything that is saved for one pass.
struct ActiveBattlePassData {
    std::int64_t boostEndTime = 0;
    bool isStartButtonClicked = false;
    int progress = 0, takenCycledRewardCount = 0;
    bool isSilverLaneBought = false, isGoldLaneBought = false;
    bool isUnlockEventSent = false, isStartEventSent = false;
    std::optional<int> lastDayOfWeekEnter;
    int totalActiveDays = 0;
    PassClaims collectedRewards;  // saved as their ids
    bool isFinished = false;      // unclaimed rewards have moved to the forgotten ones

    void Fields(RecordFields& field);
};

struct BattlePassStateData {
    static constexpr std::string_view ACTIVE = "Active";

    std::string stateId;
    ActiveBattlePassData data;  // saved as a JSON text within the record

    void Fields(RecordFields& field);
};

struct BattlePassForgottenRewardsData {
    ForgottenRewards rewards;
    // The fields below describe the pass that ended last.
    int reachedStage = 0;
    std::vector<std::string> boughtLines;
    std::string passName, battlePassId;

    void Fields(RecordFields& field);
};

struct BattlePassUserData {
    struct AnalyticsData {
        int battlePassNumber = 0;

        void Fields(RecordFields& field) { field("battlePassNumber", battlePassNumber, countable); }
    };

    std::string currentId;
    BattlePassForgottenRewardsData forgottenRewardsData;
    AnalyticsData analyticsData;
    BattlePassStateData stateData;
    std::optional<BattlePassStateData> otherPass;  // the previous pass, or one that a wrong clock began too early

    void Fields(RecordFields& field);
};

}  // namespace mapwright
