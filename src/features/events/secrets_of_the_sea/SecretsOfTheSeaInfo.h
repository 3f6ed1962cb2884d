#pragma once
#include "features/events/secrets_of_the_sea/SecretsOfTheSeaConfig.h"
#include "features/events/secrets_of_the_sea/SecretsOfTheSeaGrid.h"
#include "features/goals/GoalRecords.h"
#include "services/persistence/SaveSlot.h"

namespace mapwright {

class Files;
struct KwoWrapperGameConfig;

// The event's record. Its goals are the running missions and the claimed ones.
struct SecretsOfTheSeaData : GoalChainRecord {
    int id = 0;  // counts the runs
    int configIndex = 0;
    std::vector<int> takenChests;             // in the order in which they were claimed
    SecretsOfTheSeaRewards forgottenRewards;  // from all runs that have ended, as listed in the document
    bool isFinalChestClaimed = false;
    bool isStartAnalyticsSent = false;  // the player has seen the window in this run

    void Reset();  // for the next run
    void Fields(RecordFields& field);
};

// The event's record and how it is tuned.
class SecretsOfTheSeaInfo {
public:
    SecretsOfTheSeaInfo(SaveService& saves, const KwoWrapperGameConfig& config, const Files& files);

    // The missions and rewards of the current run.
    const SecretsOfTheSeaConfig& Config() const;

    SaveSlot<SecretsOfTheSeaData> record;
    const SecretsOfTheSeaConfigSettings settings;

private:
    std::vector<SecretsOfTheSeaConfig> shipped_;  // for a run whose entry is no longer in the tuned document
};

}  // namespace mapwright
