#pragma once
#include "features/events/lost_treasures/ILostTreasuresPart.h"
#include "features/events/lost_treasures/LostTreasuresInfo.h"
#include "features/rewards/RewardService.h"
#include "world/economy/Refusal.h"

namespace mapwright {

class LostTreasuresAnalytics;
class ResourceStorage;

// A stone that was broken. The player already has its reward, so showing it is optional.
struct OpenedStone {
    RewardData reward;  // before it is multiplied
    Amount multiplier = 1;
    bool isTopReward = false, isStageCompleted = false;
    GrantedRewards granted;  // for `RewardService::ShowRewardScreen`

    bool IsMultiplier() const { return Constants::UserResource::LostTreasures::IsMultiplier(reward.Guid); }
};

// The dig: the player breaks the stones of a stage one by one, for more pickaxes each time, and gets the next reward in
// the stage's list. A multiplier raises the next reward; several in a row multiply each other. One stone pays the top
// reward that the player has chosen. After the last stage of a pass, the first one follows again.
class LostTreasuresExcavationService : public ILostTreasuresPart {
public:
    // The context in which a stone's reward is granted and shown.
    static RewardAccrueContext Showing(Vec2 flyFrom);

    LostTreasuresExcavationService(LostTreasuresInfo& info, LostTreasuresAnalytics& analytics, WalletService& wallet,
                                   RewardService& rewards, SaveService& saves);

    void Begin(Scope& period) override;
    int NotificationsCount(LostTreasuresPage page) const override;

    bool IsRunning() const { return period_ && *period_; }

    // The current stage. Only valid while the event runs.
    const std::vector<std::optional<RewardData>>& RewardsData() const { return Stage().rewards; }
    const std::vector<RewardData>& TopRewardsData() const { return info_.CurrentPass().topRewards; }
    const std::map<int, RewardData>& ClaimedRewards() const { return Progress().claimedRewardsDictionary; }
    int CurrentPassIndex() const { return info_.CurrentPassIndex(); }
    int CurrentStageIndex() const { return Progress().stageIndex; }
    int CurrentRewardIndex() const { return Progress().stageProgress; }  // open stones, and the next reward's index
    int SelectedTopRewardIndex() const { return Progress().selectedTopRewardDataIndex; }
    std::optional<RewardData> SelectedTopReward() const;
    bool IsTopRewardClaimed() const { return Stage().TopRewardIndex() < CurrentRewardIndex(); }
    bool WasTopRewardClaimedLast() const;
    Amount CurrentMultiplier() const;

    Amount CurrentOpenPrice() const { return info_.config.prices.GetCurrentPrice(CurrentRewardIndex()); }
    Amount CurrentResetPrice() const;
    Refusal CheckNextReward() const;
    // The first choice of a stage is free. A later choice gives up the rest of the stage, and holds for the next one.
    Refusal CheckTopReward() const;

    // Returns nothing if the check refuses, or if the stone is already open.
    std::optional<OpenedStone> OpenNextReward(int stoneIndex);
    Refusal TrySetSelectedTopRewardIndex(int itemIndex);
    void SkipCurrentStage();
    void ForgetTopReward() { Progress().selectedTopRewardDataIndex = -1; }  // the lesson begins with the choice

    Event<> BoardReady;            // raised by the panel whenever the stones become ready for taps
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
