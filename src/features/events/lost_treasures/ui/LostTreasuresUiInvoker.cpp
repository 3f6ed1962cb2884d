#include "features/events/lost_treasures/ui/LostTreasuresUiInvoker.h"

#include "features/events/lost_treasures/LtRuntimeVariables.h"
#include "features/events/lost_treasures/ui/LostTreasuresEventWindows.h"
#include "features/events/lost_treasures/ui/LostTreasuresOfferWindow.h"
#include "features/events/lost_treasures/ui/LostTreasuresWindow.h"
#include "features/events/lost_treasures/ui/MilestonePanel.h"
#include "features/goals/ui/GoalHintRunner.h"
#include "services/core/ids/GuideNames.h"
#include "services/core/lifecycle/GuideStatus.h"
#include "services/core/session/RuntimeVariables.h"
#include "shell/ui/FreeScreen.h"

namespace mapwright {

LostTreasuresUiInvoker::LostTreasuresUiInvoker(const Services& services)
    : EventUiInvoker(services.event, WelcomePriority::LostTreasures, services.common), services_(services) {
    scope.Add(navigator.WindowClose.Connect([this](Window& window) {
        if (dynamic_cast<LostTreasuresWindow*>(&window)) scope.Start(OfferPack());
    }));
}

void LostTreasuresUiInvoker::FollowGreeting(ForceUiInvokers& greeting) {
    scope.Add(greeting.GameStartOfferDue.Connect([this] { TryInvokeForgottenRewardsWindow(); }));
}

std::string_view LostTreasuresUiInvoker::HudFace() const {
    return HasUnclaimedRewards() || IsIntroduced() ? EventUiInvoker::HudFace() : "Start";
}

// Until the lesson is complete, the button opens the welcome window: an interrupted lesson leads through it again.
bool LostTreasuresUiInvoker::IsIntroduced() const {
    return services_.guides.IsGuideComplete(LOST_TREASURES_GUIDE) && services_.info.record->isStartButtonPressed;
}

Flow<> LostTreasuresUiInvoker::ShowWelcomeWindow() { return navigator.Show<LostTreasuresWelcomeWindow>(); }

Flow<> LostTreasuresUiInvoker::ShowMainWindow() { return navigator.Show<LostTreasuresWindow>(); }

Flow<> LostTreasuresUiInvoker::ShowForgottenRewardsWindow() {
    return navigator.Show<LostTreasuresForgottenRewardsWindow>();
}

Flow<> LostTreasuresUiInvoker::OfferPack() {
    co_await navigator.AwaitAllWindowsClose();
    const auto isDue = [this] {
        return IsEventActive() && !services_.goalHints.HasTurn() && !services_.thisRun.areOffersMuted &&
               !services_.variables.isLostTreasuresOfferShown && NextPack() > 0;
    };
    if (!co_await screen.TakeTurnAtRest(Interruption::Offer, isDue)) co_return;
    const int place = NextPack();
    services_.variables.isLostTreasuresOfferShown = true;
    services_.info.record->eventData.lastShowedOfferIndex = place;
    co_await navigator.Show<LostTreasuresOfferWindow>(services_.offers.OffersInfo()[place].offerInfo.offerId);
}

// The first offer is the daily one, which never opens by itself.
int LostTreasuresUiInvoker::NextPack() const {
    auto& packs = services_.offers.OffersInfo();
    const int count = static_cast<int>(packs.size());
    int place = services_.info.record->eventData.lastShowedOfferIndex;
    for (int tried = 1; tried < count; ++tried) {
        place = place + 1 < count ? place + 1 : 1;
        if (services_.offers.MayOpenByItself(packs[place])) return place;
    }
    return 0;
}

void LostTreasuresUiInvoker::OnEventFinished() {
    CloseWindows<LostTreasuresInfoWindow, LostTreasuresWelcomeWindow, LostTreasuresOfferWindow, MilestonePanel,
                 LostTreasuresWindow>();
}

}  // namespace mapwright
