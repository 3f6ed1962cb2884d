#include "features/offers/controller/OfferReward.h"

#include "engine/base/Log.h"
#include "engine/data/Localization.h"
#include "features/offers/catalogue/InfoPopupOfferSettings.h"
#include "features/offers/controller/OfferServices.h"
#include "features/rewards/inventory/InventoryRepository.h"
#include "services/core/catalogues/ResourceSettingsProvider.h"
#include "services/core/ids/ResourceIds.h"
#include "services/core/resources/KnownResources.h"
#include "services/core/resources/RewardData.h"
#include "world/economy/GpmService.h"
#include "world/economy/PriceIncrementDataLayer.h"

namespace mapwright {
namespace {

using namespace Constants::UserResource;

std::string CardOf(const Inventory& inventory, Rarity rarity) {
    auto* card = inventory.Cards().GetIconByRarity(rarity);
    return card ? card->singleIcon : "";
}

Amount DynamicAmount(const DynamicResourceOffer& content, const OfferServices& services, float coinPackFactor) {
    if (content.resourcesId == COIN)
        return OfferReward::CalculateDynamicMoney(content, services.gpm.Gpm(), coinPackFactor);
    auto* item = services.inventory.TryGetItemByKey(content.cardId);
    return item ? OfferReward::CalculateDynamicStar(content, item->LevelUpPrice()) : 0;
}

}  // namespace

std::string OfferRewardVisualData::ItemName() const { return Localized(nameKey); }

std::string OfferRewardVisualData::ItemDescription() const {
    return descriptionKey.empty() ? "" : Localized(descriptionKey, {"<color=#484858>", "</color>"});
}

OfferReward::OfferReward(const OfferInfo& info, const OfferServices& services) : services_(services) {
    for (auto& cards : info.cardList) AddCards(cards.cardId, [&cards](auto&) { return cards.count; });
    for (auto& cards : info.dynamicCardOffers)
        AddCards(cards.cardId, [&cards](const InventoryItem& item) {
            return CalculateDynamicCard(cards, item.CardLevelUpPrice(), item.cards.Count());
        });
    for (auto& cards : info.upgradableCardOffer)
        AddCards(cards.cardId,
                 [&cards](const InventoryItem& item) { return CalculateUpdateCard(cards, item.Level()); });
    for (auto& cards : info.randomCardOffers) AddRandomCards(cards);

    AddDynamicResources(info.dynamicResourceOffers);
    const bool namesNoAds = From(info.resources).Any([](auto& content) { return IsNoAds(content.resourcesId); });
    if (info.offerType == OfferType::NoAds && !namesNoAds) AddResource(NO_ADS, [] { return 0; });
    AddResources(info.resources);
}

Amount OfferReward::Stars() const {
    Amount stars = 0;
    for (auto& [visual, reward] : elements_)
        if (reward.rewardGuid == STAR) stars += reward.awardCount;
    return stars;
}

bool OfferReward::Recalculate() {
    bool hasChanged = false;
    for (std::size_t i = 0; i < elements_.size(); ++i) {
        const auto count = formulas_[i]();
        hasChanged |= std::exchange(elements_[i].reward.awardCount, count) != count;
    }
    return hasChanged;
}

Amount OfferReward::CalculateDynamicStar(const DynamicResourceOffer& stars, int levelUpPrice) {
    const float wanted = stars.multiplier * static_cast<float>(levelUpPrice);
    return RoundHalfEven<int>(std::max(wanted, static_cast<float>(stars.minCount)));
}

Amount OfferReward::CalculateDynamicMoney(const DynamicResourceOffer& coins, std::uint64_t gpm, float coinPackFactor) {
    const float wanted = coins.multiplier * static_cast<float>(gpm);
    return RoundHalfEven<Amount>(std::max(wanted, coinPackFactor * static_cast<float>(coins.minCount)));
}

Amount OfferReward::CalculateDynamicCard(const DynamicCardOffer& cards, int cardLevelUpPrice, Amount held) {
    return std::max<Amount>(SubtractSaturated(Amount{cards.multiplier} * cardLevelUpPrice, held), cards.minCount);
}

Amount OfferReward::CalculateUpdateCard(const UpgradableCardOffer& cards, int level) {
    Amount count = cards.cardsData.empty() ? 0 : cards.cardsData.front().cardCount;
    for (auto& step : cards.cardsData)
        if (step.inventoryLevel <= level) count = step.cardCount;
    return count;
}

void OfferReward::AddCards(ResourceId cardId, std::function<Amount(const InventoryItem&)> count) {
    auto* inventory = services_.inventory.TryGetFeature(cardId);
    if (!inventory) return;
    auto& item = inventory->TryGetItemByKey(cardId)->settings;
    Add({{cardId, CardOf(*inventory, item.itemRarity), item.icon, item.localizationTitleKey, item.descriptionKey},
         {.isResource = false, .rewardGuid = cardId}},
        cardId, [&items = services_.inventory, cardId, count] {
            auto* now = items.TryGetItemByKey(cardId);
            return now ? count(*now) : 0;
        });
}

void OfferReward::AddRandomCards(const RandomCardOffer& cards) {
    auto* drawn = services_.inventory.TryGetRandomItem(cards.cardId);
    if (!drawn) return;
    const auto rarity = ToRarity(cards.cardId).value_or(Rarity::Uncommon);
    Add({{cards.cardId, CardOf(*services_.inventory.TryGetFeature(drawn->Key()), rarity)},
         {.isResource = false, .rewardGuid = drawn->Key()}},
        NameOf(rarity), [&cards] { return cards.count; });
}

// Merges all contents of the same resource into one element.
void OfferReward::AddResources(const std::vector<ResourceOffer>& contents) {
    std::vector<RewardData> sums;
    for (auto& content : contents) sums.push_back({content.resourcesId, Amount{content.count} + content.extraCount});
    for (auto& sum : CombineItems(sums)) AddResource(sum.Guid, [amount = sum.Amount] { return amount; });
}

void OfferReward::AddDynamicResources(const std::vector<DynamicResourceOffer>& contents) {
    const float coinPackFactor = services_.increments.GetCoinPackMinValue();
    std::vector<ResourceId> resources;
    for (auto& content : contents) {
        if (content.resourcesId != COIN && content.resourcesId != STAR)
            Log::Error("OfferReward", "Add other resource offers");
        else if (std::ranges::count(resources, content.resourcesId) == 0)
            resources.push_back(content.resourcesId);
    }
    for (auto resource : resources)
        AddResource(resource, [&contents, &services = services_, resource, coinPackFactor] {
            Amount sum = 0;
            for (auto& content : contents)
                if (content.resourcesId == resource) sum += DynamicAmount(content, services, coinPackFactor);
            return sum;
        });
}

void OfferReward::AddResource(ResourceId resource, Formula count) {
    if (auto* type = services_.resources.TryGetResourceType(resource))
        Add({{.shownAs = resource, .awardBackSprite = type->icon, .nameKey = type->localizationNameKey},
             {.rewardGuid = resource}},
            resource, std::move(count));
}

void OfferReward::Add(OfferRewardElement element, ResourceId describedAs, Formula count) {
    if (elements_.size() == maxCountRewardElements) return Log::Warning("OfferReward", "COUNT MORE THEN MAX COUNT");
    const auto said = services_.infos.GetFirstData(describedAs);
    if (!said.nameKey.empty()) element.visual.nameKey = said.nameKey;
    if (!said.descriptionKey.empty()) element.visual.descriptionKey = said.descriptionKey;
    element.reward.awardCount = count();
    elements_.push_back(std::move(element));
    formulas_.push_back(std::move(count));
}

}  // namespace mapwright
