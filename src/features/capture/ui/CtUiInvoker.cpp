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

// Rewards of an earlier run may have to wait for other windows, also when this event isn't the one that greets.
CtUiInvoker::CtUiInvoker(const CaptureTerritoriesEvent& event, const GameEventManager& events,
                         const RuntimeGameEventInfo& calendar, const OfferController& offers, WalletService& wallet,
                         const GuideStatus& guides, const SceneManagerService& scenes, const Services& services)
    : EventUiInvoker(event, WelcomePriority::CaptureTerritories, services),
      event_(event),
      events_(events),
      calendar_(calendar),
      offers_(offers),
      wallet_(wallet),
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

std::int64_t CtUiInvoker::HudTime() const {
    return IsEventActive() ? event_.EndTime : calendar_.TryGetEventStartTime(event_.Id()).value_or(0);
}

bool CtUiInvoker::IsHudButtonShown() const { return EventUiInvoker::IsHudButtonShown() || IsAnnounced(); }

// The calendar plans a run within a second. Until then there is nothing to count down to.
bool CtUiInvoker::IsAnnounced() const {
    return events_.IsEventUnlocked(event_) && calendar_.Settings().settings.find(event_.Id())->second.isAnnounced &&
           calendar_.TryGetEventStartTime(event_.Id());
}

int CtUiInvoker::HudMarker() const { return HudFace() == "Timed" && HasNews() ? 1 : 0; }

bool CtUiInvoker::HasNews() const {
    const auto& run = event_.Of();
    auto& config = run.Config.Config();
    return offers_.GetFreeOfferAmount(config.shopConfig.freePackId) > 0 || run.BattlePass.IsMarkerVisible() ||
           run.OfflineIncome->IsMaxTimeReached() ||
           config.royalMachineConfig.IsRoyalMachineMarkerVisible(
               wallet_.GetAmount(CtConstants::Resource::ROYAL_MACHINE_TOKEN));
}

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
