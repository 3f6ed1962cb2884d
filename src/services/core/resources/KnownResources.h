#pragma once
#include <optional>
#include <span>
#include <string_view>

#include "services/core/ids/ResourceId.h"
#include "services/core/resources/Rarity.h"

namespace mapwright {

// Kinds of resources that the code knows by id. Their order matters: the wallet holds all from Coin to EventTokenPack.
enum class ResourceKind {
    Unknown,
    Coin,
    Star,
    Crystal,
    SkipTicket,
    NoAds,
    CoinPack,
    QuestCoin,
    Hammer,
    SummoningCrystal,
    Potion,
    Pickaxe,
    Multiplier,
    EventCoin,
    EventStar,
    EventBook,
    EventToken,
    EventTokenPack,
    CityExperience,
    Goods,
    Building,
    ItemCard,
    Advisor,
    Chest,
    RandomArtifact,
    RandomAdvisor,
    RandomEventAdvisor,
};

struct KnownResource {
    std::string_view id;
    std::string_view readableId;  // the name that people write in content files
    ResourceKind kind;
    std::string_view icon;  // the tag that shows its picture in a text
    std::string_view nameKey;
    std::optional<Rarity> rarity;  // of the card that a random card stands for
};

std::span<const KnownResource> AllKnownResources();
const KnownResource* FindKnownResource(ResourceId guid);
ResourceKind KindOf(ResourceId guid);

// Convert between resource ids and the readable ids that content files use, such as "currency_coins". A text that the
// table lacks is returned unchanged.
namespace IdToGuidConverter {
std::string_view GetGuid(std::string_view jsonId);
std::string_view GetId(ResourceId guid);
}  // namespace IdToGuidConverter

// Returns the rarity of a random card, and nothing for any other id.
std::optional<Rarity> ToRarity(ResourceId guid);

}  // namespace mapwright
