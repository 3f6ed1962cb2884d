#include "features/offers/controller/Offer.h"

#include "features/rewards/inventory/InventoryRepository.h"
#include "services/core/catalogues/ColorSettings.h"
#include "services/core/ids/ResourceIds.h"
#include "world/economy/GpmService.h"

namespace mapwright {

Offer::Offer(const OfferInfo& info, const OfferServices& services)
    : info(info), visual(services.visuals.GetVisualData(info.offerId)), services_(services), reward_(info, services) {
    auto follow = [this](auto& change) { following_.Add(change.Connect([this] { Recalculate(); })); };
    auto followItem = [&](ResourceId key) {
        if (auto* item = services.inventory.TryGetItemByKey(key)) follow(item->OnUpgradeOrExistsChanged);
    };
    for (auto& content : info.dynamicResourceOffers) {
        if (content.resourcesId == Constants::UserResource::COIN)
            follow(services.gpm.GpmChange);
        else
            followItem(content.cardId);
    }
    for (auto& cards : info.upgradableCardOffer) followItem(cards.cardId);
    for (auto& cards : info.dynamicCardOffers) followItem(cards.cardId);
}

const ShopOfferCellSettings* Offer::ShopLook() const {
    return visual && visual->shopSettings ? &*visual->shopSettings : nullptr;
}

const ShopOfferCellSettings* Offer::PopupLook() const {
    return visual && visual->popupSettings ? &*visual->popupSettings : nullptr;
}

Color Offer::HeaderColor() const {
    return visual ? ColorSettings::GetRarityHeaderColor(visual->rarity) : Color{0, 0, 0, 0};
}

Color Offer::TextColor() const {
    return visual ? ColorSettings::GetRarityColorForLightTheme(visual->rarity) : Color{0, 0, 0, 0};
}

std::vector<RewardData> Offer::ShownRewards() const {
    std::vector<RewardData> shown;
    for (auto& [look, reward] : Rewards()) shown.push_back({look.shownAs, reward.awardCount});
    return shown;
}

std::string Offer::CalculateProfit(const OfferRewardData& cards) const {
    auto* inventory = services_.inventory.TryGetFeature(cards.rewardGuid);
    if (!inventory) return {};
    auto& item = *inventory->TryGetItemByKey(cards.rewardGuid);
    const int level = inventory->Upgrades().CalculatePotentialLevel(item, cards.awardCount, Stars());
    return item.GetBonusText(item.CalculateBonusForLevel(level));
}

void Offer::Recalculate() {
    if (reward_.Recalculate()) AmountsChanged.Raise();
}

}  // namespace mapwright
