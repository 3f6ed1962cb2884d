#pragma once
#include "features/rewards/ui/CardRevealWindow.h"
#include "services/core/resources/RewardData.h"

namespace mapwright {

class ChestCard;
class IAudioService;
class InventoryRepository;
class RewardCardFactory;
class RewardHaptics;

// Turns over cards that came without a chest, each with its name, its rarity and how far its item has come.
class SingleRewardWindow : public CardRevealWindow {
public:
    SingleRewardWindow(Node& view, InventoryRepository& inventory, RewardCardFactory& cards, IAudioService& audio,
                       RewardHaptics& feedback);

    void SetData(const std::vector<RewardData>& rewards) { rewards_ = CombineItems(rewards); }
    static std::vector<RewardData> Sample();

private:
    Flow<> Present() override;
    void OnSkip() override { Close(); }

    Tween PrepareSequence(ResourceId id);
    void UpdateVisuals(ResourceId id);
    Tween CreateCardSequence(const RewardData& reward, ChestCard& card);
    Tween CreateDescriptionSequence(Node& line, Vec2 offset);

    InventoryRepository& inventory_;
    RewardCardFactory& cards_;
    IAudioService& audio_;
    RewardHaptics& feedback_;
    std::vector<RewardData> rewards_;
};

}  // namespace mapwright
