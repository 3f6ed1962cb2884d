#include "features/events/secrets_of_the_sea/ui/SecretsOfTheSeaGoalKinds.h"

#include "features/events/secrets_of_the_sea/SecretsOfTheSeaEvent.h"
#include "features/goals/GoalKind.h"
#include "features/goals/ui/GoalHintContext.h"
#include "shell/ui/Anchors.h"
#include "shell/ui/ShopData.h"

namespace mapwright {
namespace {

Flow<> ShowEpicChest(const GoalCounter&, GoalHintContext& hint, Anchors& anchors) {
    co_await hint.Open<IShopWindow>(ShopData{"SecretsOfTheSeaSpendNCrystals", ShopPosition::Chest});
    if (auto chest = co_await anchors.Await("epic_chest_button")) hint.TapHand(*chest);
}

void AddMissionKind(Container& scene, std::string_view id, std::string_view countsLike, GoalHint hint = {}) {
    auto kind = *scene.Get<GoalKinds>().Find(id, countsLike);
    kind.variant = SecretsOfTheSeaEvent::MISSIONS;
    if (hint.show) kind.hint = std::move(hint);
    AddGoalKind(scene, std::move(kind));
}

}  // namespace

void AddSecretsOfTheSeaGoalKinds(Container& scene) {
    using namespace GoalStrategy;
    AddMissionKind(scene, COMPLETE_N_QUESTS, sinceGoalBegan);
    AddMissionKind(scene, BUY_SOFT_UPGRADE_N_TIMES, sinceGoalBegan);
    AddMissionKind(scene, SPEND_N_CRYSTALS, {}, {.show = ShowEpicChest});
}

}  // namespace mapwright
