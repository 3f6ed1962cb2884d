#include "features/events/lost_treasures/ui/LostTreasuresGoalKinds.h"

#include "features/events/lost_treasures/LostTreasuresGoalsService.h"
#include "features/events/lost_treasures/LostTreasuresOfferController.h"
#include "features/events/lost_treasures/ui/LostTreasuresWindow.h"
#include "features/goals/GoalKind.h"
#include "features/goals/ui/GoalHintContext.h"
#include "shell/ui/ShopData.h"

namespace mapwright {
namespace {

Flow<> ShowOffers(const GoalCounter&, GoalHintContext& hint, Navigator& navigator,
                  LostTreasuresOfferController& offers) {
    const auto window = navigator.TryGetControllerInHistory<LostTreasuresWindow>();
    if (!window) co_return;
    if (std::ranges::any_of(offers.OffersInfo(), [&](auto& offer) { return !offers.IsDailyLimitReached(offer); }))
        window->ShowPage(LostTreasuresPage::Shop);
    else
        co_await hint.Open<IShopWindow>(ShopData{window->Row().id});
}

}  // namespace

void AddLostTreasuresGoalKinds(Container& scene) {
    auto purchases = *scene.Get<GoalKinds>().Find(GoalStrategy::MAKE_N_PURCHASE);
    purchases.variant = LostTreasuresGoalsService::GOALS;
    purchases.hint = {.show = ShowOffers, .keepsWindows = true};
    AddGoalKind(scene, std::move(purchases));
}

}  // namespace mapwright
