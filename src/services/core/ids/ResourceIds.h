#pragma once
#include <string_view>

#include "services/core/ids/ResourceId.h"

namespace mapwright {

// Currencies and packs of the main game.
namespace Constants::UserResource {
inline constexpr std::string_view COIN = "d515d5d33b3cf4192bafb7607333bae9";
inline constexpr std::string_view CRYSTAL = "04f06a15e4c6d4979b5ee02b1c0a8480";
inline constexpr std::string_view STAR = "73f98922e77293945a4e8304f67a532f";
inline constexpr std::string_view SKIP_TICKET = "d027c99b67954495db9cdccc0f86bb9a";
inline constexpr std::string_view NO_ADS = "3fae06e45d76d4c579ae313ddf8b296b";
inline constexpr std::string_view COIN_PACK_1 = "2ff93b16774eb43ada16144c78ab97d9";
inline constexpr std::string_view COIN_PACK_2 = "0a98faffab2e84361aacf5bc5c9bd8f3";
inline constexpr std::string_view COIN_PACK_3 = "c9841d9db9c7a4de693df5975cf835df";
inline constexpr std::string_view CITY_EXP = "aea4e2d6222484ea793f86d4b7a67ae3";
inline constexpr std::string_view DAILY_QUEST_COIN = "436ad88f33cf947718d02ec42e9cf461";
inline constexpr std::string_view WEEKLY_QUEST_COIN = "334b70d0b28654b9bbabce63125490bd";

bool IsCoin(ResourceId guid);  // the event's coins too
bool IsStar(ResourceId guid);  // the event's stars too
bool IsCrystal(ResourceId guid);
bool IsSkipTicket(ResourceId guid);
bool IsNoAds(ResourceId guid);
bool IsQuestCoin(ResourceId guid);
// True if the wallet holds the resource, false if storages on the map do.
bool IsGlobalResource(ResourceId guid);
}  // namespace Constants::UserResource

namespace Constants::UserResource::Hub {
inline constexpr std::string_view HAMMER = "de411263734814698a9dd6031394606c";
inline constexpr std::string_view SUMMONING_CRYSTAL = "1b568366c830845749bb4ed70f137f74";
inline constexpr std::string_view POTION = "b0ac3a276ac8c4bfd93f2ec397fb6990";

bool IsHammer(ResourceId guid);
bool IsSummoningCrystal(ResourceId guid);
bool IsPotion(ResourceId guid);
bool IsHubResource(ResourceId guid);
}  // namespace Constants::UserResource::Hub

namespace Constants::UserResource::LostTreasures {
inline constexpr std::string_view PICKAXE = "a932ea12ddf5e485aadc5ba2b846f2e5";
inline constexpr std::string_view MULTIPLIER = "4c0fe4a22e85f44f1a572e001c890b71";

bool IsPickaxe(ResourceId guid);
bool IsMultiplier(ResourceId guid);
bool IsLostTreasuresResource(ResourceId guid);
}  // namespace Constants::UserResource::LostTreasures

// Currencies and packs of the territory event.
namespace CtConstants::Resource {
inline constexpr std::string_view COIN = "6708159aa7d2243d7a866bcdc5318aa0";
inline constexpr std::string_view STAR = "247cd2e04faad4e62aa2783535e2b46b";
inline constexpr std::string_view BOOK = "777f9cd34fc4f4bda93f6e1351f96c50";
inline constexpr std::string_view ROYAL_MACHINE_TOKEN = "04ab0431ed7384e2d89bd3e71ba3d9b6";
inline constexpr std::string_view TOKEN_PACK_1 = "f8666050bd79946859937ac8cf6eca8b";
inline constexpr std::string_view TOKEN_PACK_2 = "1ef82b3d0d14e4a00a12a28d4cd508ad";
inline constexpr std::string_view TOKEN_PACK_3 = "0d43f3d296c904c33ba97f203067c0c9";

bool IsCoin(ResourceId guid);
bool IsStar(ResourceId guid);
bool IsBook(ResourceId guid);
bool IsRoyalMachineToken(ResourceId guid);
bool IsCtGlobalResource(ResourceId guid);
}  // namespace CtConstants::Resource

namespace Constants::Chest {
inline constexpr std::string_view COMMON_GUID = "f70c49bd854784597b82ef4f23dd2605";
inline constexpr std::string_view EPIC_GUID = "ed4f5bebcd0064dc6808eb92f563e1a3";

bool IsCommon(ResourceId guid);
bool IsEpic(ResourceId guid);
bool IsChest(ResourceId guid);
bool IsShopChest(std::string_view placement);
ResourceId GetChestGuid(bool isEpic);
}  // namespace Constants::Chest

// A random card stands for one card of its rarity, picked when the reward is granted.
namespace Constants::RandomItem {
inline constexpr std::string_view ITEM_COMMON = "800b1fe1800ea4eca8d9b7c921ad5fa4";
inline constexpr std::string_view ITEM_UNCOMMON = "5e0525114af274b62bc6989602b7b7a0";
inline constexpr std::string_view ITEM_RARE = "9157bd8818e81427aa9b6ec4eda94a4f";
inline constexpr std::string_view ITEM_EPIC = "49b26eb7428d24a409143acf86a7bdd3";
inline constexpr std::string_view ITEM_LEGENDARY = "e195f75e4364541a38fcb816afad48a8";
inline constexpr std::string_view ADVISOR_COMMON = "186f15138876140c7b0552502682468b";
inline constexpr std::string_view ADVISOR_UNCOMMON = "9b1204bc4c18548fbada68871ce28e17";
inline constexpr std::string_view ADVISOR_RARE = "8282545320e7242a892fb8efbb4cd431";
inline constexpr std::string_view ADVISOR_EPIC = "8211f07ab4f8e4cd8a283805c7251f15";
inline constexpr std::string_view ADVISOR_LEGENDARY = "fbfc14c9a26fa48f39a3b873162abab6";
inline constexpr std::string_view CT_ADVISOR_COMMON = "fcfd9ced25f2d42bdab0127ac6025717";
inline constexpr std::string_view CT_ADVISOR_UNCOMMON = "e91cc7b5c46714ba0ab00ffb153c6ffe";
inline constexpr std::string_view CT_ADVISOR_RARE = "93f711bf736b346b9a617a891545d2e9";
inline constexpr std::string_view CT_ADVISOR_EPIC = "3d25aa5d77081442eb7955cac006004a";
inline constexpr std::string_view CT_ADVISOR_LEGENDARY = "1fd4379e143fa45709da0c9954ff1113";

bool IsRandomArtifact(ResourceId guid);
bool IsRandomAdvisor(ResourceId guid);
bool IsRandomCtAdvisor(ResourceId guid);
bool IsRandomItem(ResourceId guid);
}  // namespace Constants::RandomItem

// Tags that show a picture inside a text.
namespace Constants::Icons {
inline constexpr std::string_view COIN = "<sprite name=coin>";
inline constexpr std::string_view CRYSTAL = "<sprite name=crystal>";
inline constexpr std::string_view STAR = "<sprite name=star>";
inline constexpr std::string_view SKIP_TICKET = "<sprite name=skipTicket>";
inline constexpr std::string_view ADS = "<sprite name=ads>";
inline constexpr std::string_view FREE_ADS = "<sprite name=free>";
inline constexpr std::string_view FREE_ADS_ORANGE = "<sprite name=free_orange>";
inline constexpr std::string_view CT_COIN = "<sprite name=ct_coin>";
inline constexpr std::string_view CT_BOOK = "<sprite name=ct_book>";
inline constexpr std::string_view CT_ROYAL_MACHINE_TOKEN = "<sprite name=ct_sm_token>";
inline constexpr std::string_view HUB_HAMMER = "<sprite name=hub_hammer>";
inline constexpr std::string_view HUB_POTION = "<sprite name=hub_potion>";
inline constexpr std::string_view ADVISOR_RANDOM = "<sprite name=advisor_random>";
inline constexpr std::string_view INVENTORY_LOCK = "<sprite name=inventoryLock>";
inline constexpr std::string_view DEFENDER = "<sprite name=defender>";
inline constexpr std::string_view CARDS_BAG = "<sprite name=cardsBag>";
inline constexpr std::string_view INVENTORY_CARDS = "<sprite name=inventory_cards>";
inline constexpr std::string_view TIMER = "<sprite name=timer_icon>";
inline constexpr std::string_view SPEED = "<sprite name=speed_icon>";

// Returns the coin's picture for a resource that has none.
std::string_view GetIconForResource(ResourceId resource);
std::string_view GetIconForRandomCard(bool isAdvisor);
}  // namespace Constants::Icons

}  // namespace mapwright
