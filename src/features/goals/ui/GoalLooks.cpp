#include "features/goals/GoalKind.h"
#include "features/goals/ui/GoalKindViews.h"
#include "features/goals/ui/GoalWindowsTexts.h"

namespace mapwright {
namespace {

namespace Texts = Constants::Localization::GoalDescriptions;
using namespace GoalStrategy;
using Words = GoalWords;

constexpr std::string_view coin = "Assets/Pictures/Resources/coin.svg";
constexpr std::string_view coins = "Assets/Pictures/Resources/coin_stacks.svg";
constexpr std::string_view crystal = "Assets/Pictures/Resources/crystal.svg";
constexpr std::string_view star = "Assets/Pictures/Resources/star.svg";
constexpr std::string_view hex = "Assets/Pictures/Goals/open_hexes.svg";
constexpr std::string_view hexes = "Assets/Pictures/Goals/all_hexes.svg";
constexpr std::string_view sector = "Assets/Pictures/Goals/open_sectors.svg";
constexpr std::string_view newHouse = "Assets/Pictures/Goals/open_buildings.svg";
constexpr std::string_view betterHouse = "Assets/Pictures/Goals/upgrade_buildings.svg";
constexpr std::string_view calendar = "Assets/Pictures/Goals/calendar.svg";
constexpr std::string_view bag = "Assets/Pictures/Goals/purchase.svg";
constexpr std::string_view video = "Assets/Pictures/Goals/video.svg";
constexpr std::string_view cards = "Assets/Pictures/Icons/inventory_cards.svg";
constexpr std::string_view city = "Assets/Pictures/Buildings/city_3.svg";
constexpr std::string_view warehouse = "Assets/Pictures/Buildings/warehouse.svg";
constexpr std::string_view quest = "Assets/Pictures/Buildings/quest.svg";
constexpr std::string_view rocket = "Assets/Pictures/Buildings/rocket.svg";

constexpr std::pair<std::string_view, GoalLook> looks[] = {
    {ACCUMULATE_N_COINS, {Texts::ACCUMULATE_N_COINS, Words::N, coins}},
    {EARN_N_COIN, {Texts::EARN_N_COINS, Words::N, coin}},
    {EARN_N_CRYSTALS, {Texts::EARN_N_CRYSTALS, Words::N, crystal}},
    {EARN_N_STARS, {Texts::EARN_N_STARS, Words::N, star}},
    {SPEND_N_CRYSTALS, {Texts::SPEND_N_CRYSTALS, Words::N, crystal}},
    {SPEND_N_STARS, {Texts::SPEND_N_STARS, Words::N, star}},

    {OPEN_N_HEXES, {Texts::OPEN_N_HEXES, Words::N, hex}},
    {OPEN_ALL_HEXES, {Texts::OPEN_ALL_HEXES, Words::None, hexes}},
    {OPEN_ALL_HEXEX_IN_SECTOR, {Texts::OPEN_ALL_HEXES_IN_SECTOR, Words::N, hexes}},
    {OPEN_N_SECTORS, {Texts::OPEN_N_SECTORS, Words::N, sector}},
    {OPEN_ALL_SECTORS, {Texts::OPEN_ALL_SECTORS, Words::None, sector}},
    {OPEN_BUILDING, {Texts::OPEN_BUILDING, Words::Building}},
    {OPEN_N_BUILDINGS, {Texts::OPEN_N_BUILDINGS, Words::N, newHouse}},

    {RECEIVE_CITY_INCOME, {Texts::RECEIVE_CITY_INCOME, Words::N}},
    {SELL_RESOURCE_N_TIMES_TO_CITY, {Texts::SELL_RESOURCE, Words::NAndResource}},
    {CONNECT_BUILDINGS, {Texts::CONNECT_BUILDINGS, Words::TwoBuildings}},
    {SEND_TO_WAREHOUSE, {Texts::SEND_TO_WAREHOUSE, Words::N, warehouse}},
    {COMPLETE_N_QUESTS, {Texts::COMPLETE_N_QUESTS, Words::N, quest}},

    {LEVEL_UP_BUILDING, {Texts::LEVEL_UP_BUILDING, Words::BuildingAndN}},
    {UPGRADE_N_BUILDINGS, {Texts::UPGRADE_N_BUILDINGS, Words::N, betterHouse}},
    {UPGRADE_CITY_N_TIMES, {Texts::UPGRADE_CITY_N_TIMES, Words::N, city}},
    {UPGRADE_ALL_BUILDINGS_IN_N_SECTOR_TO_M_LEVEL, {Texts::UPGRADE_SECTOR, Words::NAndM, betterHouse}},
    {UPGRADE_INVENTORY_ITEM_TO_N_LEVEL, {Texts::UPGRADE_ITEM, Words::NAndItem}},
    {UPGRADE_ANY_INVENTORY_ITEM_N_TIMES, {Texts::UPGRADE_ANY_ITEM, Words::N, cards}},

    {COMPLETE_N_LEVELS, {Texts::COMPLETE_N_LEVELS, Words::N, rocket}},
    {MAKE_N_PURCHASE, {Texts::MAKE_N_PURCHASE, Words::N, bag}},
    {WATCH_REWARD_N_TIMES, {Texts::WATCH_REWARD_N_TIMES, Words::N, video}},
    {LOGIN_IN_GAME_N_TIMES, {Texts::LOGIN_IN_GAME_N_TIMES, Words::N, calendar}},
};

}  // namespace

void AddGoalLooks(Container& scene) {
    for (auto& [id, look] : looks) AddGoalLook(scene, id, look);
}

}  // namespace mapwright
