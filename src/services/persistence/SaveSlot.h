#pragma once
#include "engine/data/Record.h"
#include "services/persistence/SavedRecord.h"

namespace mapwright {

// Owns a saved record: reads it when the slot is made, writes it with every save, and once more when the slot ends.
// Change the record in place, or replace it whole:
//
//     SaveSlot<WalletPlayStateData> data{saves, "walletUserData"};
//     data->SetValue(currency, amount);
//     *data = {};
//
// Takes whatever still fits from a damaged text, with numbers within their `Limits`, and keeps a copy of the old save.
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

    // Sets the function that copies live state into the record before each save. If the owner of that state ends before
    // the slot, it has to call this with {}.
    void BeforeSave(std::function<void()> copyLiveState) { beforeSave = std::move(copyLiveState); }
    // Sets the function that updates live state from the record after it was read again from a restored store. Only
    // owners that outlive scenes need this.
    void AfterRestore(std::function<void()> takeLiveState) { afterRestore = std::move(takeLiveState); }

    // Stores this record now. It reaches the file at the end of the frame, together with all others.
    void Save() { SaveOnce(); }

    // Call this before dropping something that the record names but the game doesn't have, like a level or a building.
    using SavedRecord::BackUpSave;

private:
    bool Read(const Json& tree, std::string& error) override {
        record_ = {};
        return RecordFields::Read(tree, record_, error);
    }
    std::string Write() override { return WriteJson(record_); }

    Record record_{};
};

}  // namespace mapwright
