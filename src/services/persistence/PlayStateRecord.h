#pragma once
#include "services/persistence/PlayStateData.h"
#include "services/persistence/SaveSlot.h"

namespace mapwright {

// Gives access to the progress on a level, which each map stores in its own form.
class IPlayStateRecord {
public:
    virtual ~IPlayStateRecord() = default;
    virtual PlayStateData& operator*() = 0;
    PlayStateData* operator->() { return &**this; }
    virtual void BeforeSave(std::function<void()> copyLiveState) = 0;
    virtual void BackUpSave(std::string_view reason) = 0;
    // Makes the next level start afresh, even if the same level is played again.
    void FinishLevel(std::string_view levelName) {
        (*this)->currentLevelName.clear();
        (*this)->finishedLevelName = levelName;
    }
};

template <class Record>
class PlayStateRecord final : public IPlayStateRecord {
public:
    PlayStateRecord(SaveService& saves, std::string_view id) : data_(saves, id) {}

    PlayStateData& operator*() override { return *data_; }
    void BeforeSave(std::function<void()> copyLiveState) override { data_.BeforeSave(std::move(copyLiveState)); }
    void BackUpSave(std::string_view reason) override { data_.BackUpSave(reason); }

private:
    SaveSlot<Record> data_;
};

}  // namespace mapwright
