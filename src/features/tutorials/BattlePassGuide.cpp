#include "features/events/battle_pass/ui/BattlePassEventWindows.h"
#include "features/events/battle_pass/ui/BattlePassWindow.h"
#include "features/guides/GuideInvoker.h"
#include "features/tutorials/EventLesson.h"
#include "services/core/ids/GuideNames.h"
#include "services/core/lifecycle/GuideStatus.h"
#include "shell/ui/HudNames.h"

namespace mapwright {
namespace {

// While rewards of an earlier pass are unclaimed, the button leads to those instead.
bool LeadsToWelcome(RuntimeFeaturesComposer& features, BattlePassInfo& info) {
    return features.IsFeatureActive<BattlePassEvent>() && !info.HasForgottenRewards();
}

Flow<> BattlePassGuide(Lesson& lesson, RuntimeFeaturesComposer& features, BattlePassInfo& info) {
    return TeachDuring<BattlePassEvent>(lesson, features, LeadsToWelcome(features, info),
                                        LeadToRules<BattlePassWelcomeWindow, BattlePassWindow, BattlePassRuleWindow>(
                                            lesson, HudRows::BATTLE_PASS, "battle_pass_start", "battle_pass_info"));
}

Triggers PassMayRun(RuntimeFeaturesComposer& features, ActiveBattlePassState& state, GuideStatus& guides) {
    return Triggers(features.FeatureEnable, state.RewardClaimed, guides.OnGuideCompleted);
}

}  // namespace

GuideInvoker BattlePassGuideInvoker() {
    return {.name = BATTLE_PASS_GUIDE,
            .invoker = "BattlePassGuideInvoker",
            .title = BATTLE_PASS_GUIDE,
            .triggers = PassMayRun,
            .isGuideAllowed = LeadsToWelcome,
            .turn = GuideTurn::AfterOwnPlay,
            .isFoundMeanwhile = [](ActiveBattlePassState& pass) { return pass.Data().isStartButtonClicked; },
            .script = BattlePassGuide};
}

}  // namespace mapwright
