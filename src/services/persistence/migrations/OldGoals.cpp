#include "services/persistence/migrations/OldGoals.h"

#include <algorithm>
#include <limits>

#include "engine/base/Log.h"
#include "services/core/ids/ContentNames.h"
#include "services/core/ids/SaveIds.h"
#include "services/persistence/migrations/MigrationSteps.h"
#include "services/persistence/migrations/OldLevels.h"

namespace mapwright {
namespace {

using namespace Constants::Database;

enum class Stages { None, Some };

Json GoalsOf(const std::optional<std::string>& level, const PresentGame& game) {
    return ContentOf(level, game.levelGoalsJson, Constants::Path::MainGoalsRelativePath, game);
}

Json KindOf(const Json& goal, const Json& goalsNow) {
    const auto id = goal["id"].AsInteger();
    for (auto& info : goalsNow["goalInfos"].GetItems())
        if (id && info["id"].AsInteger() == id) return info["type"];
    return {};
}

std::string GoalText(const Json& goal, const Json& kind, Stages stages) {
    auto progress = Json::Object();
    for (auto* member : {"isCompleted", "progressValue", "activeTime", "completionTime", "isCompletedTracked"})
        if (auto* value = goal.Find(member)) progress.Set(member, *value);
    progress.Set("id", kind);
    auto strategies = Json::Array({progress});
    if (stages == Stages::Some) {
        auto stage = goal["goalCustomData"];
        stage.Set("id", "GoalWithStage");
        stage.Set("currentProgress", progress["progressValue"].AsInteger().value_or(0));
        strategies.Append(stage);
    }
    return Json::Object({{"strategiesData", strategies}}).Write();
}

// Leaves out goals that the game no longer has.
Json GoalTexts(const Json& goals, const Json& goalsNow, Stages stages) {
    auto texts = Json::Array();
    for (auto& goal : goals.GetItems()) {
        const auto kind = KindOf(goal, goalsNow);
        if (kind.IsNull())
            Log::Warning("Migrate_1_8_2_To_1_9_0", "There is no goal any more for {}", goal.Write());
        else
            texts.Append(Json::Object({{"Key", goal["id"]}, {"Value", GoalText(goal, kind, stages)}}));
    }
    return texts;
}

}  // namespace

void NumberGoals(OldSave& save, const PresentGame& game) {
    const auto goalsNow = GoalsOf(CurrentLevel(save, game), game)["goalInfos"];
    save.ChangePreference("Goals", [&](Json& goals) {
        std::vector<std::int64_t> running;
        for (auto& goal : ItemsIn(goals, "data")) {
            const auto place = goal["itemIndex"].AsInteger();
            if (!place || goal.Find("id")) continue;
            goal.Set("id", goalsNow[static_cast<std::size_t>(*place)]["id"]);
            running.push_back(goal["id"].AsInteger().value_or(0));
        }
        const auto finished = goals["completedGoalsCount"].AsInteger();
        if (!finished || goals.Find("completedIds")) return;
        auto ids = Json::Array();
        for (auto& goal : goalsNow.GetItems())
            if (std::ssize(ids.GetItems()) < *finished && std::ranges::count(running, goal["id"].AsInteger()) == 0)
                ids.Append(goal["id"]);
        goals.Set("completedIds", ids);
    });
}

void MoveGoals(OldSave& save, const PresentGame& game) {
    const auto goals = save.Preference("Goals");
    if (!goals) return;
    const auto& level = (*goals)["currentLevelName"];
    const auto goalsNow = GoalsOf(LevelIn(*goals), game);
    save.SetRecord(GOALS_USER_DATA,
                   Json::Object({{"activeGoals", GoalTexts((*goals)["activeGoals"], goalsNow, Stages::None)},
                                 {"isChestOpened", (*goals)["isChestOpened"]},
                                 {"completedIds", (*goals)["completedIds"]},
                                 {"currentLevelName", level}}));
}

void RewriteTreasureGoals(OldSave& save, const PresentGame& game) {
    save.ChangeRecord(LOST_TREASURES_DATA, [&](Json& treasures) {
        auto* goals = treasures.Find("goalsData");
        if (!goals || !(*goals)["activeGoals"].IsArray()) return;
        const auto goalsNow = Json::Parse(game.lostTreasuresGoalsInfo).value_or(Json());
        goals->Set("activeGoals", GoalTexts((*goals)["activeGoals"], goalsNow, Stages::Some));
    });
}

void CountWatchedAds(OldSave& save, const PresentGame&) {
    std::int64_t watched = 0;
    for (auto [record, goals] : {std::pair{LOST_TREASURES_DATA, "goalsData"}, std::pair{CT_EVENT, "goalUserData"}}) {
        const auto texts = ToPairs(save.Record(record).value_or(Json())[goals]["activeGoals"]);
        for (auto& goal : texts.GetItems()) {
            const auto item = Json::Parse(goal["Value"].AsText().value_or("")).value_or(Json());
            for (auto& strategy : item["strategiesData"].GetItems())
                if (strategy["id"].AsText() == "WatchRewardNTimes")
                    watched = std::max(watched, strategy["progressValue"].AsInteger().value_or(0));
        }
    }
    if (watched == 0) return;
    auto state = save.Record(GAME_STATE_DATA).value_or(Json::Object());
    state.Set("totalAdWatched", std::min<std::int64_t>(watched, std::numeric_limits<std::int32_t>::max() / 2) * 2);
    save.SetRecord(GAME_STATE_DATA, state);
}

}  // namespace mapwright
