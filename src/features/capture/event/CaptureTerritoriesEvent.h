#pragma once
#include "engine/flow/Container.h"
#include "features/events/IRuntimeEvent.h"

namespace mapwright {

class AdvisorRepositoryRegistrator;
class CtAnalyticsService;
class CtBattlePassEvent;
class CtConfigProvider;
class CtDataLayer;
class CtLevelRepository;
class CtShopPackManager;
class GameStateDataLayer;
class IntervalTickService;
class LeaderboardEvent;
class OfflineIncomeService;
class SaveService;
class WalletService;

// The territory event in the scene of the main map: starts and ends its runs when the calendar says so, and keeps the
// ranking and the pass going during a run. The run itself is played in the event's own scene, which uses the same
// record.
class CaptureTerritoriesEvent : public IRuntimeEvent {
public:
    static constexpr std::string_view ID = "CT";

    struct Services {
        CtConfigProvider& config;
        CtDataLayer& dataLayer;
        Late<CtLevelRepository> levels;
        LeaderboardEvent& leaderboard;
        CtBattlePassEvent& battlePass;
        CtAnalyticsService& analytics;
        Late<OfflineIncomeService> offlineIncome;  // its rules are in the document that Initialize reads
        CtShopPackManager& shopPacks;
        AdvisorRepositoryRegistrator& advisors;
        GameStateDataLayer& gameState;
        WalletService& wallet;
        SaveService& saves;
        IntervalTickService& ticks;
    };
    explicit CaptureTerritoriesEvent(const Services& services);

    std::string_view Id() const override { return ID; }
    void Initialize() override;  // throws without a usable document
    void Start() override;
    void Resume() override;
    void Finish() override;
    bool TakeBackEnd(bool hasNextBegun) override;
    void Dispose() override;

    const CtConfigProvider& Config() const { return services_.config; }
    CtDataLayer& DataLayer() const { return services_.dataLayer; }
    const LeaderboardEvent& Leaderboard() const { return services_.leaderboard; }
    CtBattlePassEvent& BattlePass() const { return services_.battlePass; }
    OfflineIncomeService& OfflineIncome() const;
    bool HasUnclaimedRewards() const;  // of runs that are over

private:
    void ResetParameters();

    Services services_;
};

}  // namespace mapwright
