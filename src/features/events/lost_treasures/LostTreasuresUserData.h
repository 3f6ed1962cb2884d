#pragma once
#include <map>
#include <optional>

#include "engine/data/Record.h"
#include "features/goals/GoalRecords.h"
#include "features/rewards/chests/ChestItems.h"

namespace mapwright {

// A chest that the player gets after spending `pickaxeCount` pickaxes.
struct LostTreasuresMilestone {
    Amount pickaxeCount = 0;
    ChestItems chest;

    bool operator==(const LostTreasuresMilestone&) const = default;
    void Fields(RecordFields& field);
};

// Chests that were reached but not claimed when an event ended. They are kept through any number of events.
struct LostTreasuresForgottenRewardsData {
    std::vector<LostTreasuresMilestone> rewards;

    std::vector<RewardData> AsRewards() const;
    void Fields(RecordFields& field);
};

// Where the player stands in the pass.
struct LostTreasuresPassProgress {
    int stageIndex = 0;
    int stageProgress = 0;  // the stones that are open in the stage
    int stageNeededProgress = 0;
    int selectedTopRewardDataIndex = -1;                 // -1 if none is chosen
    std::map<int, RewardData> claimedRewardsDictionary;  // what each open stone gave, by its place on the board

    void Fields(RecordFields& field);
};

struct LostTreasuresMilestoneData {
    std::vector<int> claimedMilestonesIndex;  // in the order in which they were claimed
    Amount spendPickaxeCount = 0;

    void Fields(RecordFields& field);
};

struct LostTreasuresGoalsData : GoalChainRecord {
    void Fields(RecordFields& field);
};

struct LostTreasuresOffersData {
    std::map<std::string, int, std::less<>> purchasedOffers;  // stages taken since midnight, by offer

    void Fields(RecordFields& field);
};

struct LostTreasuresAnalyticsData {
    struct Counters {
        Amount pickaxesSpent = 0, pickaxesEarned = 0;
        int stonesOpened = 0, milestonesClaimed = 0, completedGoals = 0;
    };
    Counters total;  // in this event
    Counters stage;  // since the last report of a stage

    void Fields(RecordFields& field);
};

// What is kept from one event to the next.
struct LostTreasuresEventData {
    int previousPassIndex = -1;
    int lastShowedOfferIndex = 0;
    bool isGoalsWindowShowedAfterReset = false;
    bool isShopWindowShowedAfterReset = false;
    bool isPreTransitionWindowShowed = false;

    void Fields(RecordFields& field);
};

// Everything that the event saves, except its pickaxes and the multiplier, which are in the wallet.
struct LostTreasuresUserData {
    bool isStartButtonPressed = false;
    LostTreasuresForgottenRewardsData forgottenRewardsData;
    LostTreasuresPassProgress excavationPassProgress;
    LostTreasuresMilestoneData milestoneData;
    LostTreasuresGoalsData goalsData;
    LostTreasuresOffersData offersData;
    LostTreasuresAnalyticsData analyticsData;
    LostTreasuresEventData eventData;
    std::optional<Amount> leftPickaxes;                         // taken from the wallet when the run ended
    std::optional<LostTreasuresPassProgress> unlistedProgress;  // waits until the document has its stones again

    void Reset();  // for the next event
    void Fields(RecordFields& field);
};

}  // namespace mapwright
