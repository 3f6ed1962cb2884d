#pragma once
#include "features/rewards/ShopChestInfoProvider.h"
#include "shell/ui/Window.h"

namespace mapwright {

class ChestContentInfoProvider;
class Haptics;
class HintPopupService;
class Navigator;
class RewardedAds;

// Shows what a kind of chest may contain and, if `showBuyButton` is set, the cheapest way to open one now.
class ChestInfoWindow : public Window {
public:
    struct Data {
        ChestKind kind = ChestKind::Common;
        bool showBuyButton = false;
    };

    ChestInfoWindow(Node& view, ShopChestInfoProvider& shop, const ChestContentInfoProvider& contents,
                    const RewardedAds& ads, Navigator& navigator, HintPopupService& hints, Haptics& haptics);

    void SetData(Data data) { data_ = data; }
    static Data Sample() { return {ChestKind::Epic, true}; }

private:
    void OnCreate() override;
    void OnShow() override;

    void ShowChest();
    Flow<> FollowOffer();
    void OpenChestForPrice();
    Flow<> OpenCommonChestForAds();
    void Tell(const Refusal& refusal);

    ShopChestInfoProvider& shop_;
    const ChestContentInfoProvider& contents_;
    const RewardedAds& ads_;
    Navigator& navigator_;
    HintPopupService& hints_;
    Haptics& haptics_;
    Data data_;
};

}  // namespace mapwright
