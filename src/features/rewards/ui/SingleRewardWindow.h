#pragma once
#include "features/rewards/ui/CardRevealWindow.h"
#include "services/core/resources/RewardData.h"

namespace mapwright {

class ChestCard;
class IAudioService;
class RewardCardFactory;
class RewardDescription;
class RewardHaptics;

// Turns over cards that came without a chest, each with its name, its rarity and its item's progress.
class SingleRewardWindow : public CardRevealWindow {
public:
    SingleRewardWindow(Node& view, RewardCardFactory& cards, IAudioService& audio, RewardHaptics& feedback);

    void SetData(const std::vector<RewardData>& rewards) { rewards_ = CombineItems(rewards); }
    static std::vector<RewardData> Sample();

private:
    Flow<> Present() override;
    void OnSkip() override { Close(); }

    Tween PrepareSequence(ResourceId id);
    Tween CreateCardSequence(const RewardData& reward, ChestCard& card);
    RewardDescription& Description();

    RewardCardFactory& cards_;
    IAudioService& audio_;
    RewardHaptics& feedback_;
    std::vector<RewardData> rewards_;
};

}  // namespace mapwright
