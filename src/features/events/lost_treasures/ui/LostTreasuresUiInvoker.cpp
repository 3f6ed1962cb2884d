#include "features/events/lost_treasures/ui/LostTreasuresUiInvoker.h"

#include "features/events/lost_treasures/ui/LostTreasuresEventWindows.h"
#include "features/events/lost_treasures/ui/LostTreasuresOfferWindow.h"
#include "features/events/lost_treasures/ui/LostTreasuresWindow.h"
#include "features/events/lost_treasures/ui/MilestonePanel.h"
#include "services/core/ids/GuideNames.h"
#include "services/core/session/GuideStatus.h"

namespace mapwright {

LostTreasuresUiInvoker::LostTreasuresUiInvoker(LostTreasuresEvent& event, LostTreasuresInfo& info,
                                               const GuideStatus& guides, const Services& services)
    : EventUiInvoker(event, WelcomePriority::LostTreasures, services), event_(event), info_(info), guides_(guides) {}

std::string_view LostTreasuresUiInvoker::HudFace() const {
    return HasUnclaimedRewards() || IsIntroduced() ? EventUiInvoker::HudFace() : "Start";
}

// The lesson leads through the welcome, also when it begins a second time.
bool LostTreasuresUiInvoker::IsIntroduced() const {
    return guides_.IsGuideComplete(LOST_TREASURES_GUIDE) && info_.record->isStartButtonPressed;
}

Flow<> LostTreasuresUiInvoker::ShowWelcomeWindow() { return navigator.Show<LostTreasuresWelcomeWindow>(); }

Flow<> LostTreasuresUiInvoker::ShowMainWindow() { return navigator.Show<LostTreasuresWindow>(); }

Flow<> LostTreasuresUiInvoker::ShowForgottenRewardsWindow() {
    return navigator.Show<LostTreasuresForgottenRewardsWindow>();
}

void LostTreasuresUiInvoker::OnEventFinished() {
    CloseWindows<LostTreasuresWelcomeWindow, LostTreasuresOfferWindow, MilestonePanel, LostTreasuresWindow>();
}

}  // namespace mapwright
