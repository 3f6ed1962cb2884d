#include <array>
#include <span>

#include "engine/base/Log.h"
#include "services/core/ids/SaveIds.h"
#include "services/core/resources/Amount.h"
#include "services/persistence/migrations/MigrationSteps.h"
#include "services/persistence/migrations/OldGoals.h"
#include "services/persistence/migrations/OldLevels.h"

namespace mapwright {
namespace {

using namespace Constants::Database;

// --- 1.8.0

void MoveLevelOfPorts(OldSave& save, const PresentGame&) {
    const auto ports = save.Preference("MapPorts").value_or(Json());
    const auto* level = ports.Find("currentLevelName");
    if (!level) return;
    save.SetRecord(MAP_PORT_USER_DATA, Json::Object({{"currentLevelName", *level}}));
    save.preferences.Remove("MapPorts");
}

void MoveWallet(OldSave& save, const PresentGame&) {
    auto amounts = Json::Array();
    const auto state = save.Preference("PlayerState").value_or(Json());
    for (auto& [currency, amount] : state["wallet"].GetMembers())
        if (const auto value = amount.AsFloat())
            amounts.Append(
                Json::Object({{"guid", currency}, {"value", amount.AsInteger().value_or(Truncate<Amount>(*value))}}));
    if (amounts.Size() > 0) save.SetRecord(WALLET_USER_DATA, Json::Object({{"wallet", amounts}}));
}

// A running event continues. Any other event starts again when its saved period ends, and lasts as long as in today's
// settings.
void AddEvent(Json& events, std::string_view id, const Json& state, bool isActive, const PresentGame& game) {
    const auto start = MomentOf(state["startTime"]), end = MomentOf(state["endTime"]);
    if (!start || !end) return;
    const auto duration = MomentOf(Json::Parse(game.gameEventJson).value_or(Json())["settings"][id]["duration"]);
    if (!isActive && !duration) return;
    const auto period = isActive ? std::pair(*start, *end) : std::pair(*end, *end + *duration);
    events.Append(Json::Object(
        {{"Key", id},
         {"Value", Json::Object({{"isStarted", isActive}, {"startTime", period.first}, {"endTime", period.second}})}}));
}

void MoveEvents(OldSave& save, const PresentGame& game) {
    auto events = Json::Array();
    if (const auto board = save.Preference("leaderboardData"))
        if (const auto isActive = (*board)["isInActivePhase"].AsBool())
            AddEvent(events, "Leaderboard", *board, *isActive, game);
    if (const auto pass = save.Preference("BattlePassData"))
        if (const auto& state = (*pass)["stateData"]; state.Find("stateId"))
            AddEvent(events, "BP", state, state["stateId"].AsText() == "Active", game);
    if (events.Size() > 0) save.SetRecord(GAME_EVENT_USER_DATA, Json::Object({{"data", events}}));
}

// --- 1.9.0 and 1.10.0

// A preference that becomes a field of a record. Booleans were saved as numbers.
struct MovedField {
    std::string_view field, key;
    enum { Value, Truth } kind = Value;
};

void MoveFields(OldSave& save, Json& record, std::span<const MovedField> fields) {
    for (auto& [field, key, kind] : fields)
        if (const auto& value = save.preferences[key]; !value.IsNull())
            record.Set(field, kind == MovedField::Truth ? Json(value.AsInteger().value_or(0) != 0) : value);
}

template <std::size_t Count>
MigrationTask MakeRecord(std::string_view id, const std::array<MovedField, Count>& fields,
                         std::string_view complaint = "{}") {
    return {[id, fields](OldSave& save, const PresentGame&) {
                auto record = Json::Object();
                MoveFields(save, record, fields);
                if (record.Size() > 0) save.SetRecord(id, record);
            },
            complaint};
}

MigrationTask MoveDocument(std::string_view key, std::string_view id) {
    return {[=](OldSave& save, const PresentGame&) {
        if (const auto document = save.Preference(key)) save.SetRecord(id, *document);
    }};
}

void MoveInventory(OldSave& save, const PresentGame&) {
    const auto inventory = save.Preference("Inventory");
    if (!inventory) return Log::Error("Migrate_1_8_2_To_1_9_0", "Inventory data is null!");
    save.SetRecord(INVENTORY_USER_DATA, *inventory);
    save.preferences.Remove("Inventory");
}

void MoveGuides(OldSave& save, const PresentGame&) {
    struct Flag {
        std::string_view key, guide = key;
    };
    constexpr Flag flags[] = {{"CameraScaleGuide"},
                              {"TwoResourceBuildingGuide"},
                              {"GoalsGuide"},
                              {"SkipTicketGuide"},
                              {"InventoryGuide"},
                              {"LockGuide", "OpenLockGuide"},
                              {"MainGuide"},
                              {"WoodFactoryGuide"},
                              {"MapUpgradeGuide"},
                              {"MapWarehouseGuide"},
                              {"RocketGuide"},
                              {"SoftUpgradesGuide"},
                              {"X2BoostGuide"},
                              {"LeaderboardGuide"},
                              {"BattlePassGuide"},
                              {"LostTreasuresGuide"},
                              {"LostTreasuresMilestoneGuide"},
                              {"portGuide", "PortGuide"}};
    auto completed = Json::Array();
    for (auto& [key, guide] : flags)
        if (save.preferences[key].AsInteger().value_or(0) != 0) completed.Append(guide);
    if (completed.Size() > 0) save.SetRecord(GUIDES_USER_DATA, Json::Object({{"CompletedGuides", completed}}));
}

void MoveLevels(OldSave& save, const PresentGame& game) {
    constexpr MovedField counters[] = {{"currentCycledIndex", "CurrentLevelIndex"},
                                       {"currentNotCycledIndex", "CurrentLevelNotCycledIndex"},
                                       {"levelCycleCount", "LevelCycledCount"}};
    auto record = Json::Object();
    MoveFields(save, record, counters);
    // Earlier releases kept the same data under another key.
    auto levels = save.Preference("levelsData");
    if (!levels) levels = save.Preference("levelData").value_or(Json());
    for (auto* member : {"completeLevels", "currentLevelName"})
        if (const auto& value = (*levels)[member]; !value.IsNull()) record.Set(member, value);
    // In the first round, both counts are the same, and missing names of levels can be taken from the chain.
    const auto finished = record["currentCycledIndex"].AsInteger().value_or(0);
    if (finished > 0 && record["levelCycleCount"].AsInteger().value_or(0) == 0) {
        record.Set("currentNotCycledIndex", finished);
        if (std::ssize(record["completeLevels"].GetItems()) < finished)
            record.Set("completeLevels", LevelsFromChain(finished, game));
    }
    if (record.Size() > 0) save.SetRecord(MAIN_LEVEL_DATA, record);
}

// The purchases and claimed rewards of the treasure hunt are now saved as lists.
void ListTreasures(OldSave& save, const PresentGame&) {
    save.ChangeRecord(LOST_TREASURES_DATA, [](Json& treasures) {
        if (auto* offers = treasures.Find("offersData"))
            offers->Set("purchasedOffers", ToPairs((*offers)["purchasedOffers"]));
        auto* pass = treasures.Find("excavationPassProgress");
        if (!pass) return;
        if (!pass->Find("selectedTopRewardDataIndex")) pass->Set("selectedTopRewardDataIndex", 0);
        auto claimed = ToPairs((*pass)["claimedRewardsDictionary"]);
        std::erase_if(claimed.ChangeItems(), [](const Json& reward) { return !reward["Key"].AsInteger(); });
        pass->Set("claimedRewardsDictionary", claimed);
    });
}

void ListEvents(OldSave& save, const PresentGame&) {
    save.ChangeRecord(GAME_EVENT_USER_DATA,
                      [](Json& events) { events = Json::Object({{"data", ToPairs(events["data"])}}); });
}

constexpr std::array boosters = {MovedField{"speedBoosterTime", "SpeedBoosterTime"},
                                 MovedField{"incomeBoosterTime", "IncomeBoosterTime"}};
constexpr std::array buildingUpgrades = {MovedField{"levelBuildingUpgradeCount", "LevelBuildingUpgradeCount"}};

constexpr auto gameState = std::to_array<MovedField>({
    {"isStarterPackBought", "IsStarPacket", MovedField::Truth},
    {"canShowStarterPack", "CanShowStarterPack", MovedField::Truth},
    {"isShopClocksOfferAvailable", "IsShopClocksOfferAvailable", MovedField::Truth},
    {"previousClockOffer", "PreviousClockOffer"},
    {"featureWindowIndex", "FeatureWindowIndex"},
    {"isNoAds", "IsNoADS", MovedField::Truth},
    {"isRateUsShown", "IsCustomRateUsShown", MovedField::Truth},
    {"isNoAdsButtonAvailable", "IsNoAdsButtonAvailable", MovedField::Truth},
    {"totalOpenSector", "TotalOpenSectorKey"},
    {"totalOpenQuests", "TotalOpenQuestKey"},
    {"isGuideWarehouseGold", "IsGuideWarehouseGoldKey", MovedField::Truth},
    {"isGuidMainGold", "IsGuideMainGoldKey", MovedField::Truth},
    {"isGuidWoodFactoryGold", "IsGuideWoodFactoryGoldKey", MovedField::Truth},
    {"isGuideOpenSectorGold", "IsGuideOpenSector", MovedField::Truth},
    {"hasGuideSoftUpgradesGold", "HasGuideSoftUpgradesGoldKey", MovedField::Truth},
    {"isGuideUpgradeGold", "IsGuideUpgradeGoldKey", MovedField::Truth},
    {"isGuideRocketGoldKey", "IsGuideRocketGoldKey", MovedField::Truth},
    {"isAdsDisableOnStarted", "IsAdsDisableOnStarted", MovedField::Truth},
    {"gpm", "GPM"},
    {"globalGpm", "GLOBAL_GPM"},
    {"continentNumber", "LevelNumber"},
    {"indexCommonChest", "CurrentIndexCommonChest"},
    {"indexEpicChest", "CurrentIndexEpicChest"},
    {"openMapChestsCount", "OpenMapChestsCount"},
    {"openChestsCount", "OpenChestsCount"},
    {"rewardedOnLevelCount", "RewardLOnLevelCount"},
    {"interOnLevelCount", "InterOnLevelCount"},
    {"minutesInGame", "MinutesInGame"},
});

void SkipSeenAnimation(OldSave& save, const PresentGame&) {
    save.ChangeRecord(CT_EVENT, [](Json& event) {
        if (event["hasClickedGoButton"].AsBool().value_or(false)) event.Set("hasSeenStartAnimation", true);
    });
}

}  // namespace

std::vector<MigrationStep> StepsIntoStore() {
    return {
        {"Migrate_1_7_0_To_1_8_0", {{MoveLevelOfPorts}, {MoveWallet}, {MoveEvents}}},
        {"Migrate_1_8_0_To_1_8_1", {}},
        {"Migrate_1_8_1_To_1_8_2", {}},
        {"Migrate_1_8_2_To_1_9_0",
         {{MoveInventory},
          {MoveGuides},
          {MoveGoals, "Can't migrate main goals data! {}"},
          {RewriteTreasureGoals, "Can't migrate LostTreasures data! {}"},
          {ListTreasures, "Can't migrate LostTreasures data! {}"},
          MoveDocument("leaderboardData", LEADERBOARD_DATA),
          MoveDocument("leaderBoardMembersData", LEADERBOARD_MEMBERS_DATA),
          MoveDocument("LevelUpgrades", LEVEL_UPGRADES_DATA),
          MoveDocument("LevelSectorData", LEVEL_SECTOR_DATA),
          MoveDocument("MapEnemies", MAP_ENEMIES_DATA),
          MoveDocument("PlayerState", PLAY_STATE_DATA),
          {MoveLevels},
          MakeRecord(BOOSTERS_DATA, boosters),
          MakeRecord(LEVEL_BUILDING_DATA, buildingUpgrades),
          {ListEvents}}},
        {"Migrate_1_9_0_To_1_10_0",
         {MakeRecord(GAME_STATE_DATA, gameState, "Cant migrate playerPrefs to DB {}"),
          {SkipSeenAnimation},
          {CountWatchedAds, "Cant migrate goals! {}"}}},
    };
}

}  // namespace mapwright
