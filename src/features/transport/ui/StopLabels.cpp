#include "features/transport/ui/StopLabels.h"

#include "engine/flow/Loop.h"
#include "features/transport/ui/TrackView.h"
#include "services/query/Query.h"

namespace mapwright {

StopLabels::StopLabels(Transport& transport, const ConnectionsService& connections, Pictures& pictures)
    : transport_(transport),
      connections_(connections),
      train_(pictures.Load("Assets/Pictures/Transport/train_sign.svg", "StopLabels")),
      boat_(pictures.Load("Assets/Pictures/Transport/boat_sign.svg", "StopLabels")) {}

void StopLabels::StartLogic() {
    for (auto& [index, line] : transport_.railroads.Railroads())
        for (auto& part : line.Placed()) {
            if (!part.IsStation()) continue;
            // Place the label across the track from the house, where it covers no train.
            const float aside = line.Segments().empty() ? 0 : TrackView::HouseSideOf(part, line).x * -0.6f;
            stops_.push_back(
                {.building = *part.building, .place = part.Position() + Vec3{aside, 0, 0}, .station = &part});
        }
    for (auto& port : transport_.ports.Ports())
        WatchPort(stops_.emplace_back(Stop{.building = port.building, .place = port.Position(), .port = &port}),
                  *transport_.ports.Find(port.building));
    scope_.Add(transport_.railroads.GetTrainMovement().OnTrainStart.Connect([this](const RailroadSegment& segment) {
        for (auto& stop : stops_)
            if (stop.station == segment.end) UpdateBackground(stop);
    }));
    scope_.Start(UpdateGeneratorBadge());
}

// A port's label doesn't change until its boat sails.
void StopLabels::WatchPort(Stop& stop, Port& port) {
    scope_.Add(port.boatAnimation.Start.Connect([this, &stop, &port] {
        scope_.Add(port.storageAdapter.Change.Connect([this, &stop] { UpdateBackground(stop); }));
        UpdateBackground(stop);
    }));
}

Flow<> StopLabels::UpdateGeneratorBadge() {
    while (true) {
        co_await Seconds(1.1f);
        for (auto& stop : stops_)
            if (stop.station) UpdateBackground(stop);
    }
}

void StopLabels::UpdateBackground(Stop& stop) {
    if (stop.isWarning != AreAllResourcesUsed(stop.building)) return;
    stop.isWarning = !stop.isWarning;
    stop.fading.Stop();
    stop.fading = Animate(scope_, stop.redness, stop.isWarning ? 1.f : 0.f, 1);
}

bool StopLabels::AreAllResourcesUsed(const Building& building) const {
    return std::ranges::all_of(building.storages, [&](auto* storage) {
        return storage->Empty() || connections_.IsCarriedAway(building, storage->Resource());
    });
}

const StopLabels::Stop* StopLabels::Find(const Building& building) const {
    return From(stops_).FirstOrDefault([&](auto& stop) { return &stop.building == &building; });
}

float StopLabels::FillOf(const Stop& stop) const {
    if (auto* port = stop.port) {
        auto isLoaded = [](auto& goods) { return goods.second.GetItemsCount() > 0; };
        const bool isSailing =
            port->IsRouteOpen() && std::ranges::any_of(port->paired->storageAdapter.InQueueResource(), isLoaded);
        return isSailing ? port->boatAnimation.LegFraction() : 0;
    }
    float fill = 0;
    for (auto& train : transport_.railroads.Trains())
        if (train.isRunning && train.path->end == stop.station) fill = std::max(fill, train.runFraction);
    return fill;
}

void StopLabels::AddLabels(LabelFrame& frame) {
    for (auto& stop : stops_)
        if (stop.building.open && stop.building.visible) frame.At(stop.place, [&] { Draw(frame, stop); });
}

void StopLabels::Draw(LabelFrame& frame, Stop& stop) const {
    using namespace LabelLook;
    constexpr Color white, red{1, 0, 0, 1};
    constexpr float y = -56, barHeight = 14;
    constexpr Rect bar{-14, y - barHeight / 2, 62, barHeight};
    auto& painter = frame.painter;
    frame.Show(stop.kept, stop.redness, [&] {
        LabelPainter::DrawPill(painter, {0, y}, {122, 40}, Lerp(white, red, stop.redness));
        painter.DrawPicture(stop.port ? boat_ : train_, {-52, y - 16, 32, 32},
                            {.tint = Lerp(ink, white, stop.redness)});
        painter.DrawShape(bar, {.fill = groove, .radius = barHeight / 2});
    });
    if (const float fill = FillOf(stop); fill > 0)
        painter.DrawShape({bar.x, bar.y, Lerp(barHeight, bar.width, fill), barHeight},
                          {.fill = green, .radius = barHeight / 2});
}

}  // namespace mapwright
