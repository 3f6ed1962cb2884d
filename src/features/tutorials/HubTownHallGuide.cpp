#include "features/guides/GuideInvoker.h"
#include "features/hub/advisors/ui/HubAdvisorSelectWindows.h"
#include "features/hub/advisors/ui/HubTownHallWindow.h"
#include "features/hub/ui/HubWindow.h"
#include "features/tutorials/AppointmentLesson.h"
#include "services/core/ids/GuideNames.h"
#include "services/core/lifecycle/GuideStatus.h"
#include "shell/ui/HudNames.h"
#include "world/economy/WalletService.h"

namespace mapwright {
namespace {

const TapOptions onExpandButton{.hand = {.zRotation = 150, .isFlipped = true}};
const TapOptions onUpgradeButton{.hand = {.zRotation = 35}};

// Waits for a tap on a button in the town hall's window, whose list can't be scrolled meanwhile.
Flow<bool> TapInTownHall(Lesson& lesson, std::string anchor, TapOptions options) {
    const auto window = co_await lesson.Top<HubTownHallWindow>();
    if (!window) co_return false;
    {
        const auto interface = lesson.LockUiStep();  // closing the window now would end the lesson
        co_await Until([&] { return !window->IsScrolling(); });
    }
    const auto list = Lesson::LockScrollStep(window->node.Find("Ministries"));
    co_return co_await lesson.Tap(anchor, options);
}

Flow<> ShowUnlockedBuildings(Lesson& lesson) {
    const auto window = co_await lesson.Top<HubTownHallWindow>();
    if (!window) co_return;
    const auto interface = lesson.LockUiStep();
    window->ShowBounceAnimation();
    co_await Seconds(2);
}

// The same button starts the upgrade and then finishes it, which costs nothing here.
Flow<> UpgradeTownHall(Lesson& lesson, HubBuildingService& buildings) {
    if (!co_await TapInTownHall(lesson, "hub_upgrade_button", onUpgradeButton)) co_return;
    const auto window = co_await lesson.Top<HubTownHallWindow>();
    if (!window) co_return;
    auto& button = window->node.Find("Upgrade");
    {
        const auto interface = lesson.LockUiStep(button);
        const auto hand = lesson.ShowTapHand(button, onUpgradeButton.hand);
        const auto list = Lesson::LockScrollStep(window->node.Find("Ministries"));
        co_await Until([&] { return !buildings.townHall.data.isUpgrade; });
    }
    window->RedrawExpanded();
}

// The player may choose any advisor; the hand points at the first one.
Flow<> AppointMinister(Lesson& lesson, Anchors& anchors) {
    if (!co_await TapInTownHall(lesson, "hub_first_ministry", inTheLight)) co_return;
    const auto window = co_await lesson.Top<HubAdvisorSelectWindow>();
    if (!window) co_return;
    auto& list = window->node.Find("Advisors");
    const auto scrolling = Lesson::LockScrollStep(list);
    {
        const auto interface = lesson.LockUiStep();
        co_await Seconds(0.5f);  // until the list stops moving
    }
    const auto first = co_await anchors.Await("advisor_to_appoint");
    if (!first) co_return;
    std::vector<Handle<Node>> advisors;
    list.ForEach<AdvisorWindowAvatar>([&](auto& avatar) { advisors.emplace_back(avatar.node); });
    const auto interface = lesson.LockUiStep(first, {.alsoAllowed = advisors, .blackout = {}});
    const auto hand = lesson.ShowTapHand(first);
    co_await lesson.WaitForAnyButtonClick(advisors);
}

bool HasMinister(const HubAdvisorFeature& advisors) {
    return !advisors.MinistryAdvisorAppointmentService.All().empty();
}

// Leads the player from the first upgrade of the town hall to the first minister, and skips what is already done.
Flow<> HubTownHallGuide(Lesson& lesson, Anchors& anchors, HubBuildingService& buildings, HubAdvisorFeature& advisors) {
    const auto windows = lesson.LockNavigationStep<HubWindow, HubTownHallWindow, HubAdvisorSelectWindow>();
    const auto map = lesson.LockMapInput(MapUserInput::nowhere);
    const auto camera = lesson.LockCameraMove();

    const bool isUpgraded = buildings.townHall.Level() > 0;
    if (!co_await lesson.Tap(std::string(HudRows::HUB)) || (isUpgraded && HasMinister(advisors))) co_return;
    if (!co_await lesson.Top<HubWindow>() || !co_await lesson.Tap("hub_building_Townhall")) co_return;
    if (!isUpgraded) {
        co_await TapInTownHall(lesson, "hub_expand_button", onExpandButton);
        co_await ShowUnlockedBuildings(lesson);
        co_await UpgradeTownHall(lesson, buildings);
        co_await ShowUnlockedBuildings(lesson);
        co_await TapInTownHall(lesson, "hub_expand_button", onExpandButton);
    }
    co_await AppointMinister(lesson, anchors);
}

Triggers HubMayTeach(RuntimeFeaturesComposer& features, WalletService& wallet, GuideStatus& guides) {
    Triggers triggers(features.FeatureEnable, guides.OnGuideCompleted);
    if (auto* hammers = wallet.TryGetStorage(Constants::UserResource::Hub::HAMMER))
        triggers.Add(hammers->AddedOrRemoved);
    return triggers;
}

bool CanStartGuide(RuntimeFeaturesComposer& features, GuideStatus& guides, HubBuildingService& buildings,
                   HubBuildingUpgradeService& upgrades, HubAdvisorFeature& advisors) {
    if (!features.IsFeatureActive<HubFeature>() || !guides.IsGuideComplete(HUB_SUMMONING_GUIDE)) return false;
    auto& townHall = buildings.townHall;
    return townHall.Level() > 0 ? !HasMinister(advisors) : upgrades.CanUpgrade(townHall) || townHall.data.isUpgrade;
}

}  // namespace

GuideInvoker HubTownHallGuideInvoker() {
    return {.name = HUB_TOWN_HALL_GUIDE,
            .invoker = "HubTownHallGuideInvoker",
            .title = HUB_TOWN_HALL_GUIDE,
            .triggers = HubMayTeach,
            .isGuideAllowed = CanStartGuide,
            .turn = GuideTurn::AfterOwnPlay,
            .script = HubTownHallGuide};
}

}  // namespace mapwright
