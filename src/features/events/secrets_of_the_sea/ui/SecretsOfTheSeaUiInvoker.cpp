#include "features/events/secrets_of_the_sea/ui/SecretsOfTheSeaUiInvoker.h"

#include "features/events/secrets_of_the_sea/ui/SecretsOfTheSeaEventWindows.h"
#include "features/events/secrets_of_the_sea/ui/SecretsOfTheSeaGoalWindow.h"
#include "features/events/secrets_of_the_sea/ui/SecretsOfTheSeaWindow.h"

namespace mapwright {

std::string_view SecretsOfTheSeaUiInvoker::HudFace() const {
    if (HasUnclaimedRewards()) return "Claim";
    return event_.IsSeenByPlayer() ? "Timed" : "Start";
}

// During a run, forgotten rewards of an earlier run are marked too.
int SecretsOfTheSeaUiInvoker::HudMarker() const {
    return IsEventActive() ? std::max(event_.Grid().ClaimableCount(), HasUnclaimedRewards() ? 1 : 0) : 0;
}

Flow<> SecretsOfTheSeaUiInvoker::ShowMainWindow() { return navigator.Show<SecretsOfTheSeaWindow>(); }

Flow<> SecretsOfTheSeaUiInvoker::ShowForgottenRewardsWindow() {
    return navigator.Show<SecretsOfTheSeaForgottenRewardsWindow>();
}

void SecretsOfTheSeaUiInvoker::OnEventFinished() {
    CloseWindows<SecretsOfTheSeaRuleWindow, SecretsOfTheSeaGoalWindow, SecretsOfTheSeaWindow>();
}

}  // namespace mapwright
