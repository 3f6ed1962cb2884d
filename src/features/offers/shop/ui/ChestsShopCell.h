#pragma once
#include "engine/nodes/Node.h"
#include "features/rewards/ShopChestInfoProvider.h"

namespace mapwright {

class Haptics;
class Navigator;
class RewardedAds;

// The shop's cell with both chests. It updates itself when their clocks, the crystals or the tickets change. Hints and
// lessons find its parts by the anchors "common_chest_cell", "epic_chest_cell", "epic_chest_button" and
// "common_chest_free_button". The last anchor stays when another button replaces the free one.
class ChestsShopCell : public Component {
public:
    struct Services {
        ShopChestInfoProvider& chests;
        const AlarmOfflineClockManager& clocks;
        AdsService& ads;
        RewardedAds& rewardedAds;
        Navigator& navigator;
        Haptics& haptics;
        Scope& scene;
    };
    ChestsShopCell(Node& owner, const Services& services) : Component(owner), services_(services) {}
    void Fields(RecordFields&) {}

    // Call this once the layout is built.
    void Open();

private:
    Flow<> FollowOffers();
    void UpdateVisuals();
    void OpenForAd();
    void OpenDescription(ChestKind kind);

    const Services services_;
};

}  // namespace mapwright
