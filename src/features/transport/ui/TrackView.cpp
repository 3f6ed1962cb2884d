#include "features/transport/ui/TrackView.h"

namespace mapwright {
namespace {

struct TrackColors {
    Color gravel, sleeper, railSide, rail;
};
constexpr TrackColors built{Color::FromHex(0xDCCBA6), Color::FromHex(0x96633C), Color::FromHex(0x59616E),
                            Color::FromHex(0xE9EEF3)};
constexpr TrackColors planned{Color::FromHex(0xD2D6BC), Color::FromHex(0xA9AE96), Color::FromHex(0x969C88),
                              Color::FromHex(0xE4EAD4)};

// Where one sleeper lies, as the camera sees it.
struct Tie {
    Vec2 middle, ahead, left;
    const TrackColors* colors;  // none on locked land

    Tie Moved(float way) const { return {middle + ahead * way, ahead, left, colors}; }
};

std::vector<Tie> LayTies(const RailroadInfo& line, const Map& map, const Camera& camera) {
    constexpr float gap = 0.27f;
    auto& spline = line.RailroadSpline();
    const Vec3 start = line.Railroad().front()->Position();
    const float count = std::round(spline.Length() / gap);
    std::vector<Tie> ties;
    for (float i = 0; i <= count; ++i) {
        const Vec3 place = spline.PointAt(i / count), ahead = spline.DirectionAt(i / count);
        auto& tile = map.At(hexLayout.PixelToHex(place).HexRound());
        const auto* colors = tile.open ? &built : &planned;
        ties.push_back({camera.Flattened(place - start + Vec3{0, tile.open ? openRise : 0, 0}), camera.Flattened(ahead),
                        camera.Flattened({-ahead.z, 0, ahead.x}), tile.locked ? nullptr : colors});
    }
    return ties;
}

// Keeps only the two ends of each straight stretch in the same colours, which is all that gravel and rails need.
std::vector<Tie> WithoutStraights(const std::vector<Tie>& ties) {
    std::vector bends{ties.front()};
    for (std::size_t i = 1; i + 1 < ties.size(); ++i) {
        auto& next = ties[i + 1];
        const bool isAlike = ties[i - 1].colors == ties[i].colors && ties[i].colors == next.colors;
        if (!isAlike || (next.ahead - bends.back().ahead).Length() > 0.04f) bends.push_back(ties[i]);
    }
    bends.push_back(ties.back());
    return bends;
}

// The band reaches `width` to either side.
void DrawBand(Painter& painter, const Tie& from, const Tie& to, float width, Color color) {
    const Vec2 corners[] = {from.middle + from.left * width, to.middle + to.left * width, to.middle - to.left * width,
                            from.middle - from.left * width};
    painter.DrawPolygon(corners, color);
}

// Each piece overlaps the next, or the grass would show through the seams.
void DrawGravel(Painter& painter, const std::vector<Tie>& bends) {
    for (std::size_t i = 1; i < bends.size(); ++i)
        if (bends[i - 1].colors && bends[i].colors)
            DrawBand(painter, bends[i - 1], bends[i].Moved(0.03f), 0.37f, bends[i].colors->gravel);
}

void DrawSleepers(Painter& painter, const std::vector<Tie>& ties) {
    for (auto& tie : ties)
        if (tie.colors) DrawBand(painter, tie.Moved(-0.06f), tie.Moved(0.06f), 0.29f, tie.colors->sleeper);
}

// Draws one rail, with a separate line for each stretch in the same colours.
void DrawRail(Painter& painter, const std::vector<Tie>& bends, float side, float lift, float width,
              Color TrackColors::* color) {
    std::vector<Vec2> points;
    for (std::size_t i = 0; i < bends.size(); ++i) {
        points.push_back(bends[i].middle + bends[i].left * side + Vec2{0, lift});
        if (i + 1 < bends.size() && bends[i + 1].colors == bends[i].colors) continue;
        if (bends[i].colors) painter.DrawLine(points, width, bends[i].colors->*color);
        points.erase(points.begin(), points.end() - 1);
    }
}

void DrawRails(Painter& painter, const std::vector<Tie>& bends) {
    constexpr float gauge = 0.17f;
    for (float side : {gauge, -gauge}) {
        DrawRail(painter, bends, side, 0, 0.07f, &TrackColors::railSide);
        DrawRail(painter, bends, side, 0.014f, 0.036f, &TrackColors::rail);
    }
}

}  // namespace

TrackView::TrackView(const RailroadService& railroads, Buildings& buildings, const Map& map, const Files& files,
                     Pictures& pictures)
    : railroads_(railroads),
      buildings_(buildings),
      map_(map),
      platform_(files, "Platform"),
      tunnel_(files, "Tunnel"),
      buffer_(files, "Buffer"),
      station_(pictures.Load("Assets/Pictures/Transport/station_house.svg", "TrackView")) {}

Vec3 TrackView::HouseSideOf(const RailroadBuilding& station, const RailroadInfo& line) {
    return FarSideOf(line.RailroadSpline().DirectionAt(station.progress));
}

Vec3 TrackView::WayOutOf(const RailroadBuilding& tunnel, const RailroadInfo& line) {
    auto& parts = line.Railroad();
    const Vec3 way = (&tunnel == parts.front() ? parts[1] : parts.rbegin()[1])->Position() - tunnel.Position();
    return way * (1 / way.Length());
}

void TrackView::ChangeSprite(const Building& building, WorldSprite& sprite) {
    constexpr float houseDistance = 0.5f, houseSize = 0.84f;
    auto* part = FindPart(Lines(), building);
    if (!part) return;
    auto& line = Lines().at(part->data.railroadIndex);
    if (line.Segments().empty()) return;
    sprite.picture = part->IsStation() ? station_ : Picture();
    if (!part->IsStation()) return;
    const Vec3 side = HouseSideOf(*part, line);
    // Beside a track that runs up the screen, the house needs room for its width. It stays on its hex, where it is
    // tapped.
    sprite.place = part->Position() + side * houseDistance + Vec3{side.x * 0.3f, sprite.place.y, -0.08f};
    sprite.size = sprite.size * houseSize;
}

// The track is shown even while the railroads are switched off.
const std::map<int, RailroadInfo>& TrackView::Lines() {
    if (railroads_.IsFeatureActive()) return railroads_.Railroads();
    if (!idleLines_) {
        idleLines_.emplace();
        for (auto& [index, parts] : FindTrack(buildings_)) idleLines_->try_emplace(index, index, std::move(parts));
    }
    return *idleLines_;
}

void TrackView::AddTo(const MapFrame& frame) {
    for (auto& [index, line] : Lines()) {
        if (line.Segments().empty()) continue;
        AddTrack(frame, line);
        AddStructures(frame, line);
    }
}

void TrackView::AddTrack(const MapFrame& frame, const RailroadInfo& line) {
    int closed = 0, lockedUp = 0;
    bool isSeen = false;
    for (auto* part : line.Railroad()) {
        closed += !part->building->open;
        lockedUp += !part->building->open && map_.At(part->building->hex).locked;
        isSeen = isSeen || frame.Shows(part->Position());
    }
    auto& kept = tracks_[line.Index()];
    if (kept.closed != closed || kept.locked != lockedUp) kept = {{}, closed, lockedUp};
    if (!isSeen) return;
    frame.batch.AddDrawing(MapDepth::Marks, line.Railroad().front()->Position(), frame.camera.PointsPerUnit(),
                           [this, &line, &stamp = kept.stamp, &camera = frame.camera](Painter& painter) {
                               stamp.ShowOrRecord(painter, [&] { DrawTrack(painter, line, camera); });
                           });
}

void TrackView::DrawTrack(Painter& painter, const RailroadInfo& line, const Camera& camera) const {
    const auto ties = LayTies(line, map_, camera);
    const auto bends = WithoutStraights(ties);
    DrawGravel(painter, bends);
    DrawSleepers(painter, ties);
    DrawRails(painter, bends);
}

void TrackView::AddStructures(const MapFrame& frame, const RailroadInfo& line) {
    auto& spline = line.RailroadSpline();
    auto& parts = line.Railroad();
    for (auto* part : parts) {
        const bool isEnd = !line.IsClosed() && (part == parts.front() || part == parts.back());
        if (!isEnd && !part->IsStation()) continue;
        auto& tile = map_.At(part->building->hex);
        if (part->IsStation()) {
            // The platform lies flat, so everything that stands or passes there covers it.
            const Vec3 side = HouseSideOf(*part, line);
            platform_.AddTo(frame, MapDepth::Lines, tile, side * 0.55f, HeadingOf(side) - 90);
        }
        if (!isEnd) continue;
        const Vec3 end = spline.PointAt(part == parts.front() ? 0 : 1) - part->Position();
        (part->IsTunnel() ? tunnel_ : buffer_)
            .AddTo(frame, MapDepth::Things, tile, end, HeadingOf(WayOutOf(*part, line)));
    }
}

}  // namespace mapwright
