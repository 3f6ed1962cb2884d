#include "debug/cheats/MainCheats.h"
#include "debug/console/Cheats.h"
#include "features/goals/GoalService.h"
#include "features/guides/GuideManager.h"
#include "services/query/Query.h"

namespace mapwright {
namespace {

void FinishFirst(GoalChain& goals) {
    if (!goals.FirstGoal()) throw Commands::Error("no goal runs");
    goals.FinishGoal(*goals.FirstGoal());
}

void CompleteFirstOpen(GoalChain& goals) {
    auto* goal = From(goals.CurrentGoals()).FirstOrDefault([](auto& goal) { return !goal->IsCompleted(); });
    if (!goal) throw Commands::Error("no running goal is incomplete");
    std::shared_ptr(*goal)->ForceComplete();
}

}  // namespace

void AddTutorialCheats(Cheats& cheats, GuideManager& guides) {
    cheats.Add("Tutorial", {{"Skip game tutorials", cheat::Button([&] { guides.SkipGameGuide(); })},
                            {"Skip all tutorials", cheat::Button([&] { guides.SkipAllGuides(); })},
                            {"Skip current level tutorials", cheat::Button([&] { guides.SkipCurrentLevelGuides(); })}});
    cheats.Expand("Tutorial");
}

void AddGoalCheats(Cheats& cheats, GoalService& goals) {
    auto& chain = goals.Chain();
    cheats.Add("Goals", {{"Complete first goal", cheat::Button([&] { FinishFirst(chain); })},
                         {"Complete all goals", cheat::Button([&] {
                              while (chain.FirstGoal()) FinishFirst(chain);
                          })},
                         {"Done current goals", cheat::Button([&] {
                              for (auto& goal : std::vector(chain.CurrentGoals())) goal->ForceComplete();
                          })},
                         {"Start all goals", cheat::Button([&] { chain.DebugStartAllGoals(); }), "start_all_goals"},
                         {"Set First Goal Completed", cheat::Button([&] { CompleteFirstOpen(chain); })}});
    cheats.Expand("Goals");
}

}  // namespace mapwright
