#include "features/transport/ui/TrainView.h"

#include "features/transport/ui/TrackView.h"

namespace mapwright {
namespace {

constexpr float railHeight = openRise + 0.03f;

struct Mouth {
    float distance = 1;
    Vec3 outwards;
};

Mouth MouthNear(Vec3 place, const RailroadInfo& line) {
    constexpr float reach = 1 + TrackView::tunnelMouth;
    if (line.IsClosed()) return {};
    for (auto* end : {line.Railroad().front(), line.Railroad().back()}) {
        const Vec3 way = place - end->Position();
        if (!end->IsTunnel() || way.SquaredLength() > reach * reach) continue;
        const Vec3 outwards = TrackView::WayOutOf(*end, line);
        return {Dot(way, outwards) - TrackView::tunnelMouth, outwards};
    }
    return {};
}

}  // namespace

TrainView::TrainView(const RailroadService& railroads, const DragCamera& camera, LabelPainter& icons,
                     const Files& files, Pictures& pictures)
    : railroads_(railroads),
      camera_(camera),
      icons_(icons),
      locomotive_(files, "Locomotive"),
      cart_(files, "Cart"),
      smoke_("TrainSmoke", files, pictures) {}

float TrainView::DistanceToTunnel(Vec3 place, const RailroadInfo& line) { return MouthNear(place, line).distance; }

void TrainView::Tick() {
    constexpr float chimneyAhead = 0.3f, chimneyHeight = 0.95f;
    for (std::size_t i = 0; auto& train : railroads_.Trains()) {
        if (i == chimneys_.size()) chimneys_.emplace_back(smoke_);
        const Pose pose = train.GetPose();
        const Vec3 chimney = pose.position + pose.forward * chimneyAhead + Vec3{0, chimneyHeight, 0};
        const bool isOutside = DistanceToTunnel(pose.position, *train.line) > chimneyAhead;
        chimneys_[i++].Follow(chimney, train.IsTrainVfxActive() && isOutside, camera_.MainCamera());
    }
}

void TrainView::AddTo(const MapFrame& frame) {
    cars_.clear();
    for (auto& train : railroads_.Trains()) {
        auto& line = *train.line;
        AddCar(frame, line, train.GetPose(), locomotive_);
        for (int cart = 0; cart < std::ssize(train.carts); ++cart) {
            Pose pose = train.GetCartPose(cart);
            // Carts for which an open line has no room yet wait unseen at its start.
            if (!line.IsClosed()) pose.scale *= std::min(train.CartProgress(cart) / train.cartSpacing * 3, 1.f);
            AddCar(frame, line, pose, cart_, &icons_.IconOf(train.carts[cart]));
        }
    }
    for (auto& chimney : chimneys_) chimney.AddTo(frame, MapDepth::Goods);
}

void TrainView::AddCar(const MapFrame& frame, const RailroadInfo& line, const Pose& pose, MapModel& model,
                       const Picture* goods) {
    constexpr float halfLength = 0.55f;
    if (pose.scale < 0.01f || !frame.Shows(pose.position)) return;
    const Mouth mouth = MouthNear(pose.position, line);
    if (mouth.distance <= -halfLength * 0.9f) return;
    Model::View view{.pitch = frame.camera.pitch, .heading = HeadingOf(pose.forward)};
    if (mouth.distance < halfLength) {
        if (Dot(pose.forward, mouth.outwards) > 0)
            view.back = -mouth.distance / pose.scale;
        else
            view.front = mouth.distance / pose.scale;
    }
    cars_.push_back({&model, view, goods, std::clamp(mouth.distance * 4, 0.f, 1.f)});
    frame.batch.AddDrawing(MapDepth::Things, pose.position + Vec3{0, railHeight, 0},
                           frame.camera.PointsPerUnit() * pose.scale,
                           [this, car = cars_.size() - 1](Painter& painter) { Draw(painter, cars_[car]); });
}

void TrainView::Draw(Painter& painter, const Car& car) {
    car.model->Draw(painter, car.view);
    if (car.goods && car.goodsSize > 0)
        painter.DrawSprite(*car.goods,
                           {.place = {0, 0.16f}, .size = Vec2{0.56f, 0.56f} * car.goodsSize, .pivot = {0.5f, 0.1f}});
}

}  // namespace mapwright
