#pragma once
#include "engine/flow/Tween.h"
#include "services/audio/IAudioService.h"
#include "shell/ui/Hud.h"
#include "world/economy/TryUnlockSectorCommand.h"

namespace mapwright {

class BuildingPopup;
class WorldSpaceUI;

// Shows a panel over each locked sector. Once the next sector is for sale, its panel shows the price and sells it.
class SectorLockUI {
public:
    struct Services {
        UiHierarchyProvider& interface;
        const Hud& hud;
        const WorldSpaceUI& worldSpace;
        const BuildingPopup& popup;
        const MapSectors& sectors;
        TryUnlockSectorCommand& unlock;
        IAudioService& audio;
    };
    explicit SectorLockUI(const Services& services);

    void Tick();
    void Redraw();
    Node* PanelOf(int sector) const;          // nullptr for a sector that isn't locked
    std::optional<Rect> OfferBounds() const;  // of the panel that sells the next sector, while it is visible

private:
    struct State {
        bool isNext = false, needsHelp = false;
        Refusal check;
        friend bool operator==(const State&, const State&) = default;
    };
    struct Panel {
        int sector;
        Handle<Node> view;
        State shown = {};
        Tween hint = {};
        std::optional<Vec2> tapOnPopup = {};  // where the finger last was on a popup that covers the panel
    };

    void Place(Panel& panel, Vec2 point);
    Vec2 KeepWhole(Node& sign, Vec2 point) const;
    Panel& PanelFor(int sector);
    State StateOf(int sector) const;
    void Fill(Panel& panel, const State& state);
    void OnUnlockClick(int sector);
    void ShowCoinsHint(Panel& panel);

    const Services services_;
    std::vector<Panel> panels_;
};

}  // namespace mapwright
