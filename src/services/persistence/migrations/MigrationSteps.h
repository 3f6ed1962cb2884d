#pragma once
#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "services/persistence/migrations/OldSave.h"

namespace mapwright {

class Files;
struct GameSettings;

// What migration steps need to know about today's game: its documents, its levels and its buildings.
struct PresentGame {
    std::string version;  // three numbers
    std::string levelChain, gameEventJson, levelGoalsJson, levelUpgradesJson, lostTreasuresGoalsInfo;
    const Files& files;
    const GameSettings& settings;
};

// No task relies on the success of another: if one fails, the failure is logged, and everything that it would have
// converted stays as it was.
struct MigrationTask {
    std::function<void(OldSave&, const PresentGame&)> convert;
    std::string_view complaint = "{}";  // with the failure in place of the braces
};

// Converts what one release has changed in the saves.
struct MigrationStep {
    std::string_view name;
    std::vector<MigrationTask> tasks;
};

// All steps, the oldest first. A save counts how many steps it has been through, so a new step goes to the end. If that
// count is lost, a step also runs on data that already has the new form, and must leave it as it is. To test a step,
// put both forms into tests/app/SavesByRelease.h, data for it to convert into OldestSave.h, and the expected result
// into `ExpectOldPlayer` in MigrationTest.cpp: the tests then also kill the game after each step, and damage that save
// value by value.
std::vector<MigrationStep> AllMigrationSteps();

// Steps work on stored texts only, since the code that owns a record may have changed.
std::vector<MigrationStep> StepsInPreferences();  // to 1.7.0: the whole save was in the preferences
std::vector<MigrationStep> StepsIntoStore();      // to 1.10.0: most of it moved into the save store
std::vector<MigrationStep> StepsInStore();        // since then: the rest has moved, and records have changed their form

}  // namespace mapwright
