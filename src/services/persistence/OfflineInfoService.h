#pragma once
#include <cstdint>

#include "engine/flow/Scope.h"
#include "services/persistence/SaveSlot.h"

namespace mapwright {

class TimeService;

// Where a map keeps the moment at which it was last played, in Unix seconds; 0 before it was ever played.
class IOfflineTimeDataProvider {
public:
    virtual ~IOfflineTimeDataProvider() = default;
    virtual std::int64_t& OfflineStartTime() = 0;
};

class MainOfflineTimeDataProvider final : public IOfflineTimeDataProvider {
public:
    explicit MainOfflineTimeDataProvider(SaveService& saves);
    std::int64_t& OfflineStartTime() override { return data_->offlineStartTime; }
    void ForceSave() { data_.Save(); }

private:
    struct MainOfflineTimeData {
        std::int64_t offlineStartTime = 0;
        void Fields(auto& field) { field("offlineStartTime", offlineStartTime, notNegative); }
    };
    SaveSlot<MainOfflineTimeData> data_;
};

// How long the player was away from this map. While a scene starts, this is the whole absence; from the end of that
// frame, the player counts as present, so that nothing happens twice if they leave at once. If the player has never
// been on this map, the absence is 0.
class OfflineInfoService {
public:
    OfflineInfoService(IOfflineTimeDataProvider& provider, const TimeService& time);

    void StartLogic();
    std::int64_t OfflineStartTime() const { return provider_.OfflineStartTime(); }
    std::int64_t TimeSinceOffline() const;  // seconds, never below 0

private:
    Flow<> StayPresent();

    IOfflineTimeDataProvider& provider_;
    const TimeService& time_;
    Scope scope_;
};

}  // namespace mapwright
