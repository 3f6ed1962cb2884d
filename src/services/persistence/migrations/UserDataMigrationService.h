#pragma once
#include "engine/flow/Event.h"
#include "services/persistence/DatabaseService.h"
#include "services/persistence/SaveSlot.h"
#include "services/persistence/migrations/MigrationSteps.h"

namespace mapwright {

class Preferences;

// Converts the save of an earlier release to today's form before the main map reads its records.
//
// The number of steps that a save has been through is stored together with the changes of each step. So a game that was
// killed continues after the last complete step, and nothing is ever converted twice.
class UserDataMigrationService {
public:
    UserDataMigrationService(Preferences& preferences, DatabaseService& database, SaveService& saves,
                             const PresentGame& game);

    void TryMigrateUserData();

    Event<> Started, Finished;  // not raised for a save that is up to date

private:
    struct UserDataVersion {
        std::int32_t steps = 0;
        void Fields(auto& field) { field("UserDataVersion", steps, countable); }
    };
    int SavedVersion(int newest) const;
    void Migrate(const std::vector<MigrationStep>& steps, int savedVersion);
    void Keep(const OldSave& save, int version);
    void Stamp(Json preferences, int version);

    Preferences& preferences_;
    DatabaseService& database_;
    const PresentGame& game_;
    SaveSlot<UserDataVersion> inStore_;  // ahead of the preferences if the game was killed between the two writes
};

}  // namespace mapwright
