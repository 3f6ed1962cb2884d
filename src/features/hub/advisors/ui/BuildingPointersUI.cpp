#include "features/hub/advisors/ui/BuildingPointersUI.h"

#include "engine/nodes/Canvas.h"
#include "engine/widgets/Buttons.h"
#include "engine/widgets/Layouts.h"
#include "engine/widgets/Visuals.h"
#include "services/core/catalogues/ColorSettings.h"
#include "shell/overlays/PopupsController.h"
#include "shell/overlays/WorldSpaceUI.h"

namespace mapwright {
namespace {

// The camera sizes between which the signs fade, as multiples of its smallest size.
constexpr float startHidePointersDistance = 1.4f, endHidePointersDistance = 1.2f;
constexpr Color defaultColor = Color::FromHex(0x7E8FA6);
// If there is nobody to appoint, the sign is pale and small, so that players see the building first.
constexpr Color idleColor = Color::FromHex(0xABB8C8);
constexpr Vec2 idleScale{0.72f, 0.72f};

}  // namespace

BuildingPointersUI::BuildingPointersUI(AdvisorRoster& roster, Buildings& buildings, WorldSpaceUI& worldSpace,
                                       PopupsController& popups, const DragCamera& camera, Layouts& layouts)
    : roster_(roster),
      buildings_(buildings),
      worldSpace_(worldSpace),
      popups_(popups),
      camera_(camera),
      layouts_(layouts) {}

void BuildingPointersUI::Tick() {
    if (!roster_.IsOpen()) return;
    if (!std::exchange(isShown_, true)) Listen();
    std::erase_if(pointers_, [this](auto& pointer) {
        if (Takes(*pointer.building)) return false;
        pointer.holder->Remove();
        return true;
    });
    for (auto& building : buildings_.All())
        if (Takes(building) && !From(pointers_).Any([&](auto& pointer) { return pointer.building == &building; }))
            Register(building);
    for (auto& pointer : pointers_)
        pointer.holder->alpha = pointer.holder->FindAbove<Canvas>()->IsDead() ? Canvas::faint : 1;
}

void BuildingPointersUI::FadeAsPlayerComesNear() {
    const float distance = camera_.OrthographicSize() / camera_.CameraSizeSettings().min;
    const float alpha = std::clamp(
        (distance - endHidePointersDistance) / (startHidePointersDistance - endHidePointersDistance), 0.f, 1.f);
    for (auto& pointer : pointers_) {
        pointer.view->alpha = alpha;
        pointer.view->SetActive(alpha > 0);
    }
}

void BuildingPointersUI::Listen() {
    listeners_.Add(roster_.appointments.Appointed.Connect([this] { RedrawAll(); }));
    for (auto& advisor : roster_.advisors.Items())
        listeners_.Add(advisor.OnUpgradeOrExistsChanged.Connect([this] { RedrawAll(); }));
}

void BuildingPointersUI::Register(Building& building) {
    auto& holder = worldSpace_.RegisterExternalUi([&building] { return hexLayout.HexToPixel3(building.hex); });
    auto& view = layouts_.Build("OpenedAdvisorBuildingPointer", holder);
    pointers_.push_back({&building, &holder, &view});
    Animate(view, view.place.scale, {}, {1, 1}, 0.3f);
    view.LifeScope().Add(view.Get<Button>().Clicked.Connect([this, &building] {
        popups_.CloseAll();
        popups_.ShowPopupForBuilding(building);
    }));
    Redraw(pointers_.back());
}

void BuildingPointersUI::RedrawAll() {
    for (auto& pointer : pointers_) Redraw(pointer);
}

void BuildingPointersUI::Redraw(const Pointer& pointer) const {
    auto& view = *pointer.view;
    auto* advisor = roster_.AdvisorAt(pointer.building->id);
    const bool isIdle = !advisor && !roster_.HasAvailableAdvisor();
    view.Find("Plus").SetActive(!advisor);
    view.Find("Picture").SetActive(advisor != nullptr);
    view.Find("Marker").SetActive(advisor ? roster_.HasBetterAdvisor(*advisor) : !isIdle);
    view.Find("Sign").place.scale = isIdle ? idleScale : Vec2{1, 1};
    auto& color = view.Find<Shape>("Frame").style.fill;
    color = isIdle ? idleColor : defaultColor;
    if (!advisor) return;
    color = ColorSettings::GetRarityHeaderColor(advisor->settings.itemRarity);
    view.Find<Image>("Picture").Set(advisor->settings.TryGetSmallIcon());
}

}  // namespace mapwright
