#include "features/hub/HubMineGeneratorService.h"

#include "engine/flow/Loop.h"
#include "features/hub/HubAnalyticsNames.h"
#include "services/core/ids/SaveIds.h"
#include "services/core/session/TimeService.h"
#include "services/persistence/SaveService.h"
#include "services/query/Query.h"
#include "world/economy/WalletService.h"

namespace mapwright {

void HubMineData::Fields(RecordFields& field) {
    field("buildingId", buildingId);
    field("startGeneratorTime", startGeneratorTime, notNegative);
    field("previousUpdateTime", previousUpdateTime, notNegative);
    field("storedAmount", storedAmount);
}

HubMineGeneratorService::HubMineGeneratorService(HubBuildingService& buildings, HubBuildingUpgradeService& upgrades,
                                                 WalletService& wallet, SaveService& saves, const TimeService& time)
    : buildings_(buildings),
      upgrades_(upgrades),
      wallet_(wallet),
      saves_(saves),
      time_(time),
      data_(saves, Constants::Database::Hub::MINE_GENERATOR) {}

void HubMineGeneratorService::Open(Scope& open) {
    const auto now = time_.GetCurrentTimeStamp();
    for (auto& mine : data_->mineData) {  // the device's clock may have been set back
        mine.startGeneratorTime = std::min(mine.startGeneratorTime, now);
        mine.previousUpdateTime = std::min(mine.previousUpdateTime, now);
    }
    CreateMissingRecords();
    open.Add(upgrades_.BuildingUnlock.Connect([this] { CreateMissingRecords(); }));
    open.Add(upgrades_.UpgradeStarted.Connect([this](HubBuilding& building) { CountProduction(building); }));
    open.Start(Update());
}

// A mine starts to produce as soon as it opens.
void HubMineGeneratorService::CreateMissingRecords() {
    const auto now = time_.GetCurrentTimeStamp();
    for (auto* mine : buildings_.Mines)
        if (!buildings_.IsBuildingLocked(*mine) && !Find(*mine)) data_->mineData.push_back({mine->Id(), now, now});
}

Flow<> HubMineGeneratorService::Update() {
    for (auto tick = Every(10);; co_await tick)
        for (auto* mine : buildings_.Mines)
            if (Find(*mine) && !mine->data.isUpgrade) {
                CountProduction(*mine);
                OnStorageUpdated.Raise(*mine);
            }
}

const HubMineData* HubMineGeneratorService::Find(const HubMineBuilding& mine) const {
    return From(data_->mineData).FirstOrDefault([&](auto& data) { return data.buildingId == mine.Id(); });
}

float HubMineGeneratorService::Produced(const HubMineBuilding& mine, const HubMineData& data,
                                        std::int64_t until) const {
    const auto level = mine.GetCurrentData();
    const auto seconds = std::max<std::int64_t>(until - data.previousUpdateTime, 0);
    // A newer document may have a smaller capacity, but the player keeps what is already stored.
    const float most = std::max(static_cast<float>(level.TotalCapacity), data.storedAmount);
    return std::clamp(data.storedAmount + level.ProductionSpeed * static_cast<float>(seconds), 0.f, most);
}

void HubMineGeneratorService::CountProduction(const HubBuilding& building) {
    for (auto* mine : buildings_.Mines)
        if (auto* data = Find(*mine); data && *mine == building) {
            const auto now = time_.GetCurrentTimeStamp();
            data->storedAmount = Produced(*mine, *data, now);
            data->previousUpdateTime = now;
        }
}

PriceAward HubMineGeneratorService::GetPriceAward(const HubMineBuilding& mine) const {
    auto* data = Find(mine);
    if (!data) return {};
    const auto until = mine.data.isUpgrade ? data->previousUpdateTime : time_.GetCurrentTimeStamp();
    return {mine.GetMiningCurrency(), Truncate(Produced(mine, *data, until))};
}

std::int64_t HubMineGeneratorService::GetCurrentMiningTime(const HubMineBuilding& mine) const {
    auto* data = Find(mine);
    return data ? std::max<std::int64_t>(time_.GetCurrentTimeStamp() - data->startGeneratorTime, 0) : 0;
}

PriceAward HubMineGeneratorService::Collect(const HubMineBuilding& mine) {
    namespace Sources = Constants::Analytics::Hub::Placements;
    const auto award = GetPriceAward(mine);
    const bool isCrystalMine = mine == buildings_.crystalMine;
    if (!wallet_.TryAccrue(award, isCrystalMine ? Sources::CRYSTAL_MINE : Sources::ELIXIR_MINE)) return {};
    auto& data = *Find(mine);
    data.startGeneratorTime = time_.GetCurrentTimeStamp();
    if (!mine.data.isUpgrade) data.previousUpdateTime = data.startGeneratorTime;  // an upgrade's time counts later
    data.storedAmount = 0;
    saves_.Commit();
    OnStorageUpdated.Raise(mine);
    return award;
}

}  // namespace mapwright
