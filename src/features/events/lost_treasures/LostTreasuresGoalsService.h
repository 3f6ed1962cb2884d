#pragma once
#include "features/events/lost_treasures/ILostTreasuresPart.h"
#include "features/goals/GoalChain.h"

namespace mapwright {

class Files;
class LostTreasuresAnalytics;
class LostTreasuresInfo;
class LostTreasuresResetService;
class PriceIncrementDataLayer;
class Sieve;
struct KwoWrapperGameConfig;

// The document `lostTreasuresGoalsInfo`. Each of its goals has stages.
struct LostTreasuresGoalsInfo {
    std::vector<GoalInfo> goalInfos;

    void Sift(const Sieve& sieve);
    bool IsUsable() const;
    void Fields(RecordFields& field) { field("goalInfos", goalInfos); }
};

// The event's daily goals, which pay most of its pickaxes. All run at once, and start afresh at midnight.
class LostTreasuresGoalsService : public ILostTreasuresPart {
public:
    struct Services {
        LostTreasuresInfo& info;
        LostTreasuresResetService& reset;
        LostTreasuresAnalytics& analytics;
        GoalChain::Services& forChain;
        const PriceIncrementDataLayer& increments;
        const KwoWrapperGameConfig& config;
        const Files& files;
    };

    // The `GoalChainPolicy::variant` of the event's goals.
    static constexpr std::string_view GOALS = "LostTreasuresGoals";

    explicit LostTreasuresGoalsService(const Services& services);
    ~LostTreasuresGoalsService() override { End(); }

    void Begin(Scope& period) override;
    int NotificationsCount(LostTreasuresPage page) const override;

    GoalChain* Chain() { return chain_ ? &*chain_ : nullptr; }  // nullptr while the event doesn't run

    // Raised when there is a new list of goals, or none any more.
    Event<> GoalsRestarted;

private:
    GoalChainPolicy Policy();
    std::vector<GoalInfo> ScaledGoals() const;
    void RestartGoals();
    void End();

    const Services services_;
    const LostTreasuresGoalsInfo goals_;
    std::optional<GoalChain> chain_;
    Connection ending_;
};

}  // namespace mapwright
