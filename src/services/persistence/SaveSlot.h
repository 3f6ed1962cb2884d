#pragma once
#include "engine/data/Record.h"
#include "services/persistence/SaveService.h"

namespace mapwright {

// Owns a saved record: read when the slot is made, written with every save while the slot lives, and once more at its
// end. Change the record in place, or replace it whole:
//
//     SaveSlot<GoalUserData> data{saves, "goalsUserData"};
//     data->completedIds.Add(id);
//     *data = {};
template <class Record>
class SaveSlot final : SavedRecord {
public:
    SaveSlot(SaveService& saves, std::string_view recordId, std::function<void()> copyLiveState = {}) : saves_(saves) {
        id = recordId;
        beforeSave = std::move(copyLiveState);
        std::string error;
        auto text = saves.Read(recordId);
        if (auto stored = TryReadJson<Record>(text, &error))
            record_ = *std::move(stored);
        else
            saves.KeepUnreadable(recordId, text, error);
        saves_.Register(*this);
    }
    ~SaveSlot() override { saves_.Unregister(*this); }
    SaveSlot(const SaveSlot&) = delete;
    SaveSlot& operator=(const SaveSlot&) = delete;

    Record& operator*() { return record_; }
    const Record& operator*() const { return record_; }
    Record* operator->() { return &record_; }
    const Record* operator->() const { return &record_; }

    // For somebody who lives shorter than the slot and keeps live state for it; end it with {}.
    void BeforeSave(std::function<void()> copyLiveState) { beforeSave = std::move(copyLiveState); }

    // Writes this record alone, without waiting for the file. What must agree with other records is committed instead.
    void Save() { saves_.SaveOnce(*this); }

private:
    std::string Write() override { return WriteJson(record_); }

    SaveService& saves_;
    Record record_{};
};

}  // namespace mapwright
