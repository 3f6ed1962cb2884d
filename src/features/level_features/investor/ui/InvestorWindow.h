#pragma once
#include "features/level_features/investor/InvestorFeature.h"
#include "features/level_features/ui/ItemPair.h"
#include "shell/ui/Window.h"

namespace mapwright {

class FlyResourceController;
class HintPopupService;
class RewardedAds;

// Shows the investor's offer, which costs an ad or crystals, and the two items that make him more generous.
class InvestorWindow : public Window {
public:
    struct Services {
        InvestorFeature& investor;
        InventoryRepository& inventory;
        RewardedAds& ads;
        FlyResourceController& flights;
        Navigator& navigator;
        HintPopupService& hints;
        Scope& scene;
    };
    InvestorWindow(Node& view, const Services& services);

    void SetData(InvestorRewardData offer) { offer_ = std::move(offer); }
    static InvestorRewardData Sample();

private:
    void OnCreate() override;
    void OnShow() override;
    void OnFocus() override;
    void OnBlur() override;

    void FillRewardWithInformation(Node& row, const PriceAward& reward);
    void UpdateView();
    Flow<> Claim();

    const Services services_;
    ItemPair items_;
    InvestorRewardData offer_;
};

}  // namespace mapwright
