#pragma once
#include "features/rewards/chests/IRewardWindows.h"
#include "features/rewards/ui/CardRevealWindow.h"
#include "shell/ui/FeedbackService.h"

namespace mapwright {

class RewardCardFactory;
class RewardHaptics;

// Shows one chest whose loot the player owns already. A tap opens it, and the cards come out one by one.
class ChestWindow : public CardRevealWindow {
public:
    ChestWindow(Node& view, RewardCardFactory& cards, IAudioService& audio, Haptics& haptics, RewardHaptics& feedback);

    void SetData(ChestViewData chest) { chest_ = std::move(chest); }
    static ChestViewData Sample();
    ChestEnding result = ChestEnding::Seen;

private:
    Flow<> Present() override;
    void OnSkip() override;

    void InitChestView();
    Flow<> AwaitFirstTap();
    Flow<> ShowCard(ChestItem loot);
    Tween ShakeAndBurst();
    void EndOpenChestSequence();

    RewardCardFactory& cards_;
    IAudioService& audio_;
    Haptics& haptics_;
    RewardHaptics& feedback_;
    ChestViewData chest_;
};

}  // namespace mapwright
