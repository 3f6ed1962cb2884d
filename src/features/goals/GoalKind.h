#pragma once
#include <deque>

#include "engine/flow/Container.h"
#include "engine/flow/Flow.h"
#include "features/goals/GoalCounter.h"
#include "world/economy/Refusal.h"

namespace mapwright {

// A function in a row of the table `GoalKinds`: a lambda without captures or a plain function. It takes the goal, then
// any services that it needs.
template <class Result>
class WithGoal {
public:
    WithGoal() = default;
    template <class Function>
        requires requires(Function function) { std::function(function); }
    WithGoal(Function function, std::source_location place = std::source_location::current())
        : bind_(Binder(std::function(std::move(function)), place)) {}

    void Bind(Container& scene) {
        if (bind_) bound_ = bind_(scene);
    }
    explicit operator bool() const { return bound_ != nullptr; }
    Result operator()(GoalCounter& goal) const { return bound_(goal); }

private:
    using Bound = std::function<Result(GoalCounter&)>;

    template <class Own, class Goal, class... Services>
    static auto Binder(std::function<Own(Goal&, Services&...)> function, std::source_location place) {
        return [function, place](Container& scene) -> Bound {
            auto services = scene.Inject(std::function([](Services&... found) { return std::tie(found...); }), place);
            return [function, services](GoalCounter& goal) -> Result {
                return std::apply([&](auto&... found) { return function(goal, found...); }, services());
            };
        };
    }

    std::function<Bound(Container&)> bind_;
    Bound bound_;
};

// How a goal leads the player to where it can be advanced.
struct GoalHint {
    WithGoal<Flow<>> show;    // a kind without it has no hint
    WithGoal<Refusal> check;  // why the hint leads nowhere now; without this, it always leads somewhere
    WithGoal<void> watch;     // called when counting starts: marks the goal changed whenever its `check` may change
    bool isCancelledByTouch = true;
    bool keepsWindows = false;  // the hint starts in the window that shows the goal; otherwise all are closed first
};

// What replaces the placeholders {1} and {2} of a description.
enum class GoalWords { N, None, NAndResource, NAndItem, NAndM, Building, BuildingAndN, TwoBuildings };

struct GoalLook {
    std::string_view descriptionKey;
    GoalWords words = GoalWords::N;
    std::string_view icon;  // by default, the picture of what the goal names
};

// A kind of goal: one row of the table `GoalKinds`. The feature that owns what is counted adds the row, and its `ui/`
// adds the look and the hint:
//
//     void CountChests(GoalCounter& goal, ChestController& chests) { goal.AddOneOn(chests.OnChestOpen); }
//     AddGoalKind(scene, {.id = OPEN_N_CHESTS, .count = CountChests});
//
//     AddGoalLook(scene, OPEN_N_CHESTS, {Texts::OPEN_N_CHESTS, GoalWords::N, "Assets/Pictures/Chests/chest_wood.svg"});
//     AddGoalHint(scene, OPEN_N_CHESTS, {ShowCommonChest, CheckInventory});
struct GoalKind {
    std::string_view id;
    // A chain that names this variant uses this row instead of the plain one with the same id.
    std::string_view variant;

    WithGoal<Amount> target;  // if it isn't the goal's `targetValueN`
    WithGoal<void> count;     // reads the state at the start, then listens; not called if the goal is latched complete

    // For a kind that follows a total of the whole game: the progress is how much the total has grown since the goal
    // began, in steps of `totalPerStep`.
    WithGoal<Amount> total;
    Amount totalPerStep = 1;
    WithGoal<void> populate;  // may change a record that was just made or read

    GoalLook look;
    GoalHint hint;
};

// The variant of quests and missions: what the player did on the level before the goal began doesn't count.
inline constexpr std::string_view sinceGoalBegan = "SinceGoalBegan";

struct GoalKinds {
    std::deque<GoalKind> rows;

    // Returns nullptr for an unknown id. Of two rows with the same id and variant, the later one counts.
    const GoalKind* Find(std::string_view id, std::string_view variant = {}) const;
};

// Call these only in Install functions that run after `InstallGoalKinds`.
void AddGoalKind(Container& scene, GoalKind row);
// Rules can't see windows, so a kind may get its look and hint later. They apply to all variants added so far.
void AddGoalLook(Container& scene, std::string_view id, GoalLook look);
void AddGoalHint(Container& scene, std::string_view id, GoalHint hint);

}  // namespace mapwright
