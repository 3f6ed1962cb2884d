#pragma once
#include "features/capture/record/CtUserData.h"
#include "services/persistence/OfflineInfoService.h"

namespace mapwright {

// Owns the record "CT" in one of the two scenes of the event. What the other scene has changed was committed before
// this one read it.
class CtDataLayer : public IOfflineTimeDataProvider {
public:
    explicit CtDataLayer(SaveService& saves);

    CtUserData& GeneralData() { return *data_; }
    const CtUserData& GeneralData() const { return *data_; }
    CtUserData* operator->() { return &*data_; }
    const CtUserData* operator->() const { return &*data_; }

    std::int64_t& OfflineStartTime() override { return data_->run.offlineStartTime; }
    void KeepAside(std::string_view reason) { data_.KeepAside(reason); }

    // Who keeps live state beside the record copies it in.
    Event<> PreSaveTask;

private:
    SaveSlot<CtUserData> data_;
};

}  // namespace mapwright
