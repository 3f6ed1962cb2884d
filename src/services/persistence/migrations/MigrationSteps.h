#pragma once
#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "services/persistence/migrations/OldSave.h"

namespace mapwright {

class Files;
struct GameSettings;

// What steps take from the game as it is now: its documents, its levels and its buildings.
struct PresentGame {
    std::string version;  // three numbers
    std::string levelChain, gameEventJson, levelGoalsJson, levelUpgradesJson, lostTreasuresGoalsInfo;
    const Files& files;
    const GameSettings& settings;
};

// Tasks don't rely on one another's success: of one that fails nothing remains but a line in the log, and all that it
// would have converted stays as it was.
struct MigrationTask {
    std::function<void(OldSave&, const PresentGame&)> convert;
    std::string_view complaint = "{}";  // with the failure in place of the braces
};

// What one release has changed in the saves.
struct MigrationStep {
    std::string_view name;
    std::vector<MigrationTask> tasks;
};

// All steps, the oldest first. Saves count how many of them they have behind them, so a new one goes to the end. Where
// that count is lost, a step meets what has the new form already, and leaves it as it is. To try a step, put both forms
// into tests/app/SavesByRelease.h, what it converts into OldestSave.h, and what must come of that into
// `ExpectOldPlayer` in MigrationTest.cpp: that save is then also killed after each step, and spoiled value by value.
std::vector<MigrationStep> AllMigrationSteps();

// They know stored texts only: a record's owner may have changed since.
std::vector<MigrationStep> StepsInPreferences();  // up to 1.7.0 everything lay there
std::vector<MigrationStep> StepsIntoStore();      // up to 1.10.0 it moved into the save store
std::vector<MigrationStep> StepsInStore();        // and has changed there since

}  // namespace mapwright
