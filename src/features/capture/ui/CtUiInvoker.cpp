#include "features/capture/ui/CtUiInvoker.h"

#include "features/capture/event/CaptureTerritoriesEvent.h"
#include "features/capture/pass/CtBattlePassEvent.h"
#include "features/capture/record/CtConfigProvider.h"
#include "features/capture/record/CtDataLayer.h"
#include "features/capture/ui/CtForgottenRewardsWindow.h"
#include "features/capture/ui/CtInfoWindow.h"
#include "features/events/GameEventManager.h"
#include "features/offers/controller/OfferController.h"
#include "services/core/ids/ContentNames.h"
#include "services/core/ids/GuideNames.h"
#include "services/core/ids/ResourceIds.h"
#include "services/core/lifecycle/GuideStatus.h"
#include "world/economy/WalletService.h"
#include "world/levels/SceneManagerService.h"

namespace mapwright {

// Rewards of an earlier run may have to wait until other windows have closed. They are then shown even if it was
// another event's turn to welcome the player.
CtUiInvoker::CtUiInvoker(const Services& services)
    : EventUiInvoker(services.event, WelcomePriority::CaptureTerritories, services.common), services_(services) {
    scope.Add(navigator.WindowClose.Connect([this] {
        if (HasUnclaimedRewards()) InvokeWelcomeWindow();
    }));
}

bool CtUiInvoker::HasUnclaimedRewards() const { return services_.event.HasUnclaimedRewards(); }

std::string_view CtUiInvoker::HudFace() const {
    if (HasUnclaimedRewards()) return "Claim";
    if (!IsEventActive()) return "Soon";
    return services_.event.DataLayer()->run.hasClickedGoButton ? "Timed" : "Go";
}

std::int64_t CtUiInvoker::HudTime() const {
    auto& event = services_.event;
    return IsEventActive() ? event.EndTime : services_.calendar.TryGetEventStartTime(event.Id()).value_or(0);
}

bool CtUiInvoker::IsHudButtonShown() const { return EventUiInvoker::IsHudButtonShown() || IsNextRunAnnounced(); }

// The calendar may take a second to plan the next run. Until then, there is nothing to count down to.
bool CtUiInvoker::IsNextRunAnnounced() const {
    auto& event = services_.event;
    auto& calendar = services_.calendar;
    return services_.events.IsEventUnlocked(event) &&
           calendar.Settings().settings.find(event.Id())->second.isAnnounced &&
           calendar.TryGetEventStartTime(event.Id());
}

int CtUiInvoker::HudMarker() const { return HudFace() == "Timed" && HasNews() ? 1 : 0; }

bool CtUiInvoker::HasNews() const {
    const auto& event = services_.event;
    auto& config = event.Config().Config();
    return services_.offers.GetFreeOfferAmount(config.shopConfig.freePackId) > 0 ||
           event.BattlePass().IsMarkerVisible() || event.OfflineIncome().IsMaxTimeReached() ||
           config.royalMachineConfig.IsRoyalMachineMarkerVisible(
               services_.wallet.GetAmount(CtConstants::Resource::ROYAL_MACHINE_TOKEN));
}

// During a lesson, the button leads to the event's window even if rewards are waiting.
void CtUiInvoker::OnHudButtonClicked() {
    if (HasUnclaimedRewards() && !services_.guides.IsAnyGuideStarted())
        EventUiInvoker::OnHudButtonClicked();
    else
        scope.Start(ShowMainWindow());
}

// Before the lesson there is no welcome, since the lesson starts with the button that leads to the same window. Players
// who have joined the run or have just come back from the event's map get no welcome either.
bool CtUiInvoker::MayWelcome() const {
    const bool hasJoined = services_.event.DataLayer()->run.hasClickedGoButton;
    return services_.guides.IsGuideComplete(CT_GUIDE) && !hasJoined &&
           !services_.scenes.HasComeFrom(Constants::Scene::CAPTURE_TERRITORIES);
}

Flow<> CtUiInvoker::ShowMainWindow() { return navigator.Show<CtInfoWindow>(CtInfoPage::BattlePass); }

Flow<> CtUiInvoker::ShowForgottenRewardsWindow() { return navigator.Show<CtForgottenRewardsWindow>(); }

void CtUiInvoker::OnEventFinished() { navigator.BackToAndClose<CtInfoWindow>(); }

}  // namespace mapwright
