#pragma once
#include "engine/nodes/Node.h"
#include "services/audio/IAudioService.h"
#include "world/connections/DragCamera.h"
#include "world/economy/TryUnlockSectorCommand.h"

namespace mapwright {

class WorldSpaceUI;

// A sign over each sector that is still locked. The one over the next sector tells its price and sells it.
class SectorLockUI : public Component {
public:
    SectorLockUI(Node& node, const WorldSpaceUI& worldSpace, const MapSectors& sectors, TryUnlockSectorCommand& unlock,
                 IAudioService& audio);

    Node* PanelOf(int sector) const;  // nullptr for a sector that is open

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
    };

    void Update();
    void Place(Panel& panel, Vec2 point);
    Panel& PanelFor(int sector);
    State StateOf(int sector) const;
    void Fill(Panel& panel, const State& state);
    void OnUnlockClick(int sector);
    void ShowCoinsHint(Panel& panel);

    const WorldSpaceUI& worldSpace_;
    const MapSectors& sectors_;
    TryUnlockSectorCommand& unlock_;
    IAudioService& audio_;
    std::vector<Panel> panels_;
};

}  // namespace mapwright
