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

// The territory event as the calendar sees it, in the scene of the main map: begins its runs, ends them, and keeps its
// ranking and its pass going meanwhile. It is played in a scene of its own, on the same record.
class CaptureTerritoriesEvent : public IRuntimeEvent {
public:
    static constexpr std::string_view ID = "CT";

    struct Parts {
        CtConfigProvider& Config;
        CtDataLayer& DataLayer;
        Late<CtLevelRepository> LevelRepository;
        LeaderboardEvent& Leaderboard;
        CtBattlePassEvent& BattlePass;
        CtAnalyticsService& Analytics;
        Late<OfflineIncomeService> OfflineIncome;  // its rules are in the document
        CtShopPackManager& ShopPacks;
        AdvisorRepositoryRegistrator& Advisors;
    };

    CaptureTerritoriesEvent(const Parts& parts, GameStateDataLayer& gameState, WalletService& wallet,
                            SaveService& saves, IntervalTickService& ticks);

    std::string_view Id() const override { return ID; }
    void Initialize() override;  // throws without a usable document
    void Start() override;
    void Resume() override;
    void Finish() override;
    void Dispose() override;

    const Parts& Of() const { return parts_; }
    bool HasUnclaimedRewards() const;  // of runs that are over

private:
    void ResetParameters();

    Parts parts_;
    GameStateDataLayer& gameState_;
    WalletService& wallet_;
    SaveService& saves_;
    IntervalTickService& ticks_;
};

}  // namespace mapwright
