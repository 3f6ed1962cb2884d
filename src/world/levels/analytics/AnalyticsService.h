#pragma once
#include <string>

#include "engine/flow/Scope.h"
#include "services/wrapper/IAnalyticsService.h"

namespace mapwright {

class AnalyticsDataAggregator;
class AnalyticsManager;
class FinishLevelCommand;
class GameStateDataLayer;
class MainLevelRepository;
class ResourceStorage;
class Signals;
class TryUnlockSectorCommand;
struct Building;
struct MapOpenTileSignal;
struct MapServices;

// Reports what happens on the main map. For analytics, a level of the game is a continent, a sector is a level, and the
// time from one opened hex to the next is a chunk.
class AnalyticsService final : public IAnalyticsService {
public:
    static constexpr float TIME_TO_SEND_CITY = 60;
    static constexpr float TIME_MINUTES = 60;

    AnalyticsService(AnalyticsManager& manager, const AnalyticsDataAggregator& aggregator, MapServices& level,
                     MainLevelRepository& levels, GameStateDataLayer& gameState);

    // Reports the start of a new level, and listens to the map from now on.
    void Initialize(Signals& signals, TryUnlockSectorCommand& unlockSector, FinishLevelCommand& finishLevel);
    // Reports the coins with which a new level begins as an income.
    void InitializeResourceAnalytics(bool isDataReloaded, const ResourceStorage& coins);
    void Tick();

    void TrackIapOffer(std::string_view productId, std::string_view placement, OfferOpenedBy openedBy) override;
    void TrackRewardedOffer(std::string_view placement) override;
    void TrackSoftIncome(std::string_view name, Amount amount, Amount balanceAfter) override;
    void TrackSoftOutcome(std::string_view name, Amount amount, Amount balanceBefore) override;

private:
    enum class Extent { Sector, WholeLevel };

    void TrackLevelStart(int sector, Extent extent);
    void TrackLevelCompleted(int sector, Extent extent);
    void TrackOpenedHex(const MapOpenTileSignal& opened);
    void TrackChunkStarted(int openHexes, Amount price, const Building* building);
    void TrackCityIncome(Amount balance);
    std::string NameOfSector(int sector) const;

    AnalyticsManager& manager_;
    const AnalyticsDataAggregator& aggregator_;
    MapServices& level_;
    MainLevelRepository& levels_;
    GameStateDataLayer& gameState_;
    const ResourceStorage* coins_ = nullptr;
    double currentTimeMinutes_ = 0;     // seconds until the next snapshot
    double currentTimeSendToCity_ = 0;  // seconds since coins were last reported
    Amount previousBalance_ = 0;        // as last reported to analytics
    Scope listeners_;
};

}  // namespace mapwright
