#include "features/offers/controller/PurchaseOfferReceiver.h"

#include "engine/base/Log.h"
#include "features/offers/OffersAnalyticsNames.h"
#include "features/offers/controller/Offer.h"
#include "features/rewards/inventory/GlobalInventoryStorage.h"
#include "services/core/resources/KnownResources.h"
#include "services/persistence/GameStateDataLayer.h"
#include "services/wrapper/PurchasingManager.h"
#include "world/economy/WalletService.h"

namespace mapwright {

PurchaseOfferReceiver::PurchaseOfferReceiver(WalletService& wallet, GlobalInventoryStorage& cards,
                                             GameStateDataLayer& gameState, PurchasingManager& purchases)
    : wallet_(wallet), cards_(cards), gameState_(gameState), purchases_(purchases) {
    purchases.isPremium = gameState->isNoAds;
}

std::vector<RewardData> PurchaseOfferReceiver::Grant(const Offer& offer) {
    const auto elements = offer.Rewards();  // a copy: what is granted first may change the amounts of the rest
    std::vector<RewardData> listed;
    for (auto& [visual, reward] : elements) {
        listed.push_back({reward.rewardGuid, reward.awardCount});
        if (reward.isResource && reward.awardCount > 0) wallet_.Accrue(listed.back(), offer.Id());
    }
    for (auto& [visual, reward] : elements) {
        if (reward.isResource) continue;
        if (!cards_.TryAccrue({reward.rewardGuid, reward.awardCount}, Constants::Analytics::Income::OFFER))
            Log::Error("PurchaseOfferReceiver", "Cant accrue {}", IdToGuidConverter::GetId(reward.rewardGuid));
    }
    if (offer.info.offerType == OfferType::NoAds) {
        purchases_.isPremium = true;
        gameState_.SetNoAds(true);
    }
    if (!RulesOf(offer.info.offerType).isListed) listed.clear();
    return listed;
}

}  // namespace mapwright
