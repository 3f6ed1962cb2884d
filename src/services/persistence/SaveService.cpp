#include "services/persistence/SaveService.h"

#include "engine/base/Log.h"
#include "engine/data/Record.h"
#include "services/core/ids/SaveIds.h"

namespace mapwright {
namespace {

constexpr double period = 10;

std::string TextOf(SavedRecord& record) {
    try {
        if (record.beforeSave) record.beforeSave();
    } catch (const std::exception& failure) {
        Log::Error("PreSaveWorker", "Error while executing preSave for {}: {}", record.id, failure.what());
    }
    return record.Write();
}

}  // namespace

SaveService::SaveService(DatabaseService& database)
    : database_(database), nextPeriodicSave_(UptimeSeconds() + period) {}

void SaveService::Commit() {
    SavedTexts texts;
    for (auto* record : records_)
        if (IsCurrent(*record)) texts.emplace(record->id, TextOf(*record));
    database_.Write(std::move(texts));
}

bool SaveService::CommitAndWait() {
    Commit();
    return database_.Flush();
}

void SaveService::Tick(double now) {
    if (now < nextPeriodicSave_) return;
    Commit();
    nextPeriodicSave_ = now + period;
}

std::string SaveService::Read(std::string_view id) const {
    return database_.TryReadRaw(id).value_or(std::string(Constants::Database::EMPTY_JSON));
}

// The next save replaces the text, so support finds it under a name of its own.
void SaveService::KeepUnreadable(std::string_view id, const std::string& text, std::string_view error) {
    Log::Error("SaveService", "{}. JSON: {}, ID: {}", error, text, id);
    database_.Write({{fmt::format("{}.unreadable", id), WriteJson(text)}});
}

void SaveService::Register(SavedRecord& record) {
    record.edition_ = database_.Edition();
    records_.push_back(&record);
    if (!IsCurrent(record))
        Log::Error("SaveService", "{} Save action already exists add RemovePeriodicAction", record.id);
}

void SaveService::Unregister(SavedRecord& record) {
    SaveOnce(record);
    std::erase(records_, &record);
}

void SaveService::SaveOnce(SavedRecord& record) {
    if (IsCurrent(record)) database_.Write({{record.id, record.Write()}});
}

// Of two owners the first is saved until it is gone. One from before a restore of the whole store never is again.
bool SaveService::IsCurrent(const SavedRecord& record) const {
    const int edition = database_.Edition();
    auto owner = std::ranges::find_if(
        records_, [&](auto* other) { return other->edition_ == edition && other->id == record.id; });
    return owner != records_.end() && *owner == &record;
}

}  // namespace mapwright
