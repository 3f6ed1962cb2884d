#include "services/core/resources/KnownResources.h"

#include <unordered_map>

#include "engine/data/Slips.h"
#include "services/core/ids/AnalyticsNames.h"
#include "services/core/ids/ResourceIds.h"
#include "services/core/texts/LocalizationKeys.h"

namespace mapwright {
namespace {

using namespace Constants;
namespace ChestPopup = Constants::Localization::ChestPopup;
namespace NoAds = Constants::Localization::NoAds;
namespace RandomCard = Constants::Localization::RandomCard;
namespace CtResource = CtConstants::Resource;
using Kind = ResourceKind;

constexpr KnownResource knownResources[] = {
    // The wallet keeps its currencies in this order.
    {UserResource::COIN, "currency_coins", Kind::Coin, Icons::COIN},
    {UserResource::CRYSTAL, "currency_crystals", Kind::Crystal, Icons::CRYSTAL, NoAds::NO_ADS_CRYSTALS},
    {UserResource::SKIP_TICKET, "currency_skip_ticket", Kind::SkipTicket, {}, NoAds::NO_ADS_SKIP_TICKETS},
    {UserResource::STAR, "currency_stars", Kind::Star, Icons::STAR, ChestPopup::STAR},
    {UserResource::COIN_PACK_1, "mapwright_coin_pack1", Kind::CoinPack, {}, ChestPopup::COIN_PACK_1},
    {UserResource::COIN_PACK_2, "mapwright_coin_pack2", Kind::CoinPack, {}, ChestPopup::COIN_PACK_2},
    {UserResource::COIN_PACK_3, "mapwright_coin_pack3", Kind::CoinPack, {}, ChestPopup::COIN_PACK_3},
    {UserResource::NO_ADS, "", Kind::NoAds},
    {UserResource::DAILY_QUEST_COIN, "currency_daily_quest_coin", Kind::QuestCoin},
    {UserResource::WEEKLY_QUEST_COIN, "currency_weekly_quest_coin", Kind::QuestCoin},
    {CtResource::COIN, "ct_currency_coins", Kind::EventCoin, Icons::CT_COIN},
    {CtResource::STAR, "ct_currency_stars", Kind::EventStar},
    {CtResource::BOOK, "ct_currency_book", Kind::EventBook, Icons::CT_BOOK},
    {CtResource::ROYAL_MACHINE_TOKEN, "ct_currency_roulette_token", Kind::EventToken, Icons::CT_ROYAL_MACHINE_TOKEN},
    {CtResource::TOKEN_PACK_1, "mapwright_ct_roulette_token_free_pack", Kind::EventTokenPack},
    {CtResource::TOKEN_PACK_2, "mapwright_ct_roulette_token_pack1", Kind::EventTokenPack},
    {CtResource::TOKEN_PACK_3, "mapwright_ct_roulette_token_pack2", Kind::EventTokenPack},
    {UserResource::LostTreasures::PICKAXE, "currency_pickaxe", Kind::Pickaxe, "<sprite name=pickaxe>"},
    {UserResource::LostTreasures::MULTIPLIER, "", Kind::Multiplier},
    {UserResource::Hub::HAMMER, "currency_hammer", Kind::Hammer, Icons::HUB_HAMMER},
    {UserResource::Hub::SUMMONING_CRYSTAL, "summoning_crystal", Kind::SummoningCrystal,
     "<sprite name=summoning_crystal>"},
    {UserResource::Hub::POTION, "currency_elixir", Kind::Potion, Icons::HUB_POTION},
    {UserResource::CITY_EXP, "", Kind::CityExperience},
    {"b91b0bbedbbc7ea7544765d5fbfbf958", "resource_tree", Kind::Goods},
    {"f69c92cbe645985f9248684381294aff", "resource_logs", Kind::Goods},
    {"d0b2e0936167ec0270cf1e8f96c7f55b", "resource_boards", Kind::Goods},
    {"e70cdc47c724dfa0a13de15fb7999980", "resource_iron_ore", Kind::Goods},
    {"5e88f20e08754502e023404c9cfdf060", "resource_iron", Kind::Goods},
    {"9c0ebd52858915c8be69d1c062be0970", "resource_iron_bullion", Kind::Goods},
    {"62aea8b4b405041c6cca87547e1e4186", "resource_fish", Kind::Goods},
    {"8f08344562eb5f9de9cd1ca9215d2368", "resource_fish_filet", Kind::Goods},
    {"3db159a3bbc9c32b07c22090af42d7f7", "resource_sushi", Kind::Goods},
    {"f183b9cfb75814afb8ecb709b9b4f961", "resource_wheat", Kind::Goods},
    {"81bb09579f81ede9b7fe7365a3cacb9d", "resource_flour", Kind::Goods},
    {"3db11b8e1a68363408b150ffa8e493f7", "resource_bread", Kind::Goods},
    {"32bd009a03a3c41c4713d94e61b955a5", "resource_basket_of_wool", Kind::Goods},
    {"a777ac0ae77e8d9627b40cd1810807bc", "resource_thread", Kind::Goods},
    {"609daa1d70496271f9b7e129a994a3cd", "resource_fabric", Kind::Goods},
    {"8249c7c402364c31feb75c4c7bdfe14a", "resource_oil_barrel", Kind::Goods},
    {"916aac5fc550a09dfcd072aa3cd3d0c0", "resource_rubber", Kind::Goods},
    {"aa7cf3277231197834fb87d1c20d6270", "resource_tire", Kind::Goods},
    {"4abb3228e2b4ced55dd89ce7e4752180", "resource_gold_ore", Kind::Goods},
    {"151fd2cf60736ba07c78d420b39aae90", "resource_gold", Kind::Goods},
    {"a02cefbf7b1c0bde2e4af6a3413778e0", "resource_gold_bullion", Kind::Goods},
    {"6ef0dfd428f99913ac17b3edf83325bd", "resource_clay", Kind::Goods},
    {"eaefe4c8fd5336ede304405e04138258", "resource_clay_cube", Kind::Goods},
    {"b91546ec86375fef9ee3b5c57945edf3", "resource_clay_pot", Kind::Goods},
    {"e75a4b42550f3f38016f9ee5cc578844", "resource_cocoa_small_tree", Kind::Goods},
    {"633c07b925cb31f6bb401b7a65374dc4", "resource_cocoa_bean", Kind::Goods},
    {"b39fd4a80a722643d03630b957a0c9a2", "resource_chocolate", Kind::Goods},
    {"14a9ac6bf8c54af2f9c44f2151b11582", "resource_emerald_ore", Kind::Goods},
    {"7c07c5d008f7c7fa213135eb72c25e02", "resource_emerald", Kind::Goods},
    {"8f9344d6a941fad8e0efd2ac372a501a", "resource_treated_emerald", Kind::Goods},
    {"de7663c146b6bff48e6d60aa85c9a258", "resource_armchair", Kind::Goods},
    {"3dc3b1bd24e36291260cfc375f7bd11d", "resource_car", Kind::Goods},
    {"480430874a55e2ba1cedeec450d0a5f1", "resource_dish", Kind::Goods},
    {"e63891f89d5b760712f5fbcdd0443b9d", "resource_sponge_cake", Kind::Goods},
    {"48662987ca3795028df1e3d668fc6861", "resource_necklace", Kind::Goods},
    {"05c049b6de537dc91a3f1a30f33e7e6f", "resource_coal", Kind::Goods},
    {"c9996ab0e3d11c607647f5e8a049f0d0", "resource_soot", Kind::Goods},
    {"e1b59209c112bd9f3f4c812ed23b62a5", "resource_ink", Kind::Goods},
    {"597ff2e137b302c9f9217aac6642be71", "resource_cellulose", Kind::Goods},
    {"db61d0fcda9ed886e2132cda4f55683b", "resource_paper", Kind::Goods},
    {"db1a2ea6eeeb8d4e4a9523f720a9b94c", "resource_notebook", Kind::Goods},
    {"43106af87f886df9b3bae4138d417e3e", "resource_book", Kind::Goods},
    {"da55f3b6bf3b3762759efe6c306421d9", "resource_sand", Kind::Goods},
    {"efd2a455515b24b20e2fa5ad215d9eaa", "resource_glass_breaker", Kind::Goods},
    {"8a04d1baca01776f77e2cf0ca8d6b5bd", "resource_glass", Kind::Goods},
    {"aa9629ebe66527a871d171f749be0780", "resource_bucket_of_milk", Kind::Goods},
    {"0e72d06df6e7f8ba1cfea45474a6baad", "resource_bottle_of_milk", Kind::Goods},
    {"4bbbeb178be64e11f5ed020e1deb8054", "resource_cheese", Kind::Goods},
    {"e1bfd0b83e927387c61a3c9a83b44883", "resource_cane", Kind::Goods},
    {"9082fa0bfd1effebc8d6ba88c7c874ce", "resource_sugar", Kind::Goods},
    {"d6c088d60c45c3d5df7ce48ce93eaec7", "resource_syrup", Kind::Goods},
    {"51a5ac8443e75ebb04e9af005eae470c", "resource_pizza", Kind::Goods},
    {"0937fef4020abb3767a8f1cf3eda8995", "resource_beverage", Kind::Goods},
    {"01bc34e311319ac938aa5fb58cb0fa5e", "resource_dough", Kind::Goods},
    {"c3b4d8d2861d37609cab7e81deef9542", "forest", Kind::Building},
    {"2a41f4f9e02e284df6df035247a77e29", "sawmill", Kind::Building},
    {"ec72cd26ce8aab653ff736c173dcfc29", "wood_plant", Kind::Building},
    {"193abbbdb0bbbb4eacdc1d4fa26751d3", "iron_mine", Kind::Building},
    {"d939defff976b020ceca8ad0f7228024", "iron_crusher", Kind::Building},
    {"29a0cde96ac0368e61f67e0e25a22dfb", "iron_machine", Kind::Building},
    {"954f3d129a02c63000bd9b15206d534a", "ice_hole", Kind::Building},
    {"dc889ee28f4156cbc3f892f0dfd7058c", "fish_factory", Kind::Building},
    {"f3feb0dedb9d85971c95d433827972e9", "sushi_house", Kind::Building},
    {"33fad75539c7eeb99c5ec0bf132563c3", "wheat_field", Kind::Building},
    {"3069f74f1484fefe788c5dfee853c144", "mill", Kind::Building},
    {"c52465b4ee1802768a328dadc43e726b", "flour_factory", Kind::Building},
    {"10be532d21c37b260688e14c77845bf7", "sheep_building", Kind::Building},
    {"adc7f78ae8c8dd382925934fd46949bc", "thread_building", Kind::Building},
    {"8be05bf5260b68a44e9c8bc68074e244", "fabric_building", Kind::Building},
    {"a6706a9d8534e0e819a9b5ad98844482", "oil_rig", Kind::Building},
    {"203166bc99fbb00621e851e538f7a523", "rubber_factory", Kind::Building},
    {"04151e7ce1a55582f8143b3a492f4505", "tire_machine", Kind::Building},
    {"fd9453a932d7ec8637dd3e1c745ccd23", "gold_mine", Kind::Building},
    {"0fc4f5b05b32cf62dc16f97a56f3d0c4", "gold_crusher", Kind::Building},
    {"d3dbcb2cad632edd72296ebd96cf0980", "gold_machine", Kind::Building},
    {"bbed2595166909db0b94455d67f2a11a", "warehouse", Kind::Building},
    {"efb5baf63ce0b607398055fe6f550e3a", "city", Kind::Building},
    {"7d90128097fe24e81c13da9434bdca74", "quest", Kind::Building},
    {"06205c2ca3307a86022ef3bc5900c63c", "rocket", Kind::Building},
    {"bd6e0953c4f7e1de111a1eb18c768e08", "clay_excavator", Kind::Building},
    {"cd7c1b865f2242ede9d5a4615e5f6fbf", "clay_molding_factory", Kind::Building},
    {"cf0e2f88b2ba02e69419d8473edcccd3", "clay_pot_house", Kind::Building},
    {"8b539431fa1f2e510cf37163d7a7bb32", "cocoa_trees", Kind::Building},
    {"d791cd2cf2d991613b4388f1a2346a26", "sorting_machine", Kind::Building},
    {"79ea9dbe2117816273b544d722870c32", "cocoa_factory", Kind::Building},
    {"98911a1831e01a1e323b6b72dfaeb66a", "emerald_mine", Kind::Building},
    {"88126525e9241298f9880b08861c4781", "emerald_conveyor", Kind::Building},
    {"655a4084f5ebc23025c019afd54d64e6", "emerald_grinder", Kind::Building},
    {"4dfead8c2d280c81d6c118e692a01880", "chair_workshop", Kind::Building},
    {"23e0187ebb1865de4a76b92151e89883", "car_factory", Kind::Building},
    {"da6c3594eeba14d2445710a783082d3a", "restaurant", Kind::Building},
    {"c8032a3395e5865227be010147e26ef2", "confectionery", Kind::Building},
    {"7849c09fad2cad07183d74d318156069", "jewelry_shop", Kind::Building},
    {"609ed41203d86cd5ee855754277aa53f", "ship_port", Kind::Building},
    {"8474d9d24697b501d0b0d93ba507c4c6", "coal_mine", Kind::Building},
    {"e3a86638c1cc28d01c4f7d2d783b032e", "soot_silo", Kind::Building},
    {"2dc0e99e870518e21a98b5aff1a79938", "ink_factory", Kind::Building},
    {"1f7e3f115f9482e0cd2668e784b464ce", "oak_tree", Kind::Building},
    {"52c210673ab9ee80a68f4fc1ee2711b9", "paper_factory", Kind::Building},
    {"db3d02e416149595aa68d7c03837d895", "notebook_factory", Kind::Building},
    {"3b13836be8e83a4fe6f639633d1223b2", "book_store", Kind::Building},
    {"3fa58378f81f86c6abf79966ba6002f0", "sugarcane_farm", Kind::Building},
    {"efa9a456950debb06c13caabfaa0504a", "sugar_factory", Kind::Building},
    {"4b918c6b307b122352beac1295404178", "syrup_factory", Kind::Building},
    {"d4154c694c0a008a16aadd2cdbe7a54f", "cow_farm", Kind::Building},
    {"c58597e5b6e6ab2618b0315ad0bde85a", "milk_factory", Kind::Building},
    {"7cfb1cd2510471865c88fe97183ba4a6", "cheese_factory", Kind::Building},
    {"e1a738dc71b16c4caf4ddf469cddabcf", "glass_sand_factory", Kind::Building},
    {"2c07f5a9751688605ce5fbeb4bd5d21d", "glass_factory", Kind::Building},
    {"88818dc82eab574ee4ae9454e5f7b405", "cocktail_glass_factory", Kind::Building},
    {"5e243c352ca3109a482fd607ecea1903", "pizzeria", Kind::Building},
    {"90f7e8a6e157544e0deeca402ae017b8", "cocktail_bar", Kind::Building},
    {"ee90a58e6af0e3561c484220bae69b24", "dough_factory", Kind::Building},
    {"f0986a6ce410805d4516800b1bfda641", "railroad_station", Kind::Building},
    {"84ab48c3e9cb9f33d85d71a169e45d5f", "railroad_tunnel", Kind::Building},
    {"railroad", "railroad", Kind::Building},
    {"mountains", "mountains", Kind::Building},
    {"village", "village", Kind::Building},
    {"8f30374f062c37c8a37831d8b44cce5f", "item_saw", Kind::ItemCard},
    {"35ed3729a13103c8bc2cc3cf6b442dd6", "item_iron_hammer", Kind::ItemCard},
    {"c46cb4ed5699ec0afc44b350ba36d4f3", "item_fishing_rod", Kind::ItemCard},
    {"010e5a524381662f8e246bff10300c4a", "item_sickle", Kind::ItemCard},
    {"2fb14b3fbfeef973e9ea6905d517c47a", "item_sheep", Kind::ItemCard},
    {"3cb02f3dcd759b095148f0fde69f574d", "item_gas_tank", Kind::ItemCard},
    {"4ffec140f9bb7a81dc1ccba192580426", "item_golden_hammer", Kind::ItemCard},
    {"cbcc53f1e262e814d0b746f7f9b10615", "item_potters_wheel", Kind::ItemCard},
    {"4b4aa6ff26c45b83a24e95e2889b603c", "item_corolla", Kind::ItemCard},
    {"fa30eaa40e736faa994a0065deebb8e0", "item_monocular", Kind::ItemCard},
    {"2017bde7daa300a18edac92601d96478", "item_racing_gloves", Kind::ItemCard},
    {"0d78f20351e97f9a53ba68af97c61797", "item_confectionery_package", Kind::ItemCard},
    {"baffc880832e213d6d401b1f1b94a77e", "item_chefs_knife", Kind::ItemCard},
    {"69c0aeea0c836252547da6a2b59cbbdd", "item_scissors", Kind::ItemCard},
    {"d1756710acf1240249cbf8c32c811a49", "item_flask", Kind::ItemCard},
    {"61718b76c20a31fea6431b958c477746", "item_fountain_pen", Kind::ItemCard},
    {"4509fda3e60682dc0bcf65b0fa3948bc", "item_necklace_box", Kind::ItemCard},
    {"9a8e4c540f87e55a6f9cac280d8cd25d", "item_chisel", Kind::ItemCard},
    {"2f4d0d29a58240673865b2c508371723", "item_investor_tool", Kind::ItemCard},
    {"b79b5d2f5666599d895b719f7e374bbd", "item_remote_controller", Kind::ItemCard},
    {"b880a3cede33dccb6940303695ad5945", "item_money_box", Kind::ItemCard},
    {"64063a916bb16ad55dd4e799a35e39b0", "item_tv", Kind::ItemCard},
    {"cea077457e6bfbcad89617cd4d56cf18", "item_investor_bag", Kind::ItemCard},
    {"a4be7356121990ef2bd9519e01cb3cf1", "item_backpack", Kind::ItemCard},
    {"7b5fa1757d7258c6f1d9e4ca189dbc32", "item_coins_clock", Kind::ItemCard},
    {"53a2596fa43b8fdbb7a779f9eb60e966", "item_stars_clock", Kind::ItemCard},
    {"caa3acd9d3b67f73947831d3fa59f279", "item_academic_cap", Kind::ItemCard},
    {"d58ef53b893483dd0dcc0253f8f59652", "item_card_bag", Kind::ItemCard},
    {"1b150aceefb66183a1a05c82afcc231b", "item_milk_can", Kind::ItemCard},
    {"104237c841d7735dc78403e9cd26c4d9", "item_shears", Kind::ItemCard},
    {"96ee743f7ac441c44835dc385f30e9e3", "item_pizza_cutter", Kind::ItemCard},
    {"fbfa410ddb89173d57bac794be2226e4", "item_burner", Kind::ItemCard},
    {"003bce6f0f475d7b7338d7082bf5c046", "item_shaker", Kind::ItemCard},
    {RandomItem::ITEM_COMMON, "item_random_common", Kind::RandomArtifact, {}, RandomCard::ITEM_COMMON, Rarity::Common},
    {RandomItem::ITEM_UNCOMMON,
     "item_random_uncommon",
     Kind::RandomArtifact,
     {},
     RandomCard::ITEM_UNCOMMON,
     Rarity::Uncommon},
    {RandomItem::ITEM_RARE, "item_random_rare", Kind::RandomArtifact, {}, RandomCard::ITEM_RARE, Rarity::Rare},
    {RandomItem::ITEM_EPIC, "item_random_epic", Kind::RandomArtifact, {}, RandomCard::ITEM_EPIC, Rarity::Epic},
    {RandomItem::ITEM_LEGENDARY,
     "item_random_legendary",
     Kind::RandomArtifact,
     {},
     RandomCard::ITEM_LEGENDARY,
     Rarity::Legendary},
    {RandomItem::ADVISOR_COMMON,
     "advisor_random_common",
     Kind::RandomAdvisor,
     {},
     "random_advisor_common",
     Rarity::Common},
    {RandomItem::ADVISOR_UNCOMMON,
     "advisor_random_uncommon",
     Kind::RandomAdvisor,
     {},
     "random_advisor_uncommon",
     Rarity::Uncommon},
    {RandomItem::ADVISOR_RARE, "advisor_random_rare", Kind::RandomAdvisor, {}, "random_advisor_rare", Rarity::Rare},
    {RandomItem::ADVISOR_EPIC, "advisor_random_epic", Kind::RandomAdvisor, {}, "random_advisor_epic", Rarity::Epic},
    {RandomItem::ADVISOR_LEGENDARY,
     "advisor_random_legendary",
     Kind::RandomAdvisor,
     {},
     "random_advisor_legendary",
     Rarity::Legendary},
    {RandomItem::CT_ADVISOR_COMMON,
     "ct_advisor_random_common",
     Kind::RandomEventAdvisor,
     {},
     "random_advisor_common",
     Rarity::Common},
    {RandomItem::CT_ADVISOR_UNCOMMON,
     "ct_advisor_random_uncommon",
     Kind::RandomEventAdvisor,
     {},
     "random_advisor_uncommon",
     Rarity::Uncommon},
    {RandomItem::CT_ADVISOR_RARE,
     "ct_advisor_random_rare",
     Kind::RandomEventAdvisor,
     {},
     "random_advisor_rare",
     Rarity::Rare},
    {RandomItem::CT_ADVISOR_EPIC,
     "ct_advisor_random_epic",
     Kind::RandomEventAdvisor,
     {},
     "random_advisor_epic",
     Rarity::Epic},
    {RandomItem::CT_ADVISOR_LEGENDARY,
     "ct_advisor_random_legendary",
     Kind::RandomEventAdvisor,
     {},
     "random_advisor_legendary",
     Rarity::Legendary},
    {Chest::COMMON_GUID, "common_chest", Kind::Chest},
    {Chest::EPIC_GUID, "epic_chest", Kind::Chest},
    {"7b96ccc41a300d5c2f1e624d1ca278f4", "advisor_patrick", Kind::Advisor},
    {"c1cdeccc3a3e6f7224f45a49aced3dd9", "advisor_finn", Kind::Advisor},
    {"5b8d2b008ef5c5cb05230deaec19c13e", "advisor_carol", Kind::Advisor},
    {"af1cd8e92cc985a591051362a0565652", "advisor_diego", Kind::Advisor},
    {"160bdabd3689f9c77af72038c1c16d3b", "advisor_minato", Kind::Advisor},
    {"5358ee56edb4c77a5cb6a4d75655a286", "advisor_sara", Kind::Advisor},
    {"0a7adb2e2c5f47a5533f9d3bbf48763e", "advisor_niko", Kind::Advisor},
    {"09c677b439a53f370f5d238037a8e9ae", "advisor_musketeer", Kind::Advisor},
    {"5b8b20c17b122c6712559ba283ddabcb", "advisor_scientist", Kind::Advisor},
    {"85a0a9ef4b39f6767c946abfca58c341", "advisor_composer", Kind::Advisor},
    {"d86df8e287bbd19daa55a00fd3ede2fa", "advisor_scribe", Kind::Advisor},
    {"d1105e776234d132848771de48cec95c", "advisor_empress", Kind::Advisor},
    {"d928c2ee9c6d957c682cb4f9801a3813", "advisor_halberdier", Kind::Advisor},
    {"6c499a4ed6f5c673bd965bcd50876946", "advisor_king", Kind::Advisor},
    {"64f2dd0d8f72bc772f3d1f7b0f06900a", "advisor_pharaoh", Kind::Advisor},
    {"c6bf6cbdc77dd3ae7683e4622942434e", "advisor_dealer", Kind::Advisor},
    {"1468be943ed2a45c812b41f2e0e688dd", "advisor_spartan", Kind::Advisor},
    {"83cafa9c91e34605656ba52c92533d8b", "advisor_alchemist", Kind::Advisor},
    {"cea806c07364e961e70a2fe500cee8cf", "advisor_politician", Kind::Advisor},
    {"3616e6d504703d00dab27a75d7b4e2c2", "advisor_snow_queen", Kind::Advisor},
    {"5537bd1dd4ce0418c9ab23096612507d", "advisor_monk", Kind::Advisor},
    {"36d878b7de8d8daa02fd44154dd32f04", "advisor_druid", Kind::Advisor},
    {"1458ffd2e878da7eba59801464104fe7", "advisor_guard", Kind::Advisor},
    {"e80de48e64694839d79706752969047c", "advisor_chieftain", Kind::Advisor},
    {"696fcc61691533966685a6f88b20114b", "advisor_roman", Kind::Advisor},
};

template <class Column>
auto IndexBy(Column column) {
    std::unordered_map<std::string_view, const KnownResource*> index;
    for (auto& known : knownResources) index.emplace(known.*column, &known);
    return index;
}

const KnownResource* FindIn(const std::unordered_map<std::string_view, const KnownResource*>& index,
                            std::string_view text) {
    auto found = index.find(text);
    return text.empty() || found == index.end() ? nullptr : found->second;
}

bool IsAmong(ResourceId guid, Kind first, Kind last) {
    auto kind = KindOf(guid);
    return kind >= first && kind <= last;
}

}  // namespace

std::span<const KnownResource> AllKnownResources() { return knownResources; }

const KnownResource* FindKnownResource(ResourceId guid) {
    static const auto byId = IndexBy(&KnownResource::id);
    return FindIn(byId, guid.Text());
}

ResourceKind KindOf(ResourceId guid) {
    auto known = FindKnownResource(guid);
    return known ? known->kind : Kind::Unknown;
}

std::string_view IdToGuidConverter::GetGuid(std::string_view jsonId) {
    static const auto byReadableId = IndexBy(&KnownResource::readableId);
    auto known = FindIn(byReadableId, jsonId);
    return known ? known->id : jsonId;
}

std::string_view ReadableIds::FromReadable(std::string_view text) {
    const auto guid = IdToGuidConverter::GetGuid(text);
    if (Slips::AreSought() && guid == text && !FindKnownResource(guid)) Slips::NoteUnknown(text);
    return guid;
}

std::string_view IdToGuidConverter::GetId(ResourceId guid) {
    auto known = FindKnownResource(guid);
    return known && !known->readableId.empty() ? known->readableId : guid.Text();
}

std::optional<Rarity> ToRarity(ResourceId guid) {
    auto known = FindKnownResource(guid);
    return known ? known->rarity : std::nullopt;
}

namespace Constants {

bool UserResource::IsCoin(ResourceId guid) { return guid == COIN || guid == CtResource::COIN; }
bool UserResource::IsStar(ResourceId guid) { return guid == STAR || guid == CtResource::STAR; }
bool UserResource::IsCrystal(ResourceId guid) { return guid == CRYSTAL; }
bool UserResource::IsSkipTicket(ResourceId guid) { return guid == SKIP_TICKET; }
bool UserResource::IsNoAds(ResourceId guid) { return guid == NO_ADS; }
bool UserResource::IsQuestCoin(ResourceId guid) { return KindOf(guid) == Kind::QuestCoin; }
bool UserResource::IsGlobalResource(ResourceId guid) { return IsAmong(guid, Kind::Coin, Kind::EventTokenPack); }

bool UserResource::Hub::IsHammer(ResourceId guid) { return guid == HAMMER; }
bool UserResource::Hub::IsSummoningCrystal(ResourceId guid) { return guid == SUMMONING_CRYSTAL; }
bool UserResource::Hub::IsPotion(ResourceId guid) { return guid == POTION; }
bool UserResource::Hub::IsHubResource(ResourceId guid) { return IsAmong(guid, Kind::Hammer, Kind::Potion); }

bool UserResource::LostTreasures::IsPickaxe(ResourceId guid) { return guid == PICKAXE; }
bool UserResource::LostTreasures::IsMultiplier(ResourceId guid) { return guid == MULTIPLIER; }
bool UserResource::LostTreasures::IsLostTreasuresResource(ResourceId guid) {
    return IsPickaxe(guid) || IsMultiplier(guid);
}

bool Chest::IsCommon(ResourceId guid) { return guid == COMMON_GUID; }
bool Chest::IsEpic(ResourceId guid) { return guid == EPIC_GUID; }
bool Chest::IsChest(ResourceId guid) { return KindOf(guid) == Kind::Chest; }
bool Chest::IsShopChest(std::string_view placement) { return placement == Analytics::Events::CHEST_SHOP; }
ResourceId Chest::GetChestGuid(bool isEpic) { return isEpic ? EPIC_GUID : COMMON_GUID; }

bool RandomItem::IsRandomArtifact(ResourceId guid) { return KindOf(guid) == Kind::RandomArtifact; }
bool RandomItem::IsRandomAdvisor(ResourceId guid) { return KindOf(guid) == Kind::RandomAdvisor; }
bool RandomItem::IsRandomCtAdvisor(ResourceId guid) { return KindOf(guid) == Kind::RandomEventAdvisor; }
bool RandomItem::IsRandomItem(ResourceId guid) { return IsAmong(guid, Kind::RandomArtifact, Kind::RandomEventAdvisor); }

std::string_view Icons::GetIconForResource(ResourceId resource) {
    auto known = FindKnownResource(resource);
    return known && !known->icon.empty() ? known->icon : COIN;
}
std::string_view Icons::GetIconForRandomCard(bool isAdvisor) { return isAdvisor ? ADVISOR_RANDOM : "?"; }

std::string_view Localization::ChestPopup::GetKeyForResource(ResourceId guid) {
    auto known = FindKnownResource(guid);
    return known && UserResource::IsGlobalResource(guid) && !known->nameKey.empty() ? known->nameKey : RESOURCE;
}

std::string_view Localization::RandomCard::GetKeyForRandomCard(ResourceId guid) {
    return Constants::RandomItem::IsRandomItem(guid) ? FindKnownResource(guid)->nameKey : guid.Text();
}

}  // namespace Constants

bool CtResource::IsCoin(ResourceId guid) { return guid == COIN; }
bool CtResource::IsStar(ResourceId guid) { return guid == STAR; }
bool CtResource::IsBook(ResourceId guid) { return guid == BOOK; }
bool CtResource::IsRoyalMachineToken(ResourceId guid) { return guid == ROYAL_MACHINE_TOKEN; }
bool CtResource::IsCtGlobalResource(ResourceId guid) { return IsAmong(guid, Kind::EventCoin, Kind::EventTokenPack); }

}  // namespace mapwright
