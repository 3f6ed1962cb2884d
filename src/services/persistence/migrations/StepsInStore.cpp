#include <stdexcept>

#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "services/core/catalogues/BuildingSettingProvider.h"
#include "services/core/ids/BuildingId.h"
#include "services/core/ids/SaveIds.h"
#include "services/core/session/TimeService.h"
#include "services/persistence/migrations/MigrationSteps.h"

namespace mapwright {
namespace {

using namespace Constants::Database;

constexpr std::string_view toRelease12 = "Migrate_1_11_0_To_1_12_0";

// --- 1.11.0 and 1.11.3

void MoveBattlePass(OldSave& save, const PresentGame&) {
    auto pass = save.Preference("BattlePassData");
    if (!pass) return;
    if (auto* forgotten = pass->Find("forgottenRewardsData"))
        for (auto& reward : ItemsIn(*forgotten, "rewards"))
            for (auto [name, formerName] : {std::pair{"Guid", "id"}, std::pair{"Amount", "amount"}})
                if (const auto value = reward[formerName]; !value.IsNull()) reward.Set(name, value);
    save.SetRecord(BATTLE_PASS, *pass);
}

void MoveOfflineStart(OldSave& save, const PresentGame&) {
    if (const auto seconds = MomentOf(save.preferences["OfflineStartTime"]))
        save.SetRecord(OFFLINE_START_TIME, *seconds);
}

void MoveAlarmClocks(OldSave& save, const PresentGame&) {
    if (const auto clocks = save.Preference("OfflineClock"))
        save.SetRecord(OFFLINE_CLOCK, Json::Object({{"savedAlarmClocks", ToPairs(*clocks)}}));
}

// Quests used to be renewed when a clock rang, and are now renewed with a new day.
void CountQuestDays(OldSave& save, const PresentGame&) {
    struct {
        std::string_view clock, quests;
        int days;
    } constexpr packs[] = {{"DailyRewardsService/DailyQuestsAlarmClockKey", "dailyRewardsData", 1},
                           {"DailyRewardsService/DailyQuestsAlarmClockKey", "dailyQuestsData", 1},
                           {"DailyRewardsService/WeeklyQuestsAlarmClockKey", "weeklyQuestsData", 7}};
    const auto clocks = save.Record(OFFLINE_CLOCK).value_or(Json());
    save.ChangeRecord(DAILY_REWARDS_DATA, [&](Json& rewards) {
        for (auto& saved : clocks["savedAlarmClocks"].GetItems())
            for (auto& [clock, quests, days] : packs) {
                const auto end = MomentOf(saved["Value"]);
                if (!end || saved["Key"].AsText() != clock) continue;
                auto* pack = rewards.Find(quests);
                (pack ? *pack : rewards.Set(quests, Json::Object())).Set("dayTime", ToLocalTimeDays(*end) - days);
            }
    });
}

void CountLevelsBeforeEvent(OldSave& save, const PresentGame&) {
    const auto state = save.Record(GAME_STATE_DATA);
    if (!state) return;
    save.ChangeRecord(CT_EVENT, [&](Json& event) {
        event.Set("completeLevelAtStartEvent", (*state)["continentNumber"].AsInteger().value_or(1));
    });
}

// --- 1.12.0: every unit in a storage, a port or a station remembers where it was made. For units that are there
// already, this isn't known.

void NameOfflineStart(OldSave& save, const PresentGame&) {
    const auto text = save.records.find(OFFLINE_START_TIME);
    if (text == save.records.end()) return;
    const auto document = Json::Parse(text->second).value_or(Json());
    if (document.IsObject()) return;
    const auto seconds = MomentOf(document);
    if (!seconds) Log::Error(toRelease12, "The saved {} is no time: {}", OFFLINE_START_TIME, text->second);
    save.SetRecord(OFFLINE_START_TIME, Json::Object({{"offlineStartTime", seconds.value_or(0)}}));
}

void MigrateStorageData(Json& storage) {
    const auto* amount = storage.Find("amount");
    if (!amount) return;
    const auto units = amount->AsInteger();
    if (!units) return Log::Error(toRelease12, "Failed to migrate storage data: {}", storage.Write());
    auto sources = storage["sourceResource"];
    sources.ChangeItems();
    if (*units > 0) sources.Append(Json::Object({{"sourceBuildingId", 0}, {"amount", *units}}));
    storage.Set("sourceResource", sources);
    storage.Remove("amount");
}

MigrationTask NameSourcesInBuildings(std::string_view record, std::string_view complaint) {
    return {[=](OldSave& save, const PresentGame&) {
                save.ChangeRecord(record, [](Json& state) {
                    for (auto& building : ItemsIn(state, "buildings"))
                        for (auto& storage : ItemsIn(building, "storages")) MigrateStorageData(storage);
                });
            },
            complaint};
}

// With 0, the map finds out from the open hexes how many sectors are unlocked.
void LeaveSectorToHexes(OldSave& save, const PresentGame&) {
    save.ChangeRecord(PLAY_STATE_DATA, [](Json& state) {
        if (state["lastUnlockedSector"].IsNull()) state.Set("lastUnlockedSector", 0);
    });
}

void MigrateMapPortResourceDictionary(Json& mapPortData, std::string_view dictionaryName) {
    auto* goods = mapPortData.Find(dictionaryName);
    if (!goods) return;
    for (auto& [resource, amount] : Json::Members(goods->GetMembers())) {
        const auto units = amount.AsInteger();
        if (!units) continue;
        auto sources = Json::Array();
        if (*units > 0) sources.Append(Json::Object({{"Key", 0}, {"Value", *units}}));
        goods->Set(resource, Json::Object({{"sourceResources", sources}}));
    }
}

MigrationTask NameSourcesInTransport(std::string_view record, std::string_view complaint) {
    return {[=](OldSave& save, const PresentGame&) {
                save.ChangeRecord(record, [](Json& transport) {
                    for (auto& place : ItemsIn(transport, "data"))
                        if (auto* goods = place.Find("Value"))
                            for (auto* dictionary : {"toSend", "inQueue"})
                                MigrateMapPortResourceDictionary(*goods, dictionary);
                });
            },
            complaint};
}

std::int32_t Coordinate(const Json& value) { return static_cast<std::int32_t>(value.AsInteger().value_or(0)); }

// Advisors used to be appointed to hexes, and are now appointed to buildings.
void AppointToCities(OldSave& save, const PresentGame& game) {
    save.ChangeRecord(CT_EVENT, [&](Json& event) {
        auto* appointments = event.Find("advisorAppointmentData");
        if (!appointments) return;
        if (auto* older = appointments->Find("CityAdvisorDictionary")) {
            appointments->Set("AdvisorDictionary", Json(*older));
            appointments->Remove("CityAdvisorDictionary");
        }
        const auto buildings = BuildingSettingProvider::ForCaptureTerritories(game.settings);
        const auto* city = buildings.GetByType(BuildingTypes::City);
        if (!city) throw std::runtime_error("City building not found in CtBuildings settings");
        auto byBuilding = Json::Array();
        for (auto& entry : (*appointments)["AdvisorDictionary"].GetItems()) {
            const auto& hex = entry["Key"];
            if (!hex.IsObject() || entry["Value"].AsText().value_or("").empty()) continue;
            const auto id = MakeBuildingId({Coordinate(hex["q"]), Coordinate(hex["r"])}, city->guid.Text());
            byBuilding.Append(Json::Object({{"Key", static_cast<std::int64_t>(id)}, {"Value", entry["Value"]}}));
        }
        appointments->Set("AdvisorDictionary", byBuilding);
    });
}

// --- 1.12.1

void MoveNotes(OldSave& save, const PresentGame&) {
    auto notes = Json::Object();
    save.ChangeRecord(GAME_STATE_DATA, [&](Json& state) {
        for (auto* name : {"incomeCount", "untoldSectors", "openHexesOnLevelCount", "secondsOnLevelCount",
                           "lastOfferTime", "greetedEvents", "closedRateUsCount"}) {
            if (const auto value = state[name]; !value.IsNull()) notes.Set(name, value);
            state.Remove(name);
        }
    });
    if (!notes.GetMembers().empty()) save.SetRecord("gameStateNotes", notes);
}

// --- 1.12.2: west of Greenwich, the numbers of days were one higher than elsewhere, so that travelling changed the
// number of a date. Also, quests now remember more than one earlier pack.
void NumberDaysAlike(OldSave& save, const PresentGame&) {
    const auto shift = [](Json& pack) {
        const auto day = pack["dayTime"].AsInteger();
        if (day && LocalOffsetAt(0) < 0) pack.Set("dayTime", *day - 1);
    };
    save.ChangeRecord(DAILY_REWARDS_DATA, [&](Json& rewards) {
        if (rewards["dailyQuestsData"].Find("packsBefore")) return;
        if (auto* calendar = rewards.Find("dailyRewardsData")) shift(*calendar);
        for (auto* name : {"dailyQuestsData", "weeklyQuestsData"}) {
            auto* quests = rewards.Find(name);
            if (!quests) continue;
            shift(*quests);
            auto before = (*quests)["packBefore"];
            auto packs = Json::Array();
            if (before.IsObject()) {
                shift(before);
                before.Set("points", (*quests)["pointsBefore"].AsInteger().value_or(0));
                packs.Append(before);
            }
            quests->Set("packsBefore", packs);
            quests->Remove("packBefore");
            quests->Remove("pointsBefore");
        }
    });
}

}  // namespace

std::vector<MigrationStep> StepsInStore() {
    return {
        {"Migrate_1_10_0_To_1_11_0", {{MoveBattlePass}, {MoveOfflineStart}, {MoveAlarmClocks}, {CountQuestDays}}},
        {"Migrate_1_11_0_To_1_11_3", {{CountLevelsBeforeEvent}}},
        {toRelease12,
         {{NameOfflineStart},
          NameSourcesInBuildings(PLAY_STATE_DATA, "Failed to migrate PlayStateData: {}"),
          NameSourcesInBuildings(CT_EVENT_MAP, "Failed to migrate CT PlayStateData: {}"),
          {LeaveSectorToHexes},
          NameSourcesInTransport(MAP_PORT_USER_DATA, "Failed to migrate MapPortData: {}"),
          NameSourcesInTransport(RAILROAD_USER_DATA, "Failed to migrate RailroadData: {}"),
          {AppointToCities, "Failed to migrate AdvisorDictionary: {}"}}},
        {"Migrate_1_12_0_To_1_12_1", {{MoveNotes}}},
        {"Migrate_1_12_1_To_1_12_2", {{NumberDaysAlike}}},
    };
}

}  // namespace mapwright
