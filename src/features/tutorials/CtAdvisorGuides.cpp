#include "engine/base/Log.h"
#include "features/capture/advisors/AdvisorsFeature.h"
#include "features/capture/advisors/ui/AdvisorUpgradeWindows.h"
#include "features/capture/advisors/ui/AdvisorWindow.h"
#include "features/capture/advisors/ui/CtAdvisorSelectWindow.h"
#include "features/capture/map/CtMapBuildingInfo.h"
#include "features/tutorials/AppointmentLesson.h"
#include "features/tutorials/CardLesson.h"
#include "services/core/ids/ContentNames.h"
#include "shell/ui/HudNames.h"
#include "world/connections/DragCamera.h"

namespace mapwright {
namespace {

constexpr std::string_view upgradeGuide = "CtAdvisorGuide", cityGuide = "CtAppointAdvisorGuide";

// Leads the player through the collection and a card to the card's upgrade.
Flow<> CtAdvisorGuide(Lesson& lesson, Anchors& anchors, Navigator& navigator) {
    const auto windows = lesson.LockNavigationStep<AdvisorWindow, AdvisorUpgradeWindow>();
    const auto camera = lesson.LockCameraMove();
    const auto map = lesson.LockMapInput(MapUserInput::nowhere);
    if (!co_await lesson.Tap(std::string(HudRows::ADVISORS)) || !co_await lesson.Top<AdvisorWindow>()) co_return;
    if (co_await TapUpgradableCard<AdvisorUpgradeWindow>(lesson, anchors, navigator))
        co_await lesson.TapIn<AdvisorUpgradeWindow>("item_upgrade_button");
}

Triggers CardsAdded(AdvisorsFeature& advisors) {
    Triggers triggers;
    for (auto& advisor : advisors.Items()) triggers.Add(advisor.cards.Added);
    return triggers;
}

bool CanRaiseAdvisor(AdvisorsFeature& advisors) {
    return From(advisors.Items()).Any([&](auto& advisor) { return advisors.Upgrades().IsItemCanBeUpgraded(advisor); });
}

const Building* FirstCity(const CtMapBuildingInfo& owners) {
    for (auto* building : owners.BuildingsOf(CtConstants::Global::PLAYER_ID))
        if (building->Type() == BuildingTypes::City) return building;
    return nullptr;
}

// Leads the player through the popup of their city to an advisor for it.
Flow<> CtAppointAdvisorGuide(Lesson& lesson, const CtMapBuildingInfo& owners, DragCamera& dragCamera) {
    const auto windows = lesson.LockNavigationStep<CtAdvisorSelectWindow>();
    const auto* city = FirstCity(owners);
    if (!city) co_return;
    {
        const auto camera = lesson.LockCameraMove();
        const auto interface = lesson.LockUiStep();
        co_await dragCamera.ForceMoveCameraToHexTween(city->hex);
        if (!co_await lesson.TapBuilding(city->hex)) co_return;
    }
    const auto map = lesson.LockMapInput(MapUserInput::nowhere);
    const auto camera = lesson.LockCameraMove();
    {
        const auto popups = lesson.LockPopupsStep();
        if (!co_await lesson.Tap("popup_advisor", inTheLight)) co_return;
    }
    const auto window = co_await lesson.Top<CtAdvisorSelectWindow>();
    if (!window) co_return;
    if (auto* advisor = window->FirstUnlockedAvatar())
        co_await lesson.Tap(advisor->node, inTheLight);
    else
        Log::Error(cityGuide, "No unlocked advisor found.");
}

Triggers AdvisorOwned(AdvisorsFeature& advisors) {
    Triggers triggers;
    for (auto& advisor : advisors.Items()) triggers.Add(advisor.OnExistsOnlyChanged);
    return triggers;
}

bool OwnsAdvisor(AdvisorsFeature& advisors) { return From(advisors.Items()).Any(&InventoryItem::Exists); }

bool HasCityAdvisor(const CtAdvisorRoster& roster, const CtMapBuildingInfo& owners) {
    const auto* city = FirstCity(owners);
    return city && roster.AdvisorAt(city->id);
}

bool HasAppointedAdvisor(const CtAdvisorRoster& roster, const Buildings& buildings) {
    return From(buildings.All()).Any([&](auto& building) {
        return IsFactoryForAdvisor(roster, building) && roster.AdvisorAt(building.id);
    });
}

}  // namespace

GuideInvoker CtAdvisorGuideInvoker() {
    return {.name = upgradeGuide,
            .invoker = "CtAdvisorGuideInvoker",
            .title = upgradeGuide,
            .triggers = CardsAdded,
            .isGuideAllowed = CanRaiseAdvisor,
            .turn = GuideTurn::AfterOwnPlay,
            .isFoundMeanwhile = OwnsAdvisor,
            .script = CtAdvisorGuide};
}

GuideInvoker CtAppointmentAdvisorGuideInvoker() {
    return {.name = cityGuide,
            .invoker = "CtAppointmentAdvisorGuideInvoker",
            .title = cityGuide,
            .triggers = AdvisorOwned,
            .isGuideAllowed = OwnsAdvisor,
            .turn = GuideTurn::AfterOwnPlay,
            .isFoundMeanwhile = HasCityAdvisor,
            .script = CtAppointAdvisorGuide};
}

GuideInvoker CtAdvisorBuildingAppointmentGuideInvoker() {
    return FactoryAdvisorGuide("CtAdvisorBuildingAppointmentGuide", "CtAdvisorBuildingAppointmentGuideInvoker",
                               HasAppointedAdvisor);
}

}  // namespace mapwright
