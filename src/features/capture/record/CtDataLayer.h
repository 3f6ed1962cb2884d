#pragma once
#include "features/capture/record/CtUserData.h"
#include "services/persistence/OfflineInfoService.h"

namespace mapwright {

// Owns the record "CT" in one of the two scenes of the event. Changes by the other scene were committed before this one
// read the record.
class CtDataLayer : public IOfflineTimeDataProvider {
public:
    explicit CtDataLayer(SaveService& saves);

    CtUserData& GeneralData() { return *data_; }
    const CtUserData& GeneralData() const { return *data_; }
    CtUserData* operator->() { return &*data_; }
    const CtUserData* operator->() const { return &*data_; }

    std::int64_t& OfflineStartTime() override { return data_->run.offlineStartTime; }
    void BackUpSave(std::string_view reason) { data_.BackUpSave(reason); }

    // Raised before each save, for services that have to copy their live state into the record.
    Event<> PreSaveTask;

private:
    SaveSlot<CtUserData> data_;
};

}  // namespace mapwright
