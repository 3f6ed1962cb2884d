#include "features/transport/railroad/TrainMovement.h"

#include <algorithm>

#include "engine/flow/Loop.h"
#include "services/query/Query.h"

namespace mapwright {
namespace {

float WorldLength(const Spline& spline, const RailroadSegment& segment) {
    const float from = segment.StartProgress(), to = segment.EndProgress();
    return segment.Wraps() ? spline.LengthBetween(from, 1) + spline.LengthBetween(0, to)
                           : spline.LengthBetween(from, to);
}

int StepsOf(float seconds) { return RoundUp<int>(seconds * Loop::stepsPerSecond - 0.001f); }

}  // namespace

TrainMovement::TrainMovement(const RailroadSettings& settings, const EconomyBonuses& bonuses,
                             const TrainCargoHandler& cargo)
    : settings_(settings), bonuses_(bonuses), cargo_(cargo) {}

void TrainMovement::Tick() {
    ticked_.Raise();
    for (auto& line : lines_) {
        if (!CanStartTrainMovement(line)) continue;
        auto& train = trains_.emplace_back();
        train.line = line.info;
        Start(train, StartTrainMovement(train, &line.info->Segments().front()));
    }
}

const RailroadTrain* TrainMovement::RestartTrainFrom(const RailroadBuilding& outgoing) {
    for (auto& [info, trains] : lines_) {
        auto* segment = info->GetNextSegment(outgoing);
        auto* train = From(trains).FirstOrDefault([](auto* train) { return train->isLive; });
        if (!segment || !train) continue;
        Start(*train, Restart(*train, segment));
        return train;
    }
    return nullptr;
}

TrainMovement::Line& TrainMovement::LineOf(const RailroadInfo& info) {
    return *std::ranges::find(lines_, &info, &Line::info);
}

// Cancels whatever the train was doing, and starts `flow` instead.
void TrainMovement::Start(RailroadTrain& train, Flow<> flow) { (flows_[&train] = Scope()).Start(std::move(flow)); }

bool TrainMovement::CanStartTrainMovement(const Line& line) {
    constexpr float tolerance = 0.05f;
    auto& info = *line.info;
    if (std::ssize(line.trains) >= info.MaxTrainCount()) return false;
    if (line.trains.empty()) return info.CanStartTrain();
    // Measure from the first stop to the last: if the bits of track beyond them counted, a short line would never get
    // its second train.
    const float start = info.Segments().front().StartProgress();
    const float used = info.IsClosed() ? 1 : info.Segments().back().EndProgress() - start;
    const float distance = info.DistanceToStartNextTrain(), length = info.CurrentLength() / used;
    return std::ranges::none_of(line.trains, [&](auto* train) {
        const float progress = train->path ? (train->Progress() - start) / used : 0;
        return !train->isLive || progress - distance < -tolerance || length - progress - distance < -tolerance;
    });
}

float TrainMovement::GetWaitTimeBeforeStart(const RailroadTrain& train, const RailroadSegment& next) {
    auto& info = *train.line;
    float gap = 1;
    for (auto* other : LineOf(info).trains) {
        if (other == &train || !other->isLive || !other->path) continue;
        const float ahead = other->Progress() - next.StartProgress();
        if (ahead > 0 || info.IsClosed()) gap = std::min(gap, ahead > 0 ? ahead : 1 + ahead);
    }
    const float wholeLine = info.RailroadSpline().Length() / settings_.trainSpeed;
    return std::max(wholeLine / static_cast<float>(info.MaxTrainCount() + 1) - wholeLine * gap, 0.f);
}

// The life of a train: it runs as far as the track is open, and then starts again where the open track begins.
Flow<> TrainMovement::StartTrainMovement(RailroadTrain& train, const RailroadSegment* first) {
    auto& line = *train.line;
    while (first) {
        co_await Appear(train, *first);
        auto* last = first->end;
        for (auto* next = first; next && next->IsCompleted(); next = line.GetNextSegment(*last)) {
            const auto segment = line.ThroughTunnels(*next);
            co_await ProcessTrainCargo(train, *segment.start, *segment.end);
            co_await Wait(GetWaitTimeBeforeStart(train, segment));
            co_await Run(train, segment);
            last = segment.end;
        }
        first = line.FirstCompletedSegment();
        if (first && last->IsStation()) co_await ProcessTrainCargo(train, *last, *first->start);
        co_await ResetTrain(train);
    }
}

Flow<> TrainMovement::Restart(RailroadTrain& train, const RailroadSegment* first) {
    train.isRunning = false;
    co_await ResetTrain(train);
    co_await StartTrainMovement(train, first);
}

Flow<> TrainMovement::Appear(RailroadTrain& train, const RailroadSegment& segment) {
    auto& trains = LineOf(*train.line).trains;
    std::erase(trains, &train);
    trains.push_back(&train);
    train.isLive = true;
    train.path.reset();
    train.way = segment.StartProgress();
    train.cartSpacing = settings_.cartSize / train.line->RailroadSpline().Length();
    co_await Scale(train.scale, 1, settings_.Show());
}

Flow<> TrainMovement::ProcessTrainCargo(RailroadTrain& train, const RailroadBuilding& here,
                                        const RailroadBuilding& next) {
    if (!here.IsStation() && !next.IsStation()) co_return;
    co_await ResetCarts(train);
    cargo_.UnloadAndLoad(train, here, next);
    co_await InstantiateCarts(train);
}

Flow<> TrainMovement::Run(RailroadTrain& train, RailroadSegment segment) {
    const float from = segment.StartProgress(), to = from + segment.Lenght();
    const float seconds = WorldLength(train.line->RailroadSpline(), segment) / settings_.trainSpeed;
    train.path = segment;
    train.way = from;
    train.runFraction = 0;
    train.isRunning = true;
    OnTrainStart.Raise(segment, train);
    while (train.runFraction < 1) {
        co_await ticked_.Next();
        train.runFraction = std::min(train.runFraction + Loop::stepSeconds * bonuses_.speedBoost / seconds, 1.f);
        train.way = Lerp(from, to, settings_.trainMoveAnimationCurve(train.runFraction));
    }
    train.isRunning = false;
    OnAnimationComplete.Raise(segment, train);
}

Flow<> TrainMovement::ResetTrain(RailroadTrain& train) {
    co_await ResetCarts(train);
    train.cargo.clear();
    train.isLive = false;
    co_await Scale(train.scale, 0, settings_.Hide());
}

Flow<> TrainMovement::ResetCarts(RailroadTrain& train) {
    co_await Scale(train.cartScale, 0, settings_.Hide());
    train.carts.clear();
    // Do this only after the carts are gone, or carts that haven't reached the tunnel yet would leap into it.
    train.way = train.Progress();
}

Flow<> TrainMovement::InstantiateCarts(RailroadTrain& train) {
    if (train.cargo.empty()) co_return;
    for (auto resource : train.cargo)
        if (std::ssize(train.carts) < settings_.maxCartCount) train.carts.push_back(resource);
    co_await Scale(train.cartScale, 1, settings_.Show());
}

Flow<> TrainMovement::Scale(float& scale, float to, Easing ease) {
    const float from = scale;
    const int steps = std::max(StepsOf(settings_.trainScaleAnimationLength), 1);
    for (int step = 1; step <= steps; ++step) {
        co_await ticked_.Next();
        scale = Lerp(from, to, ease(static_cast<float>(step) / static_cast<float>(steps)));
    }
    scale = to;
}

Flow<> TrainMovement::Wait(float seconds) {
    for (int steps = StepsOf(seconds); steps > 0; --steps) co_await ticked_.Next();
}

}  // namespace mapwright
