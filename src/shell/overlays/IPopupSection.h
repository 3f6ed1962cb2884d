#pragma once
// How a feature adds to the popup of a building.
//
//     class RepairSection : public IPopupSection {
//         PopupSectionLayout Layout() const override { return {"Enemies/Repair", PopupPlace::Alone}; }
//         bool IsShownFor(const Building& building) const override { return damage_.IsDamaged(building); }
//         void Show(Node& view, Building& building, Scope& shown) override {
//             shown.Add(view.Find<Button>("Repair").Clicked.Connect([this, &building] { Repair(building); }));
//         }
//     };
//     scene.Bind<RepairSection>().As<IPopupSection>();
//
// The layout is rebuilt each time the section appears. Its view and scope end when the section disappears, or the popup
// closes or moves to another building. An ad can outlast that, so show it with BuildingPopup::DoForAd. A building
// without a popup of its own gets one as soon as a section is shown for it.
#include "engine/nodes/Node.h"

namespace mapwright {

struct Building;

// Where a section goes in the popup, from top to bottom.
enum class PopupPlace {
    Facts,          // under what the building makes, needs and earns
    Shortcuts,      // side by side in one row
    BesideUpgrade,  // left of its buttons
    Buttons,        // under the upgrade
    Alone,          // in place of everything else, the title too
};

struct PopupSectionLayout {
    std::string_view name;  // of the file
    PopupPlace place;
    int order = 0;  // within a place, lower numbers come first, and equal ones in the order of binding
};

class IPopupSection {
public:
    virtual ~IPopupSection() = default;
    virtual PopupSectionLayout Layout() const = 0;
    virtual bool IsShownFor(const Building& building) const = 0;  // asked in each step while the popup is open
    virtual void Show(Node& view, Building& building, Scope& shown) = 0;
    virtual void Update(Node&, const Building&) {}  // after `Show`, and in each step
};

}  // namespace mapwright
