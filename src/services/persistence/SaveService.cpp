#include "services/persistence/SaveService.h"

#include "engine/base/Log.h"
#include "engine/data/Record.h"
#include "services/core/ids/SaveIds.h"
#include "services/persistence/DatabaseService.h"
#include "services/persistence/KeptSave.h"
#include "services/persistence/SavedRecord.h"

namespace mapwright {
namespace {

constexpr double period = 10;

void CopyLiveState(SavedRecord& record) {
    try {
        if (record.beforeSave) record.beforeSave();
    } catch (const std::exception& failure) {
        Log::Error("PreSaveWorker", "Error while executing preSave for {}: {}", record.id, failure.what());
    }
}

}  // namespace

SaveService::SaveService(DatabaseService& database)
    : database_(database), nextPeriodicSave_(UptimeSeconds() + period) {}

void SaveService::Commit() {
    SavedTexts texts;
    for (auto* record : records_)
        if (IsCurrent(*record)) {
            CopyLiveState(*record);
            texts.emplace(record->id, TextOf(*record));
        }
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

// Keeps a copy of all records, not only of this one: others may change because of what it has lost.
void SaveService::BackUpSave(std::string_view id, std::string_view reason) {
    const auto kept = KeepSave(database_, id, reason);
    Log::Error("SaveService", "{}. JSON: {:.2000}, ID: {}. The save as it was is kept in {}", reason, Read(id), id,
               kept);
    nextPeriodicSave_ = 0;
}

void SaveService::Load(SavedRecord& record) {
    record.edition_ = database_.Edition();
    unknown_.erase(record.id);
    std::string error;
    const auto tree = Json::Parse(Read(record.id), &error);
    if (record.Read(tree.value_or(Json()), error) && tree)
        FindUnknownMembers(record, *tree);
    else
        BackUpSave(record.id, error);
}

// Notes the members of the saved text that the record doesn't know and so wouldn't write again.
void SaveService::FindUnknownMembers(SavedRecord& record, const Json& tree) {
    const auto known = Json::Parse(record.Write()).value_or(Json());
    auto unknown = Json::Object();
    for (auto& [name, member] : tree.GetMembers())
        if (!known.Find(name)) unknown.Set(name, member);
    if (unknown.Size() > 0 && known.IsObject()) unknown_.emplace(record.id, std::move(unknown));
}

std::string SaveService::TextOf(SavedRecord& record) const {
    const auto unknown = unknown_.find(record.id);
    if (unknown == unknown_.end()) return record.Write();
    auto all = Json::Parse(record.Write()).value_or(Json());
    for (auto& [name, member] : unknown->second.GetMembers())
        if (!all.Find(name)) all.Set(name, member);
    return all.Write();
}

void SaveService::ReadRestoredRecords() {
    for (auto* record : std::vector(records_)) {
        if (record->edition_ == database_.Edition()) continue;
        Load(*record);
        if (record->afterRestore) record->afterRestore();
    }
}

void SaveService::Register(SavedRecord& record) {
    Load(record);
    records_.push_back(&record);
    if (!IsCurrent(record))
        Log::Error("SaveService", "{} Save action already exists add RemovePeriodicAction", record.id);
}

void SaveService::Unregister(SavedRecord& record) {
    SaveOnce(record);
    std::erase(records_, &record);
}

void SaveService::SaveOnce(SavedRecord& record) {
    if (!IsCurrent(record)) return;
    database_.Hold(record.id, TextOf(record));
    nextPeriodicSave_ = 0;
}

// If two records have the same id, only the first is saved, until it is gone. After the whole store was replaced, a
// record isn't saved until it has been read again.
bool SaveService::IsCurrent(const SavedRecord& record) const {
    const int edition = database_.Edition();
    auto owner = std::ranges::find_if(
        records_, [&](auto* other) { return other->edition_ == edition && other->id == record.id; });
    return owner != records_.end() && *owner == &record;
}

void SavedRecord::Register() { saves_.Register(*this); }
void SavedRecord::Unregister() { saves_.Unregister(*this); }
void SavedRecord::SaveOnce() { saves_.SaveOnce(*this); }
void SavedRecord::BackUpSave(std::string_view reason) { saves_.BackUpSave(id, reason); }

}  // namespace mapwright
