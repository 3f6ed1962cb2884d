#include "features/rewards/RewardMultiplication.h"

#include <algorithm>

#include "features/rewards/inventory/GlobalInventoryStorage.h"
#include "services/persistence/SaveService.h"
#include "services/wrapper/AnalyticsManager.h"
#include "services/wrapper/KwoWrapperGameConfig.h"
#include "world/economy/AdsService.h"
#include "world/economy/SkipTicketFeature.h"
#include "world/economy/WalletService.h"

namespace mapwright {

RewardMultiplication::RewardMultiplication(RewardViewData data, const Services& services)
    : data_(std::move(data)),
      services_(services),
      rewards_(Sorters::ChestRewardSorter::Sort(CombineItems(data_.rewardData), services.inventory)) {}

std::vector<ResourceId> RewardMultiplication::FlyingResources() const {
    std::vector<ResourceId> flying;
    for (auto& reward : CombineItems(data_.rewardData)) {
        if (services_.inventory.IsMaxLevelItem(reward.Guid))
            flying.push_back(services_.inventory.TryConvertCard(reward)->Guid);
        flying.push_back(reward.Guid);
    }
    return flying;
}

bool RewardMultiplication::IsOffered() const {
    return data_.canShowAdditionalReward && services_.config.chestRewardButtonEnabled == 1 && !isMultiplied_ &&
           !GetAdditionalRewardData().empty();
}

Amount RewardMultiplication::Extra(Amount amount) const {
    const Amount multiplied = RoundHalfEven(static_cast<float>(amount) * services_.config.chestRewardButtonMultiplayer);
    return std::max<Amount>(SubtractSaturated(multiplied, amount), 0);
}

std::vector<RewardData> RewardMultiplication::GetAdditionalRewardData() const {
    auto extras = rewards_;
    for (auto& extra : extras) extra.Amount = Extra(extra.Amount);
    std::erase_if(extras, [](auto& extra) { return extra.Amount == 0; });
    return extras;
}

void RewardMultiplication::TrackOffer() const {
    const bool wouldSeeAd = services_.tickets.SkipTicket() && !services_.tickets.HasAtLeastOneTicket();
    if (wouldSeeAd && data_.canShowAdditionalReward)
        services_.analytics.TrackRewardedOffer(Constants::AdsPlacements::REWARD_WINDOW_X2);
}

Refusal RewardMultiplication::CheckCrystals() const {
    if (!IsOffered()) return Refusal::NotAvailable;
    return services_.wallet.Check({Constants::UserResource::CRYSTAL, services_.config.chestCrystalRewardButtonPrice});
}

Refusal RewardMultiplication::TryMultiplyForCrystals(std::string_view screenId) {
    const auto refusal = services_.wallet.Pay(CheckCrystals(), screenId);
    if (refusal.IsDone()) MultiplyReward();
    return refusal;
}

Flow<bool> RewardMultiplication::TryMultiplyForAd(std::function<void()> onUnavailable) {
    if (!IsOffered()) co_return false;
    const bool isWatched =
        co_await services_.ads.ShowRewarded(Constants::AdsPlacements::REWARD_WINDOW_X2, onUnavailable);
    if (!isWatched || isMultiplied_) co_return false;
    MultiplyReward();
    co_return true;
}

void RewardMultiplication::MultiplyReward() {
    isMultiplied_ = true;
    // Cards of an item at its top level become a currency. So do those on top, as the window has promised.
    const auto received = [this](const RewardData& reward) {
        return services_.inventory.TryConvertCard(reward).value_or(reward);
    };
    for (auto& reward : rewards_) {
        const auto held = received(reward), extra = received({reward.Guid, Extra(reward.Amount)});
        const bool isGranted = services_.wallet.TryAccrue({extra.Guid, extra.Amount}, data_.placement) ||
                               services_.cards.TryAccrue(extra, data_.placement);
        if (!isGranted) continue;
        const Amount total = AddSaturated(held.Amount, extra.Amount);
        reward.Amount =
            held.Guid == reward.Guid ? total : services_.inventory.GetCardFromCrystalCount(reward.Guid, total);
    }
    services_.saves.Commit();
}

}  // namespace mapwright
