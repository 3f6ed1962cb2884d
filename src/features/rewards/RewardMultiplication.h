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

// The rewards of one showing of a reward window, and the offer to multiply them: once, for an ad or for crystals. The
// window makes one when it gets its data, with a Factory<RewardMultiplication, RewardViewData>, and keeps it however
// often it is covered.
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

    // One for each id, in the order in which they are shown. After the multiplication they have their new amounts.
    const std::vector<RewardData>& Rewards() const { return rewards_; }
    // What flies away when the window has closed: each reward, and before converted cards what they became.
    std::vector<ResourceId> FlyingResources() const;

    bool IsOffered() const;
    std::vector<RewardData> GetAdditionalRewardData() const;  // what would come on top, in the same order
    void TrackOffer() const;                                  // once, when the window shows

    Refusal CheckCrystals() const;
    Refusal TryMultiplyForCrystals(std::string_view screenId);
    // The flow must end before this object does. True when the rewards were multiplied.
    Flow<bool> TryMultiplyForAd(std::function<void()> tellUnavailable = {});

private:
    Amount Extra(Amount amount) const;
    void MultiplyReward();

    const RewardViewData data_;
    const Services services_;
    std::vector<RewardData> rewards_;
    bool isMultiplied_ = false;
};

}  // namespace mapwright
