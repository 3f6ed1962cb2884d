#pragma once
#include "services/persistence/PlayedLevel.h"
#include "services/persistence/SaveSlot.h"

namespace mapwright {

// A SaveSlot for a record that belongs to one level: it starts afresh with the next level, even if the same level is
// played again.
//
//     LevelSlot<LevelUpgradesData> data{saves, level, "levelUpgradesData"};
//     data->freeItemsGuids.Add(id);
//     *data = {};
//
// Ask for the `PlayedLevel& level` in the constructor. The record needs a text field `currentLevelName`, which the slot
// fills. Each map has a record of its own.
template <class Record>
class LevelSlot {
public:
    LevelSlot(SaveService& saves, PlayedLevel& level, std::string_view id, Record atFirst = {})
        : level_(level), slot_(saves, level.RecordId(id)), wasNew_(!level.Continues(id, slot_->currentLevelName)) {
        BeforeSave({});
        if (!wasNew_) return;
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

    // See SaveSlot::BeforeSave.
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
    void BackUpSave(std::string_view reason) { slot_.BackUpSave(reason); }

    bool WasNew() const { return wasNew_; }  // whether the record was new when the slot was made

private:
    void NameLevel() { slot_->currentLevelName = level_.Name(); }

    const PlayedLevel& level_;
    SaveSlot<Record> slot_;
    const bool wasNew_;
};

}  // namespace mapwright
