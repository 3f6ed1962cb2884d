#include "features/transport/railroad/RailroadInfo.h"

#include <algorithm>
#include <cmath>

#include "services/query/Query.h"

namespace mapwright {
namespace {

bool IsRailroadBuilding(const Building& building) {
    using enum BuildingTypes;
    return building.Type() == Railroad || building.Type() == RailroadStation || building.Type() == RailroadTunnel;
}

std::array<Hex, 6> GetDirectionalOrder(Hex previous, bool isClockwise) {
    std::array<Hex, 6> order;
    for (int turn = 0; turn < 6; ++turn) order[turn] = previous.Rotate(isClockwise ? turn : 5 - turn);
    return order;
}

Hex FacingOf(const RailroadBuilding& building) {
    const float yaw = building.data.targetRotation;
    return Hex::FromRotation(Truncate<int>(yaw - 360 * std::floor(yaw / 360)));
}

// Returns the track across one hex, from the edge shared with the previous building, past the middle, to the edge
// shared with the next. At an end of the line, it stops in the middle of a tunnel, but runs on across any other hex.
std::vector<Vec3> TrackPiece(const RailroadBuilding* before, const RailroadBuilding& here,
                             const RailroadBuilding* after) {
    constexpr float bend = 0.28f;  // lays a curve's middle on the circle through both edges
    const Vec3 centre = here.Position();
    auto toEdge = [&](const RailroadBuilding* neighbour) { return (neighbour->Position() - centre) * 0.5f; };
    auto beyond = [&](const RailroadBuilding* neighbour) { return toEdge(neighbour) * (here.IsTunnel() ? 0 : -0.9f); };
    const Vec3 in = before ? toEdge(before) : beyond(after), out = after ? toEdge(after) : beyond(before);
    return {centre + in, before && after ? centre + (in + out) * bend : centre, centre + out};
}

}  // namespace

std::map<int, std::vector<RailroadBuilding>> FindTrack(Buildings& buildings) {
    std::map<int, std::vector<RailroadBuilding>> track;
    for (auto& building : buildings.All()) {
        if (!IsRailroadBuilding(building)) continue;
        auto* authored = FindAt(buildings.Level().railroadData, building.hex);
        const auto data = authored ? *authored : MapData::RailroadData{.maxTrainCount = 1};
        track[data.railroadIndex].push_back({&building, data});
    }
    return track;
}

const RailroadBuilding* FindPart(const std::map<int, RailroadInfo>& lines, const Building& building) {
    if (!IsRailroadBuilding(building)) return nullptr;
    for (auto& [index, line] : lines)
        for (auto& part : line.Placed())
            if (part.building == &building) return &part;
    return nullptr;
}

bool RailroadSegment::IsCompleted() const {
    auto isOpen = [](const RailroadBuilding* part) { return part->building->open; };
    return isOpen(start) && isOpen(end) && std::ranges::all_of(rails, isOpen);
}

RailroadInfo::RailroadInfo(int index, std::vector<RailroadBuilding> placed)
    : index_(index), placed_(std::move(placed)) {
    auto* first = From(placed_).FirstOrDefault([](auto& part) { return part.IsStation() && part.data.isFirstStation; });
    if (!first) return;
    TraverseRailroad(*first);
    if (railroad_.size() < 2) return;
    isClosed_ = railroad_.back()->building->hex.Distance(first->building->hex) == 1;
    if (!isClosed_ && railroad_.back()->IsTunnel()) PutOtherTunnelInFront();
    InitializeSegments();
    BuildSpline();
}

RailroadBuilding* RailroadInfo::At(Hex hex) {
    return From(placed_).FirstOrDefault([=](auto& part) { return part.building->hex == hex; });
}

void RailroadInfo::TraverseRailroad(RailroadBuilding& firstStation) {
    Hex direction = FacingOf(firstStation);
    for (auto* next = &firstStation; next;) {
        const Hex here = next->building->hex;
        railroad_.push_back(std::exchange(next, nullptr));
        for (Hex step : GetDirectionalOrder(direction, firstStation.data.isClockwise)) {
            auto* candidate = At(here + step);
            if (!candidate || std::ranges::count(railroad_, candidate) > 0) continue;
            next = candidate;
            direction = step;
            break;
        }
    }
}

void RailroadInfo::PutOtherTunnelInFront() {
    auto isLeftOut = [this](auto& part) { return part.IsTunnel() && std::ranges::count(railroad_, &part) == 0; };
    if (auto* tunnel = From(placed_).FirstOrDefault(isLeftOut)) railroad_.insert(railroad_.begin(), tunnel);
}

void RailroadInfo::InitializeSegments() {
    RailroadSegment segment{.start = railroad_.front()};
    for (auto* part : std::span(railroad_).subspan(1)) {
        if (part->IsTunnel()) return segments_.push_back({segment.start, part});
        if (!part->IsStation()) {
            segment.rails.push_back(part);
            continue;
        }
        segment.end = part;
        segments_.push_back(std::exchange(segment, {.start = part}));
    }
    segment.end = railroad_.front();
    if (isClosed_) segments_.push_back(std::move(segment));
}

void RailroadInfo::BuildSpline() {
    const int count = static_cast<int>(railroad_.size());
    auto partAt = [&](int place) {
        return isClosed_ || (place >= 0 && place < count) ? railroad_[(place + count) % count] : nullptr;
    };
    std::vector<std::vector<Vec3>> pieces;
    for (int place = 0; place < count; ++place)
        pieces.push_back(TrackPiece(partAt(place - 1), *railroad_[place], partAt(place + 1)));

    // A loop begins in the middle of its first station; the last piece leads back to that station's edge.
    auto joined = pieces;
    if (isClosed_) joined.front().erase(joined.front().begin());
    spline_ = BuildGlobalSpline(joined, isClosed_ ? Spline::Shape::Closed : Spline::Shape::Open);
    for (int place = 0; place < count; ++place) railroad_[place]->progress = spline_.Nearest(pieces[place][1]);
}

int RailroadInfo::MaxTrainCount() const {
    if (segments_.empty()) return 0;
    auto* station = isClosed_ ? segments_.front().start : segments_.front().end;
    return station->IsStation() ? station->data.maxTrainCount : 0;
}

bool RailroadInfo::CanStartTrain() const {
    return std::ranges::any_of(segments_, [](auto& segment) {
        return segment.start->IsStation() && segment.end->IsStation() && segment.IsCompleted();
    });
}

float RailroadInfo::CurrentLength() const {
    float length = 0;
    for (auto& segment : segments_)
        if (segment.IsCompleted()) length += segment.Lenght();
    return length;
}

const RailroadSegment* RailroadInfo::GetNextSegment(const RailroadBuilding& from) const {
    return From(segments_).FirstOrDefault([&](auto& segment) { return segment.start == &from; });
}

const RailroadSegment* RailroadInfo::FirstCompletedSegment() const {
    return From(segments_).FirstOrDefault([](auto& segment) { return segment.IsCompleted(); });
}

RailroadSegment RailroadInfo::ThroughTunnels(const RailroadSegment& segment) const {
    auto& first = *FirstCompletedSegment();
    if (!segment.end->IsTunnel() || !first.start->IsTunnel()) return segment;
    return {segment.start, first.end, {segment.end, first.start}};
}

const RailroadBuilding* RailroadInfo::DestinationOf(const RailroadBuilding& station) const {
    if (!CanStartTrain() || MaxTrainCount() < 1) return nullptr;
    auto *start = FirstCompletedSegment()->start, *stop = start;
    for (std::size_t run = 0; run <= segments_.size(); ++run) {
        auto* segment = GetNextSegment(*stop);
        auto* next = segment && segment->IsCompleted() ? ThroughTunnels(*segment).end : start;
        if (stop == &station) return next->IsStation() ? next : nullptr;
        stop = next;
    }
    return nullptr;
}

}  // namespace mapwright
