#include "services/persistence/migrations/UserDataMigrationService.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "engine/base/ReadNumber.h"
#include "engine/data/Preferences.h"
#include "services/core/ids/SaveIds.h"
#include "services/persistence/DatabaseService.h"

namespace mapwright {
namespace {

using namespace Constants::Database;

constexpr std::string_view gameVersionKey = "GameVersion", versionKey = "UserDataVersion";

// Turns "1.10.0" into 1100.
int ConvertVersionToInt(std::string version) {
    std::erase(version, '.');
    return ReadNumber<int>(version).value_or(0);
}

// The first releases didn't count their steps, but each of them stands for a certain number.
std::optional<int> VersionOfRelease(std::string_view release) {
    constexpr std::pair<std::string_view, int> versions[] = {
        {"1.0.0", 0}, {"1.0.1", 0}, {"1.0.2", 0}, {"1.1.0", 1}, {"1.1.1", 2}};
    for (auto& [name, version] : versions)
        if (name == release) return version;
    return std::nullopt;
}

// Estimates the number of steps for a save that has lost it. Each of these records came with a certain release, so they
// show how old the store is.
int VersionOfStore(const SavedTexts& records) {
    constexpr std::pair<std::string_view, int> firstKept[] = {
        {GAME_EVENT_USER_DATA, 9}, {PLAY_STATE_DATA, 12}, {GAME_STATE_DATA, 13}, {OFFLINE_START_TIME, 14}};
    int version = 0;
    for (auto& [record, since] : firstKept)
        if (records.contains(record)) version = since;
    return version;
}

// The number of steps before the one to 1.12.0, which made storages name the sources of their units. A save whose
// storages don't can't have been through more steps.
constexpr int stepsWithoutSources = 15;

bool NamesNoSources(const SavedTexts& records) {
    const auto state = records.find(PLAY_STATE_DATA);
    const auto tree = state == records.end() ? std::nullopt : Json::Parse(state->second);
    if (!tree) return false;
    for (auto& building : (*tree)["buildings"].GetItems())
        for (auto& storage : building["storages"].GetItems())
            if (storage.Find("amount")) return true;
    return false;
}

void Run(const MigrationStep& step, OldSave& save, const PresentGame& game) {
    for (auto& task : step.tasks) try {
            auto draft = save;
            task.convert(draft, game);
            save = std::move(draft);
        } catch (const std::exception& failure) {
            Log::Error(step.name, "{}", fmt::format(fmt::runtime(task.complaint), failure.what()));
        }
}

}  // namespace

std::vector<MigrationStep> AllMigrationSteps() {
    std::vector<MigrationStep> all;
    for (auto& steps : {StepsInPreferences(), StepsIntoStore(), StepsInStore()})
        all.insert(all.end(), steps.begin(), steps.end());
    return all;
}

UserDataMigrationService::UserDataMigrationService(Preferences& preferences, DatabaseService& database,
                                                   SaveService& saves, const PresentGame& game)
    : preferences_(preferences), database_(database), game_(game), inStore_(saves, USER_DATA_VERSION) {}

void UserDataMigrationService::TryMigrateUserData() {
    const auto steps = AllMigrationSteps();
    const int newest = static_cast<int>(steps.size());
    const int saved = SavedVersion(newest);
    if (saved > newest && preferences_.GetText(gameVersionKey) != game_.version)
        inStore_.BackUpSave("A newer version of the game has saved it");
    if (saved < newest) {
        Started.Raise();
        Migrate(steps, saved);
        Finished.Raise();
    } else {
        Stamp(preferences_.All(), saved);
    }
    inStore_->steps = std::max(saved, newest);  // otherwise the newer version would convert it again
    if (saved >= newest) return;
    inStore_.Save();
    database_.BeginEdition();
}

int UserDataMigrationService::SavedVersion(int newest) const {
    const auto release = preferences_.GetText(gameVersionKey);
    const auto ofRelease = VersionOfRelease(release);
    const int counted = ofRelease.value_or(preferences_.GetInt(versionKey));
    if (inStore_->steps > 0) return std::max(counted, inStore_->steps);
    if (ofRelease) return counted;
    if (preferences_.Has(gameVersionKey) && ConvertVersionToInt(release) <= 111)
        Log::Error("UserDataMigrationService", "Invalid game version {}", release);
    const auto records = database_.ReadAll();
    // A backup may have brought back an older store, but not the preferences that went with it.
    if (preferences_.Has(versionKey))
        return counted > stepsWithoutSources && NamesNoSources(records) ? VersionOfStore(records)
                                                                        : std::max(counted, 0);

    const bool isOld = preferences_.Has(gameVersionKey) || preferences_.Has("PlayerState") || NamesNoSources(records);
    // If not old, it is a new save, or one from the first days of this game, which already had today's form.
    return isOld ? VersionOfStore(records) : newest;
}

void UserDataMigrationService::Migrate(const std::vector<MigrationStep>& steps, int savedVersion) {
    OldSave save{preferences_.All(), database_.ReadAll()};
    for (int version = savedVersion; version < std::ssize(steps); ++version) {
        Run(steps[static_cast<std::size_t>(version)], save, game_);
        Keep(save, version + 1);
    }
}

// Until the store's file has taken the changes, the preferences must keep their old state.
void UserDataMigrationService::Keep(const OldSave& save, int version) {
    SavedTexts changed;
    for (auto& [id, text] : save.records)
        if (database_.TryReadRaw(id) != text) changed.emplace(id, text);
    if (!changed.empty()) {
        inStore_->steps = version;
        changed.insert_or_assign(std::string(USER_DATA_VERSION), WriteJson(*inStore_));
        database_.Write(std::move(changed));
    }
    if (database_.Flush()) Stamp(save.preferences, version);
}

void UserDataMigrationService::Stamp(Json preferences, int version) {
    preferences.Set(versionKey, version);
    preferences.Set(gameVersionKey, game_.version);
    preferences_.ReplaceAll(std::move(preferences));
}

}  // namespace mapwright
