#pragma once
#include <functional>

#include "features/rewards/chests/IRewardWindows.h"
#include "world/economy/Refusal.h"

namespace mapwright {

class AdsService;
class AnalyticsManager;
class GlobalInventoryStorage;
class InventoryRepository;
class SaveService;
class SkipTicketFeature;
class WalletService;
struct KwoWrapperGameConfig;

// The rewards that a reward window shows, which the player may multiply once, for an ad or for crystals. The window
// makes a new RewardMultiplication each time it is shown, with a Factory<RewardMultiplication, RewardViewData>, and
// keeps it while other windows cover it.
class RewardMultiplication {
public:
    struct Services {
        WalletService& wallet;
        GlobalInventoryStorage& cards;
        InventoryRepository& inventory;
        SaveService& saves;
        AdsService& ads;
        const SkipTicketFeature& tickets;
        AnalyticsManager& analytics;
        const KwoWrapperGameConfig& config;
    };
    RewardMultiplication(RewardViewData data, const Services& services);

    // One reward per id, in the order in which they are shown. Multiplying updates their amounts.
    const std::vector<RewardData>& Rewards() const { return rewards_; }
    // Returns what flies to the counters after the window has closed: each reward and, before any converted cards, the
    // currency that they became.
    std::vector<ResourceId> FlyingResources() const;

    bool IsOffered() const;
    std::vector<RewardData> GetAdditionalRewardData() const;  // what the multiplication would add, in the same order
    void TrackOffer() const;                                  // call it once, when the window is shown

    Refusal CheckCrystals() const;
    Refusal TryMultiplyForCrystals(std::string_view screenId);
    // The flow must end before this object does. Returns true if the rewards were multiplied.
    Flow<bool> TryMultiplyForAd(std::function<void()> onUnavailable = {});

private:
    Amount Extra(Amount amount) const;
    void MultiplyReward();

    const RewardViewData data_;
    const Services services_;
    std::vector<RewardData> rewards_;
    bool isMultiplied_ = false;
};

}  // namespace mapwright
