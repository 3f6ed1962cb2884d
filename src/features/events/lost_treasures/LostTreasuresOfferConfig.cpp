#include "features/events/lost_treasures/LostTreasuresOfferConfig.h"

#include <algorithm>

#include "features/events/ForgottenRewards.h"
#include "services/wrapper/Sieve.h"

namespace mapwright {

std::vector<RewardData> LostTreasuresOfferReward::AllRewards() const {
    std::vector<RewardData> rewards;
    for (auto& resource : resources)
        rewards.push_back({resource.resourcesId, Amount{resource.count} + resource.extraCount});
    for (auto& card : cardList) rewards.push_back({card.cardId, card.count});
    return rewards;
}

void LostTreasuresOfferReward::Fields(RecordFields& field) {
    field("isReward", isReward);
    field("resources", resources);
    field("cardList", cardList);
}

bool LostTreasuresOfferInfo::IsDailyOffer() const {
    return std::ranges::any_of(offerRewards, &LostTreasuresOfferReward::isReward);
}

bool LostTreasuresOfferInfo::IsUsable() const {
    auto isBelievable = [](const LostTreasuresOfferReward& stage) {
        const auto rewards = stage.AllRewards();
        return !rewards.empty() && std::ranges::all_of(rewards, IsBelievableReward);
    };
    return !offerInfo.offerId.empty() && !offerRewards.empty() && std::ranges::all_of(offerRewards, isBelievable);
}

void LostTreasuresOfferInfo::Fields(RecordFields& field) {
    field("offerInfo", offerInfo);
    field("offerRewards", offerRewards);
    if (field.Reading() && IsDailyOffer()) offerInfo.offerBuyType = OfferBuyType::InGame;
}

void LostTreasuresOfferConfig::Sift(const Sieve& sieve) {
    sieve.Keep("offers", offers, &LostTreasuresOfferInfo::IsUsable);
}

}  // namespace mapwright
