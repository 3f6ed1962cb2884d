#include "features/goals/GoalKind.h"

#include <ranges>

namespace mapwright {

namespace {

void Bind(GoalHint& hint, Container& scene) {
    hint.show.Bind(scene);
    hint.check.Bind(scene);
    hint.watch.Bind(scene);
}

template <class Part>
void Give(GoalKinds& kinds, std::string_view id, Part GoalKind::* part, const Part& value) {
    if (std::ranges::count(kinds.rows, id, &GoalKind::id) == 0)
        throw std::logic_error("There is no kind of goal " + std::string(id));
    for (auto& row : kinds.rows)
        if (row.id == id) row.*part = value;
}

}  // namespace

const GoalKind* GoalKinds::Find(std::string_view id, std::string_view variant) const {
    for (auto& row : std::views::reverse(rows))
        if (row.id == id && row.variant == variant) return &row;
    return variant.empty() ? nullptr : Find(id);
}

void AddGoalKind(Container& scene, GoalKind row) {
    row.target.Bind(scene);
    row.count.Bind(scene);
    if (!row.count) throw std::logic_error(fmt::format("The kind of goal {} lacks its .count", row.id));
    row.total.Bind(scene);
    row.populate.Bind(scene);
    Bind(row.hint, scene);
    scene.Get<GoalKinds>().rows.push_back(std::move(row));
}

void AddGoalLook(Container& scene, std::string_view id, GoalLook look) {
    Give(scene.Get<GoalKinds>(), id, &GoalKind::look, look);
}

void AddGoalHint(Container& scene, std::string_view id, GoalHint hint) {
    Bind(hint, scene);
    Give(scene.Get<GoalKinds>(), id, &GoalKind::hint, hint);
}

}  // namespace mapwright
