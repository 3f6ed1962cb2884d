#include "features/events/battle_pass/ui/BattlePassEventWindows.h"
#include "features/events/battle_pass/ui/BattlePassWindow.h"
#include "features/guides/Lesson.h"
#include "features/tutorials/Tutorials.h"
#include "services/core/ids/GuideNames.h"
#include "services/core/session/GuideStatus.h"
#include "shell/ui/HudNames.h"

namespace mapwright {
namespace {

// From the button over the welcome into the pass, and on to its rules, which stay open.
Flow<> BattlePassGuide(Lesson& lesson) {
    const auto windows = lesson.LockNavigationStep<BattlePassWelcomeWindow, BattlePassWindow, BattlePassRuleWindow>();
    const auto map = lesson.LockMapInput(Hex(0, 0));
    const auto interface = lesson.LockUiStep();
    const auto popups = lesson.LockPopupsStep();
    const auto camera = lesson.LockCameraMove();

    if (!co_await lesson.Tap(std::string(HudRows::BATTLE_PASS), {.hand = {.isMirrored = true}})) co_return;
    if (!co_await lesson.TapIn<BattlePassWelcomeWindow>("battle_pass_start")) co_return;
    co_await lesson.TapIn<BattlePassWindow>("battle_pass_info");
}

Triggers PassMayRun(RuntimeFeaturesComposer& features, ActiveBattlePassState& state, GuideStatus& guides) {
    return Triggers(features.FeatureEnable, state.RewardClaimed, guides.OnGuideCompleted);
}

// While the rewards of an earlier pass wait, the button leads to those.
bool LeadsToWelcome(RuntimeFeaturesComposer& features, BattlePassInfo& info) {
    return features.IsFeatureActive<BattlePassEvent>() && !info.HasForgottenRewards();
}

}  // namespace

GuideInvoker BattlePassGuideInvoker() {
    return {.name = BATTLE_PASS_GUIDE,
            .invoker = "BattlePassGuideInvoker",
            .title = BATTLE_PASS_GUIDE,
            .triggers = PassMayRun,
            .isGuideAllowed = LeadsToWelcome,
            .script = BattlePassGuide};
}

}  // namespace mapwright
