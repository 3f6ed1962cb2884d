#pragma once
#include "features/transport/railroad/RailroadService.h"
#include "features/transport/ui/Exhaust.h"
#include "shell/overlays/LabelPainter.h"
#include "shell/view/MapModel.h"
#include "world/connections/DragCamera.h"

namespace mapwright {

// Draws locomotives with their smoke, and carts with their goods. Anything inside a tunnel is cut off.
class TrainView : public IMapLayer {
public:
    TrainView(const RailroadService& railroads, const DragCamera& camera, LabelPainter& icons, const Files& files,
              Pictures& pictures);

    void Tick();
    void AddTo(const MapFrame& frame) override;

    // The distance from a place on the line to the nearest tunnel's mouth: below 0 inside the tunnel, and at most 1.
    static float DistanceToTunnel(Vec3 place, const RailroadInfo& line);

private:
    struct Car {
        MapModel* model;
        Model::View view;
        const Picture* goods;
        float goodsSize;
    };

    void AddCar(const MapFrame& frame, const RailroadInfo& line, const Pose& pose, MapModel& model,
                const Picture* goods = nullptr);
    static void Draw(Painter& painter, const Car& car);

    const RailroadService& railroads_;
    const DragCamera& camera_;
    LabelPainter& icons_;
    MapModel locomotive_, cart_;
    ParticleEffect smoke_;          // as it is before it plays
    std::deque<Exhaust> chimneys_;  // in the order of the trains
    std::vector<Car> cars_;         // of this frame
};

}  // namespace mapwright
