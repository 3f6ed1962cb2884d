#include "content/workshop/SeaLanes.h"

#include <algorithm>
#include <set>
#include <unordered_map>
#include <unordered_set>

#include "content/workshop/BadLuck.h"
#include "engine/math/Spline.h"
#include "world/map/HexLayout.h"

namespace mapwright {
namespace {

constexpr float roomForTwo = 1.35f;  // from a shore to the middle of a lane

class Sea {
public:
    explicit Sea(const MapData& map) {
        for (auto& tile : map.tiles) land_.insert(tile.At());
    }

    // The hexes between two ports, preferably in open water; none if there is no short way.
    std::vector<Hex> Way(Hex from, Hex to) const {
        constexpr float longest = 60, nearAShore = 0.5f;  // for each hex of land beside it
        struct Step {
            float cost = 0;
            Hex before;
        };
        std::unordered_map<Hex, Step> steps{{from, {}}};
        std::set<std::tuple<float, int, int>> next{{0.f, from.q, from.r}};
        while (!next.empty()) {
            const auto [cost, q, r] = next.extract(next.begin()).value();
            const Hex hex(q, r);
            if (hex == to || cost > longest) break;
            for (Hex near : hex.Neighbours()) {
                if (near != to && land_.contains(near)) continue;
                const float there = cost + 1 + (near == to ? 0 : nearAShore * static_cast<float>(LandAround(near)));
                if (const auto known = steps.find(near); known != steps.end() && known->second.cost <= there) continue;
                steps[near] = {there, hex};
                next.insert({there, near.q, near.r});
            }
        }
        std::vector<Hex> way;
        if (steps.contains(to))
            for (Hex hex = steps[to].before; hex != from; hex = steps[hex].before) way.push_back(hex);
        std::ranges::reverse(way);
        return way;
    }

    // Moves a point away from the nearest land until there is room.
    Vec2 KeptOff(Vec2 point, float room) const {
        constexpr float shore = 0.93f;  // from the middle of a hex
        const Hex here = hexLayout.PixelToHex(point).HexRound();
        Vec2 move;
        for (Hex hex : Hex::Spiral(here, 3)) {
            if (!land_.contains(hex)) continue;
            const Vec2 away = point - hexLayout.HexToPixel(hex);
            const float missing = room + shore - away.Length();
            if (missing > move.Length()) move = away * (missing / away.Length());
        }
        return point + move;
    }

private:
    int LandAround(Hex hex) const {
        return static_cast<int>(
            std::ranges::count_if(hex.Neighbours(), [&](Hex near) { return land_.contains(near); }));
    }

    std::unordered_set<Hex> land_;
};

// The middle of the lane, like a rope along the way that is pulled taut round the land.
std::vector<Vec2> MiddleOf(const Sea& sea, const std::vector<Hex>& way) {
    std::vector<Vec2> points;
    for (Hex hex : way) points.push_back(hexLayout.HexToPixel(hex));
    for (int pull = 0; pull < 200; ++pull)
        for (std::size_t i = 1; i + 1 < points.size(); ++i)
            points[i] = sea.KeptOff(points[i] / 2 + (points[i - 1] + points[i + 1]) / 4, roomForTwo);
    return points;
}

// Each boat keeps to its right, so that the two pass each other.
std::vector<Vec3> CourseAlong(const std::vector<Vec2>& middle, Hex port) {
    constexpr float atPier = 0.3f, atSea = 0.7f;
    std::vector<Vec3> course;
    for (std::size_t i = 0, last = middle.size() - 1; i <= last; ++i) {
        const Vec2 way = middle[std::min(i + 1, last)] - middle[i > 0 ? i - 1 : 0], ahead = way / way.Length();
        const Vec2 point = middle[i] + Vec2{ahead.y, -ahead.x} * (i == 0 || i == last ? atPier : atSea);
        const Vec2 fromPort = point - hexLayout.HexToPixel(port);
        course.push_back({std::round(fromPort.x * 100) / 100, 0, std::round(fromPort.y * 100) / 100});
    }
    return course;
}

}  // namespace

void LeadBoats(MapData& map) {
    const Sea sea(map);
    for (auto& out : map.portData) {
        if (out.sectorToOpen < 1) continue;
        const auto in = std::ranges::find_if(map.portData, [&](auto& port) {
            return port.sectorToOpen < 1 && FindAt(map.tiles, port.At())->sector == out.sectorToOpen;
        });
        const auto way = sea.Way(out.At(), in->At());
        if (way.size() < 2) throw BadLuck(fmt::format("no water leads to sector {}", out.sectorToOpen));
        auto middle = MiddleOf(sea, way);
        out.yRotation = static_cast<float>(60 * out.At().FindDirection(way.front()));
        out.boatTrajectoryPoints = CourseAlong(middle, out.At());
        std::ranges::reverse(middle);
        in->yRotation = static_cast<float>(60 * in->At().FindDirection(way.back()));
        in->boatTrajectoryPoints = CourseAlong(middle, in->At());
        if (FindLandOnCourse(map, out) || FindLandOnCourse(map, *in))
            throw BadLuck(fmt::format("the strait before sector {} is too narrow for boats", out.sectorToOpen));
    }
}

std::optional<Hex> FindLandOnCourse(const MapData& map, const MapData::PortData& port) {
    const Spline course(port.boatTrajectoryPoints);
    const int steps = static_cast<int>(course.Length() * 20);
    for (int step = 0; step <= steps; ++step) {
        const auto point =
            hexLayout.HexToPixel3(port.At()) + course.PointAt(static_cast<float>(step) / static_cast<float>(steps));
        if (const Hex hex = hexLayout.PixelToHex(point).HexRound(); FindAt(map.tiles, hex)) return hex;
    }
    return {};
}

}  // namespace mapwright
