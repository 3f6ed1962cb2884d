#pragma once
#include "features/rewards/ui/InventoryWindow.h"
#include "world/economy/CityConfig.h"

namespace mapwright {

class AdvisorAppointmentsService;
class AdvisorsFeature;
class Buildings;

// An advisor's card in a list, with the building where the advisor works.
class AdvisorWindowCard : public InventoryWindowCard {
public:
    AdvisorWindowCard(Node& owner, const AdvisorAppointmentsService& appointments, const Buildings& buildings,
                      const CityConfig& cities)
        : InventoryWindowCard(owner), appointments_(appointments), buildings_(buildings), cities_(cities) {}

    void UpdateVisuals(Data data) override;

private:
    std::string PictureOfWorkplace(const InventoryItem& advisor) const;  // empty if there is none

    const AdvisorAppointmentsService& appointments_;
    const Buildings& buildings_;
    const CityConfig& cities_;
};

// Shows all advisors of the event. In the event's scene, this window takes the place of the player's collection.
class AdvisorWindow : public Window, public IInventoryWindowController {
public:
    AdvisorWindow(Node& view, AdvisorsFeature& advisors, const InventoryNotificationService& markers,
                  Navigator& navigator);

    Tween ScrollTween() const override { return scrollTween_; }
    InventoryWindowCard* GetFirstAvailableToUpgradeCell() const override {
        return panel_.GetFirstAvailableToUpgradeCell();
    }

private:
    void OnShow() override;
    void OnFocus() override;
    InventoryWindowCard::Data CreateCardWindowData(InventoryItem& advisor);

    AdvisorsFeature& advisors_;
    const InventoryNotificationService& markers_;
    Navigator& navigator_;
    InventoryWindowItemsPanel& panel_;
    Tween scrollTween_;
};

}  // namespace mapwright
