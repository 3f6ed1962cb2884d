#include "engine/nodes/Stage.h"
#include "features/events/lost_treasures/LostTreasuresExcavationService.h"
#include "features/events/lost_treasures/ui/LostTreasuresDiscoveryPage.h"
#include "features/events/lost_treasures/ui/LostTreasuresEventWindows.h"
#include "features/events/lost_treasures/ui/LostTreasuresWindow.h"
#include "features/guides/GuideInvoker.h"
#include "features/tutorials/EventLesson.h"
#include "services/core/ids/GuideNames.h"
#include "services/core/lifecycle/GuideStatus.h"
#include "shell/ui/HudNames.h"
#include "shell/ui/UiExtensions.h"
#include "world/economy/WalletService.h"

namespace mapwright {
namespace {

constexpr float secondsBeforeHand = 3;

UiLockOptions LightWith(std::vector<Handle<Node>> alsoAllowed = {}) {
    return {.alsoAllowed = std::move(alsoAllowed), .blackout = std::nullopt};
}

Flow<> PointLater(Lesson& lesson, Handle<Node> target) {
    co_await Seconds(secondsBeforeHand);
    const auto hand = lesson.ShowTapHand(target);
    co_await Until([] { return false; });
}

// Waits until the player has marked one of the rewards and confirmed it.
Flow<bool> ChooseTopReward(Lesson& lesson, LostTreasuresDiscoveryPage& page) {
    constexpr float fadeSeconds = 0.5f;
    page.ShowPanel(LostTreasuresDiscoveryPage::topRewardPanel, fadeSeconds);
    {
        const auto interface = lesson.LockUiStep();  // leaving the page now would end the lesson
        co_await Seconds(fadeSeconds);
    }
    const auto rewards = page.TopRewards();
    {
        const auto lock = lesson.LockUiStep(rewards.front(), {.alsoAllowed = rewards,
                                                              .blackout = BlackoutSettings{.maskWidth = 0.0017f},
                                                              .hole = page.node.Find("Panels/TopReward/Rewards")});
        const auto hand = lesson.ShowTapHand(rewards.front());
        if (!co_await lesson.WaitForAnyButtonClick(rewards)) co_return false;
    }
    co_return co_await lesson.Tap("lost_treasures_select", {.lock = {.alsoAllowed = rewards}});
}

Flow<> ShuffleStones(Lesson& lesson, Anchors& anchors) {
    const auto prompt = co_await anchors.Await("lost_treasures_shuffle");
    if (!prompt) co_return;
    const auto lock = lesson.LockUiStep(prompt, LightWith());
    const auto hand = lesson.ShowTapHand(prompt);
    co_await AwaitScreenTap(prompt->GetStage().input);
}

// Leads the player from the event's button through the welcome and the rules to the first stone. The window stays open.
Flow<> LeadToFirstStone(Lesson& lesson, Anchors& anchors, LostTreasuresExcavationService& excavation) {
    const auto windows =
        lesson.LockNavigationStep<LostTreasuresWelcomeWindow, LostTreasuresWindow, LostTreasuresInfoWindow>();
    const ButtonsOnly locks(lesson);
    if (!co_await TapEventButton(lesson, HudRows::LOST_TREASURES)) co_return;
    if (!co_await lesson.Top<LostTreasuresWelcomeWindow>()) co_return;
    if (!co_await lesson.Tap("lost_treasures_start", {.lock = LightWith()})) co_return;
    if (!co_await lesson.Top<LostTreasuresWindow>()) co_return;
    if (!co_await lesson.Tap("lost_treasures_info")) co_return;
    if (!co_await lesson.Top<LostTreasuresInfoWindow>()) co_return;
    co_await lesson.WaitUntilRead<LostTreasuresInfoWindow>();

    const auto window = co_await lesson.Top<LostTreasuresWindow>();
    if (!window) co_return;
    auto& page = window->node.Find<LostTreasuresDiscoveryPage>("Pages/Discovery");
    if (!co_await ChooseTopReward(lesson, page)) co_return;
    if (excavation.CurrentRewardIndex() == 0) co_await ShuffleStones(lesson, anchors);

    const auto stones = page.ClosedStones();
    if (stones.empty()) co_return;  // the event has ended, which closed the window
    const auto lock = lesson.LockUiStep(stones.front(), LightWith(stones));
    co_await Any(lesson.WaitForAnyButtonClick(stones), PointLater(lesson, stones.front()));
}

// While rewards of an earlier event are unclaimed, the button leads to those instead.
bool LeadsToWelcome(RuntimeFeaturesComposer& features, LostTreasuresInfo& info) {
    return features.IsFeatureActive<LostTreasuresEvent>() && !info.HasForgottenRewards();
}

Flow<> LostTreasuresGuide(Lesson& lesson, Anchors& anchors, LostTreasuresExcavationService& excavation,
                          RuntimeFeaturesComposer& features, LostTreasuresInfo& info) {
    return TeachDuring<LostTreasuresEvent>(lesson, features, LeadsToWelcome(features, info),
                                           LeadToFirstStone(lesson, anchors, excavation));
}

// Gives the player a pickaxe if they have none: one is enough for the first stone.
void Prepare(LostTreasuresExcavationService& excavation, WalletService& wallet) {
    constexpr std::string_view pickaxe = Constants::UserResource::LostTreasures::PICKAXE;
    excavation.ForgetTopReward();
    if (wallet.GetAmount(pickaxe) <= 0) wallet.Accrue(PriceAward{pickaxe, 1}, "tutorial");
}

}  // namespace

GuideInvoker LostTreasuresGuideInvoker() {
    return {
        .name = LOST_TREASURES_GUIDE,
        .invoker = "LostTreasuresGuideInvoker",
        .title = LOST_TREASURES_GUIDE,
        .triggers = [](RuntimeFeaturesComposer& features,
                       GuideStatus& guides) { return Triggers(features.FeatureEnable, guides.OnGuideCompleted); },
        .isGuideAllowed = LeadsToWelcome,
        .turn = GuideTurn::AfterOwnPlay,
        .isFoundMeanwhile = [](LostTreasuresInfo& info) { return info.record->milestoneData.spendPickaxeCount > 0; },
        .script = LostTreasuresGuide,
        .onStart = Prepare};
}

}  // namespace mapwright
