#pragma once
#include "shell/overlays/BuildingLabel.h"
#include "shell/overlays/PopupsController.h"
#include "world/connections/DragCamera.h"

namespace mapwright {

// Signs at the edge of the screen that lead to what waits for the player beyond it: the next sector once it is for
// sale, cities that can grow, fulfilled quests, a rocket that nothing is brought to.
class MapPointers : public Component {
public:
    MapPointers(Node& node, DragCamera& camera, const MapSectors& sectors, Buildings& buildings,
                const MapEconomy& economy, PopupsController& popups);

private:
    struct Target {
        FractionalHex hex;
        std::string_view icon;
        Building* building = nullptr;
    };

    std::vector<Target> FindTargets();
    Vec2 PointOf(FractionalHex hex) const;
    void Update();
    void FindBuildings();
    void AddSign();
    void Place(std::size_t index, bool isNew);
    Vec2 FindPlace(Vec2 point) const;
    Flow<> GoTo(Target target);

    DragCamera& camera_;
    const MapSectors& sectors_;
    Buildings& buildings_;
    const MapEconomy& economy_;
    PopupsController& popups_;
    std::vector<Target> targets_;
    std::vector<Node*> signs_;
    std::vector<Vec2> taken_;  // where buildings and the signs placed so far lie on the screen
};

}  // namespace mapwright
