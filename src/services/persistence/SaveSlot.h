#pragma once
#include "engine/data/Record.h"
#include "services/persistence/SavedRecord.h"

namespace mapwright {

// Owns a saved record: read when the slot is made, written with every save while the slot lives, and once more at its
// end. Change the record in place, or replace it whole:
//
//     SaveSlot<GoalUserData> data{saves, "goalsUserData"};
//     data->completedIds.Add(id);
//     *data = {};
//
// Of a damaged text it takes what fits, and numbers stay within their `Limits`; the save is kept aside as it was.
template <class Record>
class SaveSlot final : SavedRecord {
public:
    SaveSlot(SaveService& saves, std::string_view id, std::function<void()> copyLiveState = {})
        : SavedRecord(saves, id, std::move(copyLiveState)) {
        Register();
    }
    ~SaveSlot() { Unregister(); }

    Record& operator*() { return record_; }
    const Record& operator*() const { return record_; }
    Record* operator->() { return &record_; }
    const Record* operator->() const { return &record_; }

    // For somebody who lives shorter than the slot and keeps live state for it; end it with {}.
    void BeforeSave(std::function<void()> copyLiveState) { beforeSave = std::move(copyLiveState); }
    // For an owner who outlives scenes and keeps live state: the record was read anew, from a restored store.
    void AfterRestore(std::function<void()> takeLiveState) { afterRestore = std::move(takeLiveState); }

    // Stores this record now. It reaches the file at the end of the frame, together with all others.
    void Save() { SaveOnce(); }

    // Call it before dropping what the record names and the game doesn't have, like a level or a building.
    void KeepAside(std::string_view reason) { KeepSaveAside(reason); }

private:
    bool Read(const Json& tree, std::string& error) override {
        record_ = {};
        return RecordFields::Read(tree, record_, error);
    }
    std::string Write() override { return WriteJson(record_); }

    Record record_{};
};

}  // namespace mapwright
