#pragma once
#include "features/hub/advisors/AdvisorRoster.h"
#include "features/hub/advisors/ui/AdvisorWindowAvatar.h"
#include "shell/ui/IDisableBuildingSound.h"
#include "shell/ui/Window.h"

namespace mapwright {

class Anchors;
class HubBuildingService;
class HubDoors;
class Navigator;

// The services of every window that appoints advisors; the container provides them.
struct AdvisorSelectServices {
    AdvisorSelectServices(Navigator& navigator, Anchors& anchors, HubDoors& doors, const HubBuildingService& village,
                          const Buildings& map, Scope& scene)
        : navigator(navigator), anchors(anchors), doors(doors), village(village), map(map), scene(scene) {}
    Navigator& navigator;
    Anchors& anchors;
    HubDoors& doors;
    const HubBuildingService& village;
    const Buildings& map;
    Scope& scene;  // for what continues after the window has closed
};

// Lists all advisors of an inventory, usually with the player's own first. Derived windows decide how each advisor
// looks and what a tap does. An advisor that was found but has no level yet can't work: a tap leads to the first
// upgrade. Lessons find the advisor to choose as the anchor "advisor_to_appoint": the first one who is free, or else
// the first one owned.
class AdvisorSelectWindow : public Window, public IDisableBuildingSound {
public:
    // Both return the first in the order in which they are shown, or nullptr if there is none.
    AdvisorWindowAvatar* FirstUnlockedAvatar() const;
    AdvisorWindowAvatar* FirstAvailableUnlockedAvatar() const;

protected:
    AdvisorSelectWindow(Node& view, Inventory& advisors, AdvisorSelectServices& services)
        : Window(view), services(services), advisors(advisors) {}

    virtual AdvisorWindowAvatar::Look LookOf(const InventoryItem& advisor) const = 0;
    virtual void OnAdvisorClicked(const InventoryItem& advisor) = 0;
    virtual Flow<> ShowUpgradeOf(const InventoryItem& advisor);  // by default, in the village's window
    virtual void Redraw();
    virtual std::vector<InventoryItem*> InOrder() const;

    void OnShow() override;
    void OnFocus() override;

    AdvisorSelectServices& services;
    Inventory& advisors;

private:
    void ShowAvatar(AdvisorWindowAvatar& avatar, const InventoryItem& advisor) const;

    std::vector<AdvisorWindowAvatar*> avatars_;
    Connection anchor_;
};

// Chooses the advisor of a building. Each tap takes effect at once: a tap on the advisor who works there frees the
// building. An advisor who works elsewhere only moves after the player has confirmed it.
class AdvisorBuildingSelectWindow : public AdvisorSelectWindow {
public:
    void SetData(BuildingId building) { building_ = building; }

protected:
    AdvisorBuildingSelectWindow(Node& view, AdvisorRoster& roster, AdvisorSelectServices& services)
        : AdvisorSelectWindow(view, roster.advisors, services), roster_(roster) {}

    void OnFocus() override;
    AdvisorWindowAvatar::Look LookOf(const InventoryItem& advisor) const override;
    void OnAdvisorClicked(const InventoryItem& advisor) override;
    virtual void OnMoved() {}  // after an advisor has moved here from elsewhere

private:
    bool TakesAdvisor() const;  // false once a rival has captured the building

    AdvisorRoster& roster_;
    BuildingId building_ = BuildingId::Unknown;
};

}  // namespace mapwright
