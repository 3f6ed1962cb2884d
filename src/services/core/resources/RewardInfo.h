#pragma once
#include <optional>
#include <string>

#include "services/core/resources/Amount.h"
#include "services/core/resources/Rarity.h"

namespace mapwright {

enum class RewardCategory { Resource, Card, Chest };
// The families of cards; each has random cards that stand for one of them. Stored by number.
enum class CardSubtype { Item, RandomItem, AdvisorCt, AdvisorCtRandom, AdvisorHub, AdvisorHubRandom };

namespace RewardTypeExtensions {
constexpr bool IsRandom(CardSubtype subtype) {
    return subtype == CardSubtype::RandomItem || subtype == CardSubtype::AdvisorCtRandom ||
           subtype == CardSubtype::AdvisorHubRandom;
}
constexpr bool IsAdvisor(CardSubtype subtype) { return subtype >= CardSubtype::AdvisorCt; }
}  // namespace RewardTypeExtensions

// How a reward is shown. Pictures are named by address.
struct RewardInfo {
    RewardCategory category = RewardCategory::Resource;
    CardSubtype subtype = CardSubtype::Item;  // of cards
    Amount amount = 0;
    std::string cardIcon;          // of cards: what the card itself looks like
    std::string icon;              // of what it holds
    std::optional<Rarity> rarity;  // of cards and chests
};

}  // namespace mapwright
