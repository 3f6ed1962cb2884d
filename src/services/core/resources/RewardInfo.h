#pragma once
#include <optional>
#include <string>

#include "services/core/resources/Amount.h"
#include "services/core/resources/Rarity.h"

namespace mapwright {

enum class RewardCategory { Resource, Card, Chest };
// The families of cards. A random card stands for one card of the family before it. Stored by number.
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
    std::string cardIcon;          // of cards: the card without the picture on it
    std::string icon;              // the picture of the reward, or on its card
    std::optional<Rarity> rarity;  // of cards and chests
};

}  // namespace mapwright
