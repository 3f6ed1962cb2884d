#pragma once
#include "features/transport/railroad/RailroadService.h"
#include "shell/view/MapModel.h"

namespace mapwright {

// Draws the fixed parts of the railroads: gravel, sleepers and rails along each line, platforms, tunnels and buffers.
// On closed hexes they look like a pale plan, and on locked ones they are hidden.
class TrackView : public IMapLayer {
public:
    static constexpr float tunnelMouth = 0.55f;  // from the middle of its hex

    TrackView(const RailroadService& railroads, Buildings& buildings, const Map& map, const Files& files,
              Pictures& pictures);

    void AddTo(const MapFrame& frame) override;
    void ChangeSprite(const Building& building, WorldSprite& sprite) override;

    // Returns the side of the track on which the station's house stands: the far side, where it hides no train.
    static Vec3 HouseSideOf(const RailroadBuilding& station, const RailroadInfo& line);
    // Returns the direction that leads out of a tunnel at an end of the line, one unit long.
    static Vec3 WayOutOf(const RailroadBuilding& tunnel, const RailroadInfo& line);

private:
    struct KeptTrack {
        Stamp stamp;
        int closed = -1, locked = -1;  // how many of its hexes are
    };

    const std::map<int, RailroadInfo>& Lines();
    void AddTrack(const MapFrame& frame, const RailroadInfo& line);
    void DrawTrack(Painter& painter, const RailroadInfo& line, const Camera& camera) const;
    void AddStructures(const MapFrame& frame, const RailroadInfo& line);

    const RailroadService& railroads_;
    Buildings& buildings_;
    const Map& map_;
    MapModel platform_, tunnel_, buffer_;
    Picture station_;
    std::map<int, KeptTrack> tracks_;  // by the index of their line
    std::optional<std::map<int, RailroadInfo>> idleLines_;
};

}  // namespace mapwright
