#pragma once
#include "engine/flow/Tween.h"
#include "services/core/resources/RewardData.h"
#include "shell/ui/FeedbackService.h"
#include "shell/ui/Window.h"

namespace mapwright {

class ChestCard;
class Haptics;
class RewardCardFactory;
class RewardDescription;
class RewardHaptics;

// Shows what was summoned; the player already owns it. First, light gathers around the crystal. Then a single advisor
// is introduced slowly, while several join a group one by one, which a tap speeds up. A last tap closes the window.
class HubAdvisorDropWindow : public Window, public IDisableBuildingSound {
public:
    HubAdvisorDropWindow(Node& view, RewardCardFactory& cards, IAudioService& audio, Haptics& haptics,
                         RewardHaptics& feedback);

    void SetData(std::vector<RewardData> dropSequence) { dropSequence_ = std::move(dropSequence); }
    static std::vector<RewardData> Sample();

private:
    void OnShow() override;

    bool IsMultipleSummon() const { return dropSequence_.size() > 1; }
    void ResetVisuals();
    Flow<> StartLootAnimationSequence();
    Tween ShowAnimation();
    Tween ShowCard(const RewardData& drop);
    Tween Join(ChestCard& card, const RewardData& drop);
    Tween Introduce(ChestCard& card, const RewardData& drop);
    void OnSkipButtonClicked();
    void EndOpenChestSequence();

    RewardDescription& Description();
    Event<>& Taps();

    RewardCardFactory& cards_;
    IAudioService& audio_;
    Haptics& haptics_;
    RewardHaptics& feedback_;
    std::vector<RewardData> dropSequence_;
    std::size_t currentDropIndex_ = 0;
    Tween startAnimationSequence_, currentSequence_;
};

}  // namespace mapwright
