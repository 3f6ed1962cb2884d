#pragma once
#include "features/transport/port/MapPortService.h"
#include "features/transport/ui/Exhaust.h"
#include "features/transport/ui/MapPortSettings.h"
#include "shell/overlays/LabelPainter.h"
#include "shell/view/MapModel.h"
#include "world/connections/DragCamera.h"

namespace mapwright {

// Draws the ports in the colour of their pair, with pier and weather vane, the dotted lines to locked partners, and
// paddle steamers with their wake.
class PortView : public IMapLayer {
public:
    struct Services {
        MapPortService& ports;
        const MapPortSettings& settings;
        const Map& map;
        const DragCamera& camera;
        LabelPainter& icons;
        const Files& files;
        Pictures& pictures;
    };
    explicit PortView(const Services& services);

    static constexpr float seaLevel = -0.3f;

    void Tick();
    void AddTo(const MapFrame& frame) override;
    void ChangeSprite(const Building& building, WorldSprite& sprite) override;

private:
    struct Look {
        Picture house;
        MapModel boat, wheel;
    };
    struct Traces {
        Exhaust wake, smoke;
    };

    void AddPier(const MapFrame& frame, const Port& port);
    void AddDottedLine(const MapFrame& frame, const Port& port) const;
    void AddBoat(const MapFrame& frame, const Port& port);
    void DrawBoat(Painter& painter, const Port& port);

    const Services services_;
    MapModel pier_, vane_;
    Picture dot_;
    std::vector<Look> looks_;    // by variant
    Traces unused_;              // as they are before a boat sails
    std::deque<Traces> traces_;  // in the order of the ports
};

}  // namespace mapwright
