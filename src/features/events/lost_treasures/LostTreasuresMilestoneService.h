#pragma once
#include "engine/flow/Event.h"
#include "engine/math/Geometry.h"
#include "features/events/lost_treasures/ILostTreasuresPart.h"
#include "features/events/lost_treasures/LostTreasuresInfo.h"
#include "world/economy/Refusal.h"

namespace mapwright {

class LostTreasuresAnalytics;
class RewardService;
class WalletService;

// The chests that players get for spending pickaxes. Every pickaxe that leaves the wallet counts, whatever the reason.
class LostTreasuresMilestoneService : public ILostTreasuresPart {
public:
    LostTreasuresMilestoneService(LostTreasuresInfo& info, LostTreasuresAnalytics& analytics, RewardService& rewards,
                                  WalletService& wallet)
        : info_(info), analytics_(analytics), rewards_(rewards), wallet_(wallet) {}

    void Begin(Scope& period) override;
    void Finish() override;  // moves chests that are reached but not claimed to the forgotten rewards
    int NotificationsCount(LostTreasuresPage page) const override;

    const std::vector<LostTreasuresMilestone>& Milestones() const { return info_.config.milestones.milestones; }
    Amount SpendPickaxeCount() const { return info_.record->milestoneData.spendPickaxeCount; }
    bool IsMilestoneClaimed(int index) const;
    bool IsReadyToClaim(int index) const;
    int FirstUnclaimedIndex() const;  // reached or not; -1 when all are claimed

    // Grants the loot and commits at once. Currencies fly from the point `flyFrom`.
    Refusal TryCollectMilestone(int index, Vec2 flyFrom);

    Event<> Changed;  // pickaxes were spent, or a chest was claimed

private:
    LostTreasuresInfo& info_;
    LostTreasuresAnalytics& analytics_;
    RewardService& rewards_;
    WalletService& wallet_;
    bool isRunning_ = false;
};

}  // namespace mapwright
