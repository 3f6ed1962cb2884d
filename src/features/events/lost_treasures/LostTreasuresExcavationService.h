#pragma once
#include "features/events/lost_treasures/ILostTreasuresPart.h"
#include "features/events/lost_treasures/LostTreasuresInfo.h"
#include "features/rewards/RewardService.h"
#include "world/economy/Refusal.h"

namespace mapwright {

class LostTreasuresAnalytics;
class ResourceStorage;

// A stone that was broken. What it held is the player's already; whoever shows it may do so or not.
struct OpenedStone {
    RewardData reward;  // as the stage lists it
    Amount multiplier = 1;
    bool isTopReward = false, isStageCompleted = false;
    GrantedRewards granted;  // for `RewardService::ShowRewardScreen`

    bool IsMultiplier() const { return Constants::UserResource::LostTreasures::IsMultiplier(reward.Guid); }
};

// The dig: the player breaks the stones of a stage one by one, for more pickaxes each time, and gets the next reward of
// its list. A multiplier raises the next reward; several in a row multiply each other. One stone pays the top reward
// that he has chosen. After the last stage of a pass the first one comes again.
class LostTreasuresExcavationService : public ILostTreasuresPart {
public:
    // The source of what stones pay.
    static RewardAccrueContext Showing(Vec2 flyFrom);

    LostTreasuresExcavationService(LostTreasuresInfo& info, LostTreasuresAnalytics& analytics, WalletService& wallet,
                                   RewardService& rewards, SaveService& saves);

    void Begin(Scope& period) override;
    int NotificationsCount(LostTreasuresPage page) const override;

    bool IsRunning() const { return period_ && *period_; }

    // The stage that is played, while the event runs.
    const std::vector<std::optional<RewardData>>& RewardsData() const { return Stage().rewards; }
    const std::vector<RewardData>& TopRewardsData() const { return info_.CurrentPass().topRewards; }
    const std::map<int, RewardData>& ClaimedRewards() const { return Progress().claimedRewardsDictionary; }
    int CurrentPassIndex() const { return info_.CurrentPassIndex(); }
    int CurrentStageIndex() const { return Progress().stageIndex; }
    int CurrentRewardIndex() const { return Progress().stageProgress; }  // the open stones, and the next reward
    int SelectedTopRewardIndex() const { return Progress().selectedTopRewardDataIndex; }
    std::optional<RewardData> SelectedTopReward() const;
    bool IsTopRewardClaimed() const { return Stage().TopRewardIndex() < CurrentRewardIndex(); }
    bool WasTopRewardClaimedLast() const;
    Amount CurrentMultiplier() const;

    Amount CurrentOpenPrice() const { return info_.config.prices.GetCurrentPrice(CurrentRewardIndex()); }
    Amount CurrentResetPrice() const;
    Refusal CheckNextReward() const;
    // The first choice of a stage is free. A later one gives up what is left of the stage, and holds for the next.
    Refusal CheckTopReward() const;

    // Nothing when the check refuses it, or when the stone is open.
    std::optional<OpenedStone> OpenNextReward(int stoneIndex);
    Refusal TrySetSelectedTopRewardIndex(int itemIndex);
    void SkipCurrentStage();
    void ForgetTopReward() { Progress().selectedTopRewardDataIndex = -1; }  // the lesson begins with the choice

    Event<> BoardReady;            // the panel's: the stones can be tapped, at first or again
    Event<> StageChanged;          // the board has new stones
    bool isStageShuffled = false;  // in this scene: the player has seen what the stage hides

private:
    const ExcavationStage& Stage() const { return info_.CurrentPass().excavationStages.at(CurrentStageIndex()); }
    const LostTreasuresPassProgress& Progress() const { return info_.record->excavationPassProgress; }
    LostTreasuresPassProgress& Progress() { return info_.record->excavationPassProgress; }
    PriceAward InPickaxes(Amount amount) const;
    void CompleteStage();

    LostTreasuresInfo& info_;
    LostTreasuresAnalytics& analytics_;
    WalletService& wallet_;
    RewardService& rewards_;
    SaveService& saves_;
    ResourceStorage& multiplier_;
    std::shared_ptr<const bool> period_;  // true while the event runs
};

}  // namespace mapwright
