#include <array>
#include <stdexcept>

#include "services/core/ids/ResourceIds.h"
#include "services/persistence/migrations/MigrationSteps.h"

namespace mapwright {
namespace {

// Some releases didn't count their steps, and all steps run on their saves. So what is new already stays as it is.

constexpr std::string_view levelName = "currentLevelName";

// More goals or upgrades than any level has.
constexpr std::int64_t mostPlausible = 10'000;

// 1, 2, 3 and so on.
Json NumbersTo(std::int64_t last) {
    if (last > mostPlausible) throw std::runtime_error(fmt::format("{} can't be a true count", last));
    auto numbers = Json::Array();
    for (std::int64_t number = 1; number <= last; ++number) numbers.Append(number);
    return numbers;
}

void NumberSoftUpgrades(OldSave& save, const PresentGame&) {
    save.ChangePreference("LevelUpgrades", [](Json& upgrades) {
        if (auto* bought = upgrades.Find("boughtItemsGuids")) *bought = NumbersTo(std::ssize(bought->GetItems()));
    });
}

void CountCompletedQuests(OldSave& save, const PresentGame&) {
    save.ChangePreference("PlayerState", [](Json& state) {
        auto isCompleted = [](const Json& quest) {
            return quest["activatedOnce"].AsBool().value_or(false) && !quest["isActive"].AsBool().value_or(false);
        };
        state.Set("completedQuestsAmount", std::ranges::count_if(state["quests"].GetItems(), isCompleted));
    });
}

// What belongs to a level begins to say to which.
MigrationTask NameLevelOf(std::string_view owner, std::string_view complaint = "{}") {
    return {[=](OldSave& save, const PresentGame&) {
                const auto level = save.Preference("levelData").value_or(Json())[levelName];
                save.ChangePreference(owner, [&](Json& document) {
                    if (!level.IsNull()) document.Set(levelName, level);
                });
            },
            complaint};
}

void NumberGoals(OldSave& save, const PresentGame&) {
    save.ChangePreference("Goals", [](Json& goals) {
        if (const auto count = goals["completedGoalsCount"].AsInteger()) goals.Set("completedIds", NumbersTo(*count));
        for (auto& goal : ItemsIn(goals, "data"))
            if (const auto index = goal["itemIndex"].AsInteger(); index && *index < mostPlausible)
                goal.Set("id", *index + 1);
    });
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
    const auto level = save.Preference("PlayerState").value_or(Json())[levelName];
    save.ChangePreference("levelData", [&](Json& levels) {
        if (!levels.Find(levelName) && !level.IsNull()) levels.Set(levelName, level);
    });
}

constexpr std::string_view levelsComplaint = "{} 1.6.1 => 1.7.0 levels data dont migrate";

// Levels were once named by their assets. Of all others nobody knows any more which they were.
std::optional<std::string_view> TryGetFileFromGuid(const Json& asset) {
    constexpr std::array files = {std::pair{"bc1d3edac27d98246b8cbca5cfaaa68d", "Level 12"},
                                  std::pair{"2589492e2f007e849827c48176b4bd01", "Level 30"},
                                  std::pair{"abe6e21bc2267ef4e9c2956f4db7bd9f", "Level 33"},
                                  std::pair{"104d5a4d68dc6de44a4fc0eda459e39f", "Level 46"},
                                  std::pair{"4f70774d471549f4ea4676fcd439b491", "Level 7"}};
    for (auto& [guid, name] : files)
        if (asset.AsText() == guid) return name;
    return std::nullopt;
}

void SetLevel(Json& document, const Json& asset) {
    if (const auto name = TryGetFileFromGuid(asset)) document.Set(levelName, *name);
}

void NameLevels(OldSave& save, const PresentGame&) {
    save.ChangePreference("levelData", [](Json& levels) {
        auto completed = Json::Array();
        for (auto& asset : levels["completeLevels"].GetItems())
            if (const auto name = TryGetFileFromGuid(asset)) completed.Append(*name);
        levels.Set("completeLevels", completed);
        SetLevel(levels, Json(levels["currentLevelGuid"]));
    });
}

void NameLevelOfPlayer(OldSave& save, const PresentGame&) {
    save.ChangePreference("PlayerState", [](Json& state) { SetLevel(state, Json(state["levelGuid"])); });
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
          {NameLevelOfPlayer, levelsComplaint},
          NameLevelOf("LevelUpgrades", levelsComplaint),
          NameLevelOf("MapPorts", levelsComplaint),
          {NumberQuests, "{} 1.6.1 => 1.7.0 quest index dont migrate"}}},
    };
}

}  // namespace mapwright
