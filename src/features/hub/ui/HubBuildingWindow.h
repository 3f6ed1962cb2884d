#pragma once
#include "features/hub/ui/HubBotWindowPanel.h"
#include "features/hub/ui/HubFooterInfoPanel.h"
#include "features/hub/ui/IHubWindow.h"
#include "shell/ui/FeedbackService.h"

namespace mapwright {

// The frame of every building's window: its name and level, the footer with details, and the panel with its upgrade.
// The window's layout uses "HubBuildingWindow" and adds what is specific to the building to "Body" and "CustomData".
//
//     class HubAcademyWindow : public HubBuildingWindow, public IHubAcademyWindow {
//     public:
//         HubAcademyWindow(Node& view, const Services& services)
//             : HubBuildingWindow(view, services, services.buildings.academy, {.headerKey = HEADER}) {}
//         void SetData(bool expand) override { neededToExpandUpgradePanel = expand; }
//     private:
//         void UpdateVisual() override { ShowCards(); HubBuildingWindow::UpdateVisual(); }
//     };
class HubBuildingWindow : public Window, public IHubWindow, public IDisableBuildingSound {
public:
    struct Services {
        HubBuildingService& buildings;
        HubBuildingUpgradeService& upgrades;
        AudioService& audio;
    };

    const HubBuilding& Building() const { return building; }

protected:
    struct Look {
        std::string_view headerKey;
        std::string_view sound = {};  // heard for as long as the window has the focus
    };
    HubBuildingWindow(Node& view, const Services& services, HubBuilding& building, Look look)
        : Window(view), services(services), building(building), look_(look) {}

    void OnFocus() override;
    void OnBlur() override;
    virtual void UpdateVisual();  // at each focus, and when the building's upgrade starts or ends
    // What a tap on the upgrade does while another building blocks it. If empty, the usual notice names that building.
    virtual std::function<void()> UpgradeBlockedAction() { return {}; }

    HubBotWindowPanel& BotWindowPanel() { return node.Find<HubBotWindowPanel>("BotWindowPanel"); }
    HubFooterInfoPanel& FooterInfoPanel() { return node.Find<HubFooterInfoPanel>("FooterInfoPanel"); }

    const Services services;
    HubBuilding& building;
    bool neededToExpandUpgradePanel = false;  // the next redraw unfolds the footer

private:
    const Look look_;
};

}  // namespace mapwright
