#pragma once
#include "engine/nodes/Node.h"
#include "features/rewards/ShopChestInfoProvider.h"

namespace mapwright {

class Haptics;
class Navigator;
class RewardedAds;

// The shop's two chests. It follows their clocks, the crystals and the tickets by itself. Hands find it by the anchors
// "common_chest_cell", "epic_chest_cell", "epic_chest_button" and "common_chest_free_button", which stays when another
// button takes the place of the free one.
class ChestsShopCell : public Component {
public:
    ChestsShopCell(Node& owner, ShopChestInfoProvider& chests, const AlarmOfflineClockManager& clocks, AdsService& ads,
                   RewardedAds& rewardedAds, Navigator& navigator, Haptics& haptics, Scope& scene);
    void Fields(RecordFields&) {}

    // Once its layout stands.
    void Open();

private:
    Flow<> FollowOffers();
    void UpdateVisuals();
    void OpenForAd();
    void OpenDescription(ChestKind kind);

    ShopChestInfoProvider& chests_;
    const AlarmOfflineClockManager& clocks_;
    AdsService& ads_;
    RewardedAds& rewardedAds_;
    Navigator& navigator_;
    Haptics& haptics_;
    Scope& scene_;
};

}  // namespace mapwright
