#include <array>

#include "services/core/catalogues/GameSettings.h"
#include "services/core/catalogues/LevelEditions.h"
#include "services/core/ids/ContentNames.h"
#include "services/core/ids/ResourceIds.h"
#include "services/persistence/migrations/MigrationSteps.h"
#include "services/persistence/migrations/OldGoals.h"
#include "services/persistence/migrations/OldLevels.h"

namespace mapwright {
namespace {

// Some releases didn't count their steps, so all steps run on their saves. Each step leaves data that already has the
// new form unchanged.

constexpr std::string_view levelName = "currentLevelName";

// Upgrades used to be identified by their assets. As many from the start of today's list count as bought.
void NumberSoftUpgrades(OldSave& save, const PresentGame& game) {
    const auto listed =
        ContentOf(CurrentLevel(save, game), game.levelUpgradesJson, Constants::Path::MainSoftUpgradeRelativePath, game);
    save.ChangePreference("LevelUpgrades", [&](Json& upgrades) {
        auto* bought = upgrades.Find("boughtItemsGuids");
        if (!bought || (*bought)[0].AsInteger()) return;
        auto numbers = Json::Array();
        for (auto& upgrade : listed.GetItems())
            if (numbers.Size() < bought->Size()) numbers.Append(upgrade["id"]);
        *bought = numbers;
    });
}

void CountCompletedQuests(OldSave& save, const PresentGame&) {
    save.ChangePreference("PlayerState", [](Json& state) {
        if (state.Find("completedQuestsAmount")) return;
        auto isCompleted = [](const Json& quest) {
            return quest["activatedOnce"].AsBool().value_or(false) && !quest["isActive"].AsBool().value_or(false);
        };
        state.Set("completedQuestsAmount", std::ranges::count_if(state["quests"].GetItems(), isCompleted));
    });
}

// Writes the level's name into a document that belongs to the level.
MigrationTask NameLevelOf(std::string_view owner, std::string_view complaint = "{}") {
    return {[=](OldSave& save, const PresentGame& game) {
                const auto level = CurrentLevel(save, game);
                save.ChangePreference(owner, [&](Json& document) {
                    if (level) document.Set(levelName, *level);
                });
            },
            complaint};
}

void NameActiveGoals(OldSave& save, const PresentGame&) {
    save.ChangePreference("Goals", [](Json& goals) {
        const auto data = goals["data"];
        if (!data.IsNull() && !goals.Find("activeGoals")) goals.Set("activeGoals", data);
    });
}

void RenameOfflineStart(OldSave& save, const PresentGame&) {
    const auto start = save.preferences["OfflineEarning"];
    if (!start.IsNull() && !save.preferences.Find("OfflineStartTime")) save.preferences.Set("OfflineStartTime", start);
}

void FillWallet(OldSave& save, const PresentGame&) {
    constexpr std::array amounts = {std::pair{"moneyAmount", Constants::UserResource::COIN},
                                    std::pair{"keysAmount", Constants::UserResource::CRYSTAL},
                                    std::pair{"starAmount", Constants::UserResource::STAR},
                                    std::pair{"skipTicketAmount", Constants::UserResource::SKIP_TICKET}};
    save.ChangePreference("PlayerState", [&](Json& state) {
        if (state.Find("wallet")) return;
        auto wallet = Json::Object();
        for (auto& [member, currency] : amounts)
            if (const auto& amount = state[member]; !amount.IsNull()) wallet.Set(currency, amount);
        state.Set("wallet", wallet);
    });
}

void NameLevel(OldSave& save, const PresentGame&) {
    const auto level = LevelIn(save.Preference("PlayerState").value_or(Json()));
    save.ChangePreference("levelData", [&](Json& levels) {
        if (level && !LevelIn(levels)) levels.Set(levelName, *level);
    });
}

constexpr std::string_view levelsComplaint = "{} 1.6.1 => 1.7.0 levels data dont migrate";

void NameLevels(OldSave& save, const PresentGame& game) {
    const auto current = CurrentLevel(save, game);
    save.ChangePreference("levelData", [&](Json& levels) {
        auto completed = Json::Array();
        for (auto& level : levels["completeLevels"].GetItems())
            if (const auto name = NameOfAsset(level).value_or(level.AsText().value_or(""));
                FindEdition(game.settings.levels.mainLevels, name))
                completed.Append(name);
        levels.Set("completeLevels", completed);
        if (current) levels.Set(levelName, *current);
    });
}

void NameLevelOfMap(OldSave& save, const PresentGame& game) {
    save.ChangePreference("PlayerState", [&](Json& state) {
        if (const auto level = LevelOfMap(state, save, game)) state.Set(levelName, *level);
    });
}

void NumberQuests(OldSave& save, const PresentGame&) {
    save.ChangePreference("PlayerState", [](Json& state) {
        for (int index = 0; auto& quest : ItemsIn(state, "quests")) quest.Set("questIndex", index++);
    });
}

}  // namespace

std::vector<MigrationStep> StepsInPreferences() {
    return {
        {"Migrate_1_0_2_To_1_1_0", {{NumberSoftUpgrades}, {CountCompletedQuests}}},
        {"Migrate_1_1_0_To_1_1_1", {}},
        {"Migrate_1_2_0_To_1_2_1", {NameLevelOf("Goals")}},
        {"Migrate_1_2_1_To_1_3_0", {{NumberGoals}}},
        {"Migrate_1_3_0_To_1_4_0", {{NameActiveGoals}}},
        {"Migrate_1_4_0_To_1_5_0", {{RenameOfflineStart}}},
        {"Migrate_1_5_0_To_1_6_0", {{FillWallet}, {NameLevel}}},
        {"Migrate_1_6_0_To_1_7_0",
         {{NameLevels, levelsComplaint},
          NameLevelOf("MapEnemies", levelsComplaint),
          NameLevelOf("Goals", levelsComplaint),
          {NameLevelOfMap, levelsComplaint},
          NameLevelOf("LevelUpgrades", levelsComplaint),
          NameLevelOf("MapPorts", levelsComplaint),
          {NumberQuests, "{} 1.6.1 => 1.7.0 quest index dont migrate"}}},
    };
}

}  // namespace mapwright
