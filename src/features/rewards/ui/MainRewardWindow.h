#pragma once
#include "engine/flow/Container.h"
#include "features/rewards/RewardMultiplication.h"
#include "shell/ui/IDisableBuildingSound.h"
#include "shell/ui/Window.h"

namespace mapwright {

class ChestCard;
class FlyResourceController;
class HintPopupService;
class IAudioService;
class Navigator;
class RewardCardFactory;
class RewardedAds;

// Shows everything that the player has just received, side by side, with an offer to multiply it. Once the last window
// has closed, the rewards fly to their counters. A window derived from this one needs a layout with the same names.
class MainRewardWindow : public Window, public IDisableBuildingSound {
public:
    struct Services {
        Factory<RewardMultiplication, RewardViewData> makeShowing;
        RewardCardFactory& cards;
        FlyResourceController& flights;
        Navigator& navigator;
        HintPopupService& hints;
        RewardedAds& ads;
        IAudioService& audio;
    };
    MainRewardWindow(Node& view, const Services& services) : Window(view), services_(services) {}

    void SetData(RewardViewData data) { data_ = std::move(data); }
    static RewardViewData Sample();

private:
    void OnShow() override;
    void OnFocus() override;
    void OnHide() override;

    Flow<> UpdateView();
    std::vector<ChestCard*> CreateCards(Node& row, const std::vector<RewardData>& rewards);
    void FitRewards();
    void RevealRow(Node& row, const std::vector<ChestCard*>& cards);
    Flow<> ShowCards(std::vector<ChestCard*> cards);
    Flow<> RewardButtonClicked();
    void CrystalRewardButtonClicked();
    void ShowMultiplied();
    Flow<> AnimateFlyResources(std::vector<ResourceId> resources);

    const Services services_;
    RewardViewData data_;
    std::unique_ptr<RewardMultiplication> showing_;
    std::vector<ChestCard*> cards_;  // one for each reward, or nullptr
    Scope flying_;                   // until the next showing
};

}  // namespace mapwright
