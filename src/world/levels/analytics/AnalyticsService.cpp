#include "world/levels/analytics/AnalyticsService.h"

#include "engine/flow/Loop.h"
#include "services/core/ids/AnalyticsNames.h"
#include "services/persistence/GameStateDataLayer.h"
#include "services/wrapper/AnalyticsManager.h"
#include "world/economy/EconomyAnalyticsNames.h"
#include "world/economy/OpenHexCommand.h"
#include "world/levels/FinishLevelCommand.h"
#include "world/levels/MainLevelRepository.h"
#include "world/levels/MapComposer.h"
#include "world/levels/analytics/AnalyticsDataAggregator.h"

namespace mapwright {

namespace Income = Constants::Analytics::Income;
using Constants::Analytics::PriceType::MONEY;

AnalyticsService::AnalyticsService(AnalyticsManager& manager, const AnalyticsDataAggregator& aggregator,
                                   MapServices& level, MainLevelRepository& levels, GameStateDataLayer& gameState)
    : manager_(manager), aggregator_(aggregator), level_(level), levels_(levels), gameState_(gameState) {}

void AnalyticsService::Initialize(Signals& signals, TryUnlockSectorCommand& unlockSector,
                                  FinishLevelCommand& finishLevel) {
    listeners_.Add(signals.Get<MapOpenTileSignal>().Connect([this](auto& opened) { TrackOpenedHex(opened); }));
    listeners_.Add(
        level_.sectors.SectorUnlocked.Connect([this](int sector) { TrackLevelCompleted(sector - 1, Extent::Sector); }));
    listeners_.Add(
        unlockSector.SectorStarting.Connect([this](int sector) { TrackLevelStart(sector, Extent::Sector); }));
    // Reported before the level is finished: after that, the name, the income and the ad counts are the next level's.
    listeners_.Add(finishLevel.LevelFinishing.Connect(
        [this] { TrackLevelCompleted(level_.sectors.Current(), Extent::WholeLevel); }));
    if (std::exchange(levels_.Data().isNewLevel, false)) TrackLevelStart(level_.sectors.Current(), Extent::WholeLevel);
}

void AnalyticsService::InitializeResourceAnalytics(bool isDataReloaded, const ResourceStorage& coins) {
    coins_ = &coins;
    if (isDataReloaded)
        TrackSoftIncome(Income::START_LEVEL, coins.Count(), coins.Count());
    else
        previousBalance_ = coins.Count();
}

void AnalyticsService::Tick() {
    currentTimeMinutes_ -= Loop::stepSeconds;
    currentTimeSendToCity_ += Loop::stepSeconds;
    if (currentTimeSendToCity_ >= TIME_TO_SEND_CITY && coins_) TrackCityIncome(coins_->Count());
    if (currentTimeMinutes_ > 0) return;
    manager_.TrackEvent("minute_state", gameState_->minutesInGame++, 0, aggregator_.GetLevelDataJson());
    currentTimeMinutes_ = TIME_MINUTES;
}

void AnalyticsService::TrackIapOffer(std::string_view productId, std::string_view placement, OfferOpenedBy openedBy) {
    manager_.TrackTagEvent("iap_offer", productId, static_cast<int>(openedBy), 0, placement, "");
}

void AnalyticsService::TrackRewardedOffer(std::string_view placement) { manager_.TrackRewardedOffer(placement); }

void AnalyticsService::TrackSoftIncome(std::string_view name, Amount amount, Amount balanceAfter) {
    if (name == Income::CITY) return;
    TrackCityIncome(balanceAfter - amount);
    manager_.TrackSoftIncome(name, MONEY, Low32(amount), Low32(previousBalance_));
    previousBalance_ = balanceAfter;
}

void AnalyticsService::TrackSoftOutcome(std::string_view name, Amount amount, Amount balanceBefore) {
    TrackCityIncome(balanceBefore);
    manager_.TrackSoftOutcome(name, MONEY, Low32(amount), Low32(balanceBefore));
    previousBalance_ = balanceBefore - amount;
}

// Cities pay many times a second, so all that has come in since the last report is reported as one income from them.
void AnalyticsService::TrackCityIncome(Amount balance) {
    if (balance != previousBalance_)
        manager_.TrackSoftIncome(Income::CITY, MONEY, Low32(balance - previousBalance_), Low32(previousBalance_));
    previousBalance_ = balance;
    currentTimeSendToCity_ = 0;
}

void AnalyticsService::TrackLevelStart(int sector, Extent extent) {
    manager_.TrackLevelStarted(gameState_->totalOpenSector, NameOfSector(sector));
    if (extent == Extent::WholeLevel)
        manager_.TrackEvent("continent_started", gameState_->continentNumber, 0, aggregator_.GetLevelDataJson());
    const int openHexes = level_.map.OpenCount(sector);
    TrackChunkStarted(openHexes, level_.tilePrices.CalculateCloseTilePrice(sector, openHexes).amount, nullptr);
}

void AnalyticsService::TrackLevelCompleted(int sector, Extent extent) {
    manager_.TrackChunkCompleted();
    const Json snapshot = aggregator_.GetLevelData();
    manager_.TrackLevelCompleted(gameState_->totalOpenSector, NameOfSector(sector), snapshot);
    if (extent == Extent::WholeLevel)
        manager_.TrackEvent("continent_completed", gameState_->continentNumber, 0, snapshot.Write());
}

// A bought hex ends one chunk and begins the next. A hex that is given, such as that of a port, is a chunk of its own.
void AnalyticsService::TrackOpenedHex(const MapOpenTileSignal& opened) {
    if (opened.giver == HexGiver::Tester) return;
    const int openHexes = level_.map.OpenCount(level_.map.At(opened.hex).sector);
    const Building* building = level_.buildings.TryGetBuilding(opened.hex);
    if (opened.price.currency == ResourceId()) {
        TrackChunkStarted(openHexes - 1, 0, building);
        manager_.TrackChunkCompleted();
    } else {
        manager_.TrackChunkCompleted();
        TrackChunkStarted(openHexes, opened.price.amount, building);
    }
}

void AnalyticsService::TrackChunkStarted(int openHexes, Amount price, const Building* building) {
    manager_.TrackChunkStarted("", openHexes + 1,
                               Json::Object({{"price", price},
                                             {"buildingType", building ? NameOf(building->Type()) : "None"},
                                             {"gold_per_minute", level_.gpm.Gpm()}}));
}

std::string AnalyticsService::NameOfSector(int sector) const {
    return fmt::format("{}_{}", levels_.CurrentLevelName(), sector);
}

}  // namespace mapwright
