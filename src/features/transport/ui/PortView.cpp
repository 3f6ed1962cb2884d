#include "features/transport/ui/PortView.h"

namespace mapwright {
namespace {

constexpr Vec3 onTheWater{0, PortView::seaLevel, 0};

}  // namespace

PortView::PortView(const Services& services)
    : services_(services),
      pier_(services.files, "Pier"),
      vane_(services.files, "WeatherVane"),
      dot_(services.pictures.Load("Assets/Pictures/Effects/disc.svg", "PortView")),
      unused_{Exhaust({"Wake", services.files, services.pictures}),
              Exhaust({"Smoke", services.files, services.pictures})} {
    for (auto& variant : services.settings.variants)
        looks_.push_back({services.pictures.Load(variant.portSprite, "PortView"),
                          {services.files, "Boat", variant.paint},
                          {services.files, "PaddleWheel", variant.paint}});
}

void PortView::Tick() {
    for (std::size_t i = 0; auto& port : services_.ports.Ports()) {
        if (i == traces_.size()) traces_.push_back(unused_);
        auto& [wake, smoke] = traces_[i++];
        if (!port.IsRouteOpen()) continue;
        const Pose pose = port.boatAnimation.GetPose();
        const Vec3 middle = pose.position + onTheWater;
        wake.Follow(middle - pose.forward * 0.45f, port.boatAnimation.HasWake(), services_.camera.MainCamera());
        smoke.Follow(middle - pose.forward * 0.3f + Vec3{0, 1.05f, 0}, port.boatAnimation.HasWake(),
                     services_.camera.MainCamera());
    }
}

void PortView::ChangeSprite(const Building& building, WorldSprite& sprite) {
    if (auto* port = services_.ports.Find(building)) sprite.picture = looks_[services_.settings.IndexOf(*port)].house;
}

void PortView::AddTo(const MapFrame& frame) {
    for (auto& port : services_.ports.Ports()) {
        AddPier(frame, port);
        AddDottedLine(frame, port);
        if (port.IsRouteOpen()) AddBoat(frame, port);
    }
    for (auto& [wake, smoke] : traces_) {
        wake.AddTo(frame, MapDepth::Waves);
        smoke.AddTo(frame, MapDepth::Goods);
    }
}

// Angles are negated here, since the level's run clockwise.
void PortView::AddPier(const MapFrame& frame, const Port& port) {
    constexpr Vec3 towerTop{-0.31f, 1.74f, -0.34f};
    auto& tile = services_.map.At(port.building.hex);
    pier_.AddTo(frame, MapDepth::Marks, tile, {}, -port.data.yRotation);
    vane_.AddTo(frame, MapDepth::Goods, tile, towerTop, -port.weatherVane.Angle());
}

// The dots drift towards the locked partner.
void PortView::AddDottedLine(const MapFrame& frame, const Port& port) const {
    constexpr float gap = 0.45f, speed = 0.3f;
    if (port.dottedLine.empty()) return;
    const Vec3 from = port.dottedLine.front(), to = port.dottedLine.back();
    const float length = (to - from).Length();
    for (auto at = static_cast<float>(std::fmod(frame.now * speed, gap)); at < length; at += gap)
        frame.batch.Add(MapDepth::Waves, WorldSprite{.picture = dot_,
                                                     .place = Lerp(from, to, at / length),
                                                     .size = {0.2f, 0.16f},
                                                     .pivot = {0.5f, 0.5f},
                                                     .tint = {1, 1, 1, 0.9f}});
}

void PortView::AddBoat(const MapFrame& frame, const Port& port) {
    const Pose pose = port.boatAnimation.GetPose();
    if (pose.scale < 0.01f || !frame.Shows(pose.position)) return;
    const auto swell = static_cast<float>(std::sin(frame.now * 2.2 + port.building.hex.r)) * 0.03f;
    frame.batch.AddDrawing(MapDepth::Things, pose.position + onTheWater + Vec3{0, swell, 0},
                           frame.camera.PointsPerUnit() * pose.scale,
                           [this, &port](Painter& painter) { DrawBoat(painter, port); });
}

void PortView::DrawBoat(Painter& painter, const Port& port) {
    auto& camera = services_.camera.MainCamera();
    auto& look = looks_[services_.settings.IndexOf(port)];
    const Vec3 ahead = port.boatAnimation.GetPose().forward;
    const Vec3 farSide = FarSideOf(ahead);
    const Model::View view{.pitch = camera.pitch, .heading = HeadingOf(ahead)};
    auto drawWheel = [&](float side) {
        const Vec2 axle = camera.Flattened(farSide * side - ahead * 0.14f + Vec3{0, 0.2f, 0});
        auto rolling = view;
        rolling.roll = port.boatAnimation.WheelAngle();
        painter.Within(Transform::Move(axle), [&] { look.wheel.Draw(painter, rolling); });
    };
    drawWheel(0.4f);
    look.boat.Draw(painter, view);
    if (!port.boatCargo.empty())
        painter.DrawSprite(services_.icons.IconOf(port.boatCargo.front()),
                           {.place = camera.Flattened(ahead * 0.38f + Vec3{0, 0.42f, 0}), .size = {0.42f, 0.42f}});
    drawWheel(-0.4f);
}

}  // namespace mapwright
