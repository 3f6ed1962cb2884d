#include "features/guides/GuideInvoker.h"
#include "features/hub/advisors/ui/AdvisorSelectWindow.h"
#include "features/hub/advisors/ui/HubAcademyWindow.h"
#include "features/hub/advisors/ui/HubAdvisorDropWindow.h"
#include "features/hub/advisors/ui/HubAdvisorSelectWindows.h"
#include "features/hub/advisors/ui/HubAdvisorUpgradeWindow.h"
#include "features/hub/advisors/ui/HubShrineWindow.h"
#include "features/hub/advisors/ui/SmallAdvisorWindows.h"
#include "features/hub/advisors/ui/SummoningGuideWindows.h"
#include "features/hub/ui/HubWindow.h"
#include "features/tutorials/AppointmentLesson.h"
#include "features/tutorials/CardLesson.h"
#include "services/core/ids/ContentNames.h"
#include "services/core/ids/GuideNames.h"
#include "services/persistence/GameStateDataLayer.h"
#include "shell/overlays/PopupsController.h"
#include "shell/ui/HudNames.h"

namespace mapwright {
namespace {

constexpr std::string_view backFromBuilding = "hub_building_back";
const TapOptions onBackButton{.lock = {.blackout = {}}, .hand = {.zRotation = 35}};

Flow<> EarnCrystal(Lesson& lesson, Navigator& navigator, bool& isGiven) {
    constexpr auto crystal = Constants::UserResource::Hub::SUMMONING_CRYSTAL;
    co_await navigator.ShowWindow<HubSummoningCrystalEarnGuideWindow>();
    const auto interface = lesson.LockUiStep();
    co_await Seconds(1.5f);
    lesson.GiveOnce(isGiven, {crystal, 1}, "");
    co_await Seconds(1.5f);
}

Flow<> ExplainSummoning(Lesson& lesson, Navigator& navigator) {
    const auto window = co_await navigator.ShowWindow<HubSummoningCrystalGuideWindow>();
    const auto interface =
        lesson.LockUiStep(window->node.Find("Continue"), {.alsoAllowed = {window->node.Find("Close")}, .blackout = {}});
    co_await lesson.WaitUntilRead<HubSummoningCrystalGuideWindow>();
}

Flow<bool> EnterBuilding(Lesson& lesson, KeptText building) {
    co_return co_await lesson.Top<HubWindow>() && co_await lesson.Tap(fmt::format("hub_building_{}", building));
}

// `SummonAdvisor`, `UpgradeAdvisor` and `AppointToCity` end early if their next target is missing.
Flow<> SummonAdvisor(Lesson& lesson) {
    if (!co_await lesson.Tap(std::string(HudRows::HUB))) co_return;
    if (!co_await EnterBuilding(lesson, Constants::Hub::SHRINE_ID) || !co_await lesson.Top<HubShrineWindow>())
        co_return;
    if (co_await lesson.Tap("shrine_summon_one", inTheLight) && co_await lesson.Top<HubAdvisorDropWindow>())
        co_await lesson.WaitUntilRead<HubAdvisorDropWindow>();
    if (co_await lesson.Top<HubShrineWindow>()) co_await lesson.Tap(std::string(backFromBuilding), onBackButton);
}

Flow<> ShowUpgrade(Lesson& lesson, HubAdvisorUpgradeWindow& window) {
    auto look = lesson.LockUiStep(window.node.Find("BonusPanel"),
                                  {.blackout = BlackoutSettings{.maskWidth = 0.003f, .withAnimation = true}});
    co_await Seconds(2);
    look.blackout.End();
}

Flow<> UpgradeAdvisor(Lesson& lesson, Anchors& anchors, Navigator& navigator) {
    if (!co_await EnterBuilding(lesson, Constants::Hub::ACADEMY_ID) || !co_await lesson.Top<HubAcademyWindow>())
        co_return;
    if (!co_await TapUpgradableCard<HubAdvisorUpgradeWindow>(lesson, anchors, navigator, inTheLight)) co_return;
    if (const auto window = co_await lesson.Top<HubAdvisorUpgradeWindow>()) {
        co_await ShowUpgrade(lesson, *window);
        co_await lesson.TapIn<HubAdvisorUpgradeWindow>("item_upgrade_button");
        co_await lesson.Tap(window->node.Find("Close"), inTheLight);
    }
    if (co_await lesson.Top<HubAcademyWindow>()) co_await lesson.Tap(std::string(backFromBuilding), onBackButton);
}

Flow<> AppointToCity(Lesson& lesson, Navigator& navigator, Hex city) {
    if (navigator.TryGetTopScreen<HubWindow>()) co_await lesson.Tap("hub_back", inTheLight);
    {
        const auto interface = lesson.LockUiStep();
        const auto camera = co_await lesson.FollowCameraStep(city);
        co_await Seconds(1);
        if (!co_await lesson.TapBuilding(city)) co_return;
    }
    const auto popups = lesson.LockPopupsStep();
    if (co_await lesson.Tap("popup_advisor", inTheLight) && co_await lesson.Top<AdvisorBuildingSelectWindow>())
        co_await lesson.Tap("advisor_to_appoint", inTheLight);
}

const Building* FirstCityWithoutAdvisor(const Buildings& buildings, const HubAdvisorFeature& advisors) {
    const auto* city = From(buildings.All()).FirstOrDefault([](auto& building) {
        return building.open && building.Type() == BuildingTypes::City;
    });
    return city && !advisors.MapAdvisorAppointmentService.Knows(city->id) ? city : nullptr;
}

// Leads the player from their first crystal to an advisor at work, and skips what they have already done.
Flow<> HubSummoningGuide(Lesson& lesson, Navigator& navigator, Anchors& anchors, HubAdvisorFeature& advisors,
                         Buildings& buildings, GameStateDataLayer& state) {
    const auto windows =
        lesson.LockNavigationStep<HubWindow, AdvisorBuildingSelectWindow, HubSummoningCrystalEarnGuideWindow,
                                  HubSummoningCrystalGuideWindow, HubShrineWindow, HubAcademyWindow,
                                  HubAdvisorUpgradeWindow, HubAdvisorDropWindow, HubAdvisorRewardWindow,
                                  HubAdvisorSelectWindow>();
    const auto input = lesson.LockMapInput(MapUserInput::nowhere);
    const auto camera = lesson.LockCameraMove();

    const bool hasAdvisor = From(advisors.Items()).Any([](auto& advisor) { return advisor.Exists(); });
    const bool hasCards = From(advisors.Items()).Any([](auto& advisor) { return advisor.cards.Count() > 0; });
    const auto* city = FirstCityWithoutAdvisor(buildings, advisors);
    if (!hasAdvisor && !hasCards) {
        if (!state->isHubSummoningGuideCrystal)
            co_await EarnCrystal(lesson, navigator, state->isHubSummoningGuideCrystal);
        co_await ExplainSummoning(lesson, navigator);
        co_await SummonAdvisor(lesson);
    }
    if (!hasAdvisor && (!hasCards || co_await lesson.Tap(std::string(HudRows::HUB))))
        co_await UpgradeAdvisor(lesson, anchors, navigator);
    if (city) co_await AppointToCity(lesson, navigator, city->hex);
}

}  // namespace

GuideInvoker HubSummoningGuideInvoker() {
    return {.name = HUB_SUMMONING_GUIDE,
            .invoker = "HubSummoningGuideInvoker",
            .title = HUB_SUMMONING_GUIDE,
            .triggers = [](RuntimeFeaturesComposer& features) { return Triggers(features.FeatureEnable); },
            .isGuideAllowed = [](HubAdvisorFeature& advisors) { return advisors.IsOpen(); },
            .turn = GuideTurn::AfterOwnPlay,
            .script = HubSummoningGuide,
            .onEnd = [](PopupsController& popups) { popups.CloseAll(); }};
}

}  // namespace mapwright
