#include "features/capture/ui/CtUiInvoker.h"

#include "features/capture/event/CaptureTerritoriesEvent.h"
#include "features/capture/record/CtDataLayer.h"
#include "features/capture/ui/CtEventNews.h"
#include "features/capture/ui/CtForgottenRewardsWindow.h"
#include "features/capture/ui/CtInfoWindow.h"
#include "services/core/ids/ContentNames.h"
#include "services/core/ids/GuideNames.h"
#include "services/core/lifecycle/GuideStatus.h"
#include "world/levels/SceneManagerService.h"

namespace mapwright {

// Rewards of an earlier run may have to wait for other windows, also when this event isn't the one that greets.
CtUiInvoker::CtUiInvoker(const CaptureTerritoriesEvent& event, const CtEventNews& news, const GuideStatus& guides,
                         const SceneManagerService& scenes, const Services& services)
    : EventUiInvoker(event, WelcomePriority::CaptureTerritories, services),
      event_(event),
      news_(news),
      guides_(guides),
      scenes_(scenes) {
    scope.Add(navigator.WindowClose.Connect([this] {
        if (HasUnclaimedRewards()) InvokeWelcomeWindow();
    }));
}

bool CtUiInvoker::HasUnclaimedRewards() const { return event_.HasUnclaimedRewards(); }

std::string_view CtUiInvoker::HudFace() const {
    if (HasUnclaimedRewards()) return "Claim";
    if (!IsEventActive()) return "Soon";
    return event_.Of().DataLayer->run.hasClickedGoButton ? "Timed" : "Go";
}

std::int64_t CtUiInvoker::HudTime() const { return IsEventActive() ? event_.EndTime : news_.NextStart().value_or(0); }

bool CtUiInvoker::IsHudButtonShown() const { return EventUiInvoker::IsHudButtonShown() || news_.IsNextRunAnnounced(); }

int CtUiInvoker::HudMarker() const { return HudFace() == "Timed" && news_.IsAnythingWaiting() ? 1 : 0; }

// A lesson is led through the event's window first.
void CtUiInvoker::OnHudButtonClicked() {
    if (HasUnclaimedRewards() && !guides_.IsAnyGuideStarted())
        EventUiInvoker::OnHudButtonClicked();
    else
        scope.Start(ShowMainWindow());
}

// The lesson begins with the button, which leads to the same window. Who has just come home isn't called back.
bool CtUiInvoker::MayWelcome() const {
    const bool hasJoined = event_.Of().DataLayer->run.hasClickedGoButton;
    return guides_.IsGuideComplete(CT_GUIDE) && !hasJoined &&
           !scenes_.HasComeFrom(Constants::Scene::CAPTURE_TERRITORIES);
}

Flow<> CtUiInvoker::ShowMainWindow() { return navigator.Show<CtInfoWindow>(CtInfoPage::BattlePass); }

Flow<> CtUiInvoker::ShowForgottenRewardsWindow() { return navigator.Show<CtForgottenRewardsWindow>(); }

void CtUiInvoker::OnEventFinished() { navigator.BackToAndClose<CtInfoWindow>(); }

}  // namespace mapwright
