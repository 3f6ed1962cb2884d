#include "features/events/secrets_of_the_sea/ui/SecretsOfTheSeaEventWindows.h"

#include "features/events/battle_pass/BattlePassTexts.h"
#include "features/events/secrets_of_the_sea/SecretsOfTheSeaTexts.h"
#include "shell/ui/WindowKit.h"

namespace mapwright {

void SecretsOfTheSeaForgottenRewardsWindow::OnShow() {
    using namespace Constants::Localization;
    income_ = event_.Income();
    node.Find<Text>("Body").SetKey(BattlePass::FORGOTTEN_REWARDS_BODY,
                                   {Localized(SecretsOfTheSea::SECRETS_OF_THE_SEA)});
    event_.TrackScreenOpen(Row().id);
}

}  // namespace mapwright
