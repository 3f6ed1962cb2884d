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

RewardMultiplication::RewardMultiplication(RewardViewData data, WalletService& wallet, GlobalInventoryStorage& cards,
                                           InventoryRepository& inventory, SaveService& saves, AdsService& ads,
                                           const SkipTicketFeature& tickets, AnalyticsManager& analytics,
                                           const KwoWrapperGameConfig& config)
    : data_(std::move(data)),
      wallet_(wallet),
      cards_(cards),
      inventory_(inventory),
      saves_(saves),
      ads_(ads),
      tickets_(tickets),
      analytics_(analytics),
      config_(config),
      rewards_(Sorters::ChestRewardSorter::Sort(CombineItems(data_.rewardData), inventory)) {}

std::vector<ResourceId> RewardMultiplication::FlyingResources() const {
    std::vector<ResourceId> flying;
    for (auto& reward : CombineItems(data_.rewardData)) {
        if (inventory_.IsMaxLevelItem(reward.Guid)) flying.push_back(inventory_.TryConvertCard(reward)->Guid);
        flying.push_back(reward.Guid);
    }
    return flying;
}

bool RewardMultiplication::IsOffered() const {
    return data_.canShowAdditionalReward && config_.chestRewardButtonEnabled == 1 && !isMultiplied_;
}

Amount RewardMultiplication::Extra(Amount amount) const {
    const Amount multiplied = RoundHalfEven(static_cast<float>(amount) * config_.chestRewardButtonMultiplayer);
    return std::max<Amount>(SubtractSaturated(multiplied, amount), 0);
}

std::vector<RewardData> RewardMultiplication::GetAdditionalRewardData() const {
    auto extras = rewards_;
    for (auto& extra : extras) extra.Amount = Extra(extra.Amount);
    return extras;
}

void RewardMultiplication::TrackOffer() const {
    const bool wouldSeeAd = tickets_.SkipTicket() && !tickets_.HasAtLeastOneTicket();
    if (wouldSeeAd && data_.canShowAdditionalReward)
        analytics_.TrackRewardedOffer(Constants::AdsPlacements::REWARD_WINDOW_X2);
}

Refusal RewardMultiplication::CheckCrystals() const {
    if (!IsOffered()) return Refusal::NotAvailable;
    return wallet_.Check({Constants::UserResource::CRYSTAL, config_.chestCrystalRewardButtonPrice});
}

Refusal RewardMultiplication::TryMultiplyForCrystals(std::string_view screenId) {
    const auto refusal = wallet_.Pay(CheckCrystals(), screenId);
    if (refusal.IsDone()) MultiplyReward();
    return refusal;
}

Flow<bool> RewardMultiplication::TryMultiplyForAd(std::function<void()> tellUnavailable) {
    if (!IsOffered()) co_return false;
    const bool isWatched = co_await ads_.ShowRewarded(Constants::AdsPlacements::REWARD_WINDOW_X2, tellUnavailable);
    if (!isWatched || isMultiplied_) co_return false;
    MultiplyReward();
    co_return true;
}

void RewardMultiplication::MultiplyReward() {
    isMultiplied_ = true;
    for (auto& reward : rewards_) {
        const auto held = inventory_.TryConvertCard(reward).value_or(reward);
        const RewardData extra{held.Guid, Extra(held.Amount)};
        const bool isGranted =
            wallet_.TryAccrue({extra.Guid, extra.Amount}, data_.placement) || cards_.TryAccrue(extra, data_.placement);
        if (!isGranted) continue;
        const Amount total = AddSaturated(held.Amount, extra.Amount);
        reward.Amount = held.Guid == reward.Guid ? total : inventory_.GetCardFromCrystalCount(reward.Guid, total);
    }
    saves_.Commit();
}

}  // namespace mapwright
