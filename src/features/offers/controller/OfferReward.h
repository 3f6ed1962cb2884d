#pragma once
#include <functional>

#include "features/offers/catalogue/OfferInfo.h"
#include "services/core/resources/Amount.h"

namespace mapwright {

class InventoryItem;
struct OfferServices;

struct OfferRewardData {
    bool isResource = true;  // otherwise cards
    Amount awardCount = 0;
    ResourceId rewardGuid;
};

// Pictures are named by address.
struct OfferRewardVisualData {
    ResourceId shownAs;           // a random card stays secret until it is taken
    std::string awardBackSprite;  // the picture of a resource, or the card of the item's rarity
    std::string awardSprite;      // the item on the card; none on a random one
    std::string nameKey, descriptionKey;

    std::string ItemName() const;
    std::string ItemDescription() const;
};

struct OfferRewardElement {
    OfferRewardVisualData visual;
    OfferRewardData reward;
};

// What an offer gives this player: cards first, then resources. The contents are decided once, random cards included;
// only the amounts change.
class OfferReward {
public:
    static constexpr std::size_t maxCountRewardElements = 4;

    // `info` must outlive this.
    OfferReward(const OfferInfo& info, const OfferServices& services);

    const std::vector<OfferRewardElement>& Elements() const { return elements_; }
    Amount Stars() const;  // of all elements together
    // Updates the amounts from the player's income and items, and returns whether any has changed.
    bool Recalculate();

    static Amount CalculateDynamicStar(const DynamicResourceOffer& stars, int levelUpPrice);
    static Amount CalculateDynamicMoney(const DynamicResourceOffer& coins, std::uint64_t gpm, float coinPackFactor);
    static Amount CalculateDynamicCard(const DynamicCardOffer& cards, int cardLevelUpPrice, Amount held);
    static Amount CalculateUpdateCard(const UpgradableCardOffer& cards, int level);

private:
    using Formula = std::function<Amount()>;
    void AddCards(ResourceId cardId, std::function<Amount(const InventoryItem&)> count);
    void AddRandomCards(const RandomCardOffer& cards);
    void AddResources(const std::vector<ResourceOffer>& contents);
    void AddDynamicResources(const std::vector<DynamicResourceOffer>& contents);
    void AddResource(ResourceId resource, Formula count);
    void Add(OfferRewardElement element, ResourceId describedAs, Formula count);

    const OfferServices& services_;
    std::vector<OfferRewardElement> elements_;
    std::vector<Formula> formulas_;  // one for each element
};

}  // namespace mapwright
