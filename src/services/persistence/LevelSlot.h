#pragma once
#include "services/persistence/PlayedLevel.h"
#include "services/persistence/SaveSlot.h"

namespace mapwright {

// A SaveSlot for what belongs to one level: its record begins anew with the next one, be it the same level again.
//
//     LevelSlot<FoundShells> data{saves, level, "foundShells"};  // `PlayedLevel& level` comes from the constructor
//     ++data->count;
//     *data = {};
//
// The record names a text `currentLevelName` among its fields, which the slot keeps. Each map has a record of its own.
template <class Record>
class LevelSlot {
public:
    LevelSlot(SaveService& saves, PlayedLevel& level, std::string_view id, Record atFirst = {})
        : level_(level), slot_(saves, level.RecordId(id)), hasBegunAnew_(!level.GoesOn(id, slot_->currentLevelName)) {
        BeforeSave({});
        if (!hasBegunAnew_) return;
        *slot_ = std::move(atFirst);
        Save();
    }
    ~LevelSlot() { NameLevel(); }
    LevelSlot(const LevelSlot&) = delete;
    LevelSlot& operator=(const LevelSlot&) = delete;

    Record& operator*() { return *slot_; }
    const Record& operator*() const { return *slot_; }
    Record* operator->() { return &*slot_; }
    const Record* operator->() const { return &*slot_; }

    // As those of SaveSlot.
    void BeforeSave(std::function<void()> copyLiveState) {
        slot_.BeforeSave([this, copyLiveState = std::move(copyLiveState)] {
            if (copyLiveState) copyLiveState();
            NameLevel();
        });
    }
    void Save() {
        NameLevel();
        slot_.Save();
    }
    void KeepAside(std::string_view reason) { slot_.KeepAside(reason); }

    bool HasBegunAnew() const { return hasBegunAnew_; }  // as the slot was made

private:
    void NameLevel() { slot_->currentLevelName = level_.Name(); }

    const PlayedLevel& level_;
    SaveSlot<Record> slot_;
    const bool hasBegunAnew_;
};

}  // namespace mapwright
