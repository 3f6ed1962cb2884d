#include "world/connections/ConnectionBlocker.h"

#include <algorithm>
#include <cmath>

namespace mapwright {

namespace {

// A little smaller than the hexes themselves, so that lines may run along their edges.
constexpr float hexRadius = 0.95f;
constexpr float buildingRadius = 0.45f;

// How far along a line it enters a shape, from 0 at its start to 1 at its end. Nothing if the line misses the shape or
// starts inside.
using Entry = std::optional<float>;

Entry EnterHex(Vec2 start, Vec2 way, Vec2 center) {
    constexpr float innerRadius = hexRadius * std::numbers::sqrt3_v<float> / 2;
    constexpr Vec2 sides[] = {
        {1, 0}, {0.5f, std::numbers::sqrt3_v<float> / 2}, {-0.5f, std::numbers::sqrt3_v<float> / 2}};
    float enter = -1e9f, leave = 1e9f;
    for (auto side : sides) {
        float distance = Dot(start - center, side), speed = Dot(way, side);
        if (std::abs(speed) < 1e-6f) {
            if (std::abs(distance) > innerRadius) return std::nullopt;
            continue;
        }
        float first = (-innerRadius - distance) / speed, second = (innerRadius - distance) / speed;
        enter = std::max(enter, std::min(first, second));
        leave = std::min(leave, std::max(first, second));
    }
    return enter > 0 && enter <= 1 && enter < leave ? Entry(enter) : std::nullopt;
}

Entry EnterCircle(Vec2 start, Vec2 way, Vec2 center, float radius) {
    auto offset = start - center;
    float a = way.SquaredLength(), b = Dot(offset, way), c = offset.SquaredLength() - radius * radius;
    float root = b * b - a * c;
    if (c <= 0 || root < 0 || a == 0) return std::nullopt;
    float enter = (-b - std::sqrt(root)) / a;
    return enter > 0 && enter <= 1 ? Entry(enter) : std::nullopt;
}

// Closes the gaps between hexes of the sea, so that no line can slip through to the next island.
Entry EnterSea(const Map& map, Vec2 start, Vec2 way, Hex hex) {
    const auto center = hexLayout.HexToPixel(hex);
    if (auto entry = EnterHex(start, way, center)) return entry;
    for (Hex next : hex.Neighbours()) {
        const auto gap = (center + hexLayout.HexToPixel(next)) / 2;
        if (auto entry = EnterCircle(start, way, gap, 1 - hexRadius); entry && !map.Find(next)) return entry;
    }
    return std::nullopt;
}

// Calls the function for every hex that the line may touch.
template <class Function>
void ForEachHexNear(Vec2 start, Vec2 way, Function function) {
    auto end = start + way;
    auto [low, high] = std::minmax(start.y, end.y);
    int firstRow = static_cast<int>(std::ceil((low - 1) / 1.5f)),
        lastRow = static_cast<int>(std::floor((high + 1) / 1.5f));
    for (int r = firstRow; r <= lastRow; ++r) {
        // The part of the line that runs through this row.
        auto at = [&](float y) { return way.y == 0 ? 0 : std::clamp((y - start.y) / way.y, 0.f, 1.f); };
        float y = 1.5f * static_cast<float>(r);
        float one = start.x + way.x * at(y - 1), other = way.y == 0 ? end.x : start.x + way.x * at(y + 1);
        auto column = [&](float x) { return x / std::numbers::sqrt3_v<float> - static_cast<float>(r) / 2; };
        int first = static_cast<int>(std::ceil(column(std::min(one, other) - 1)));
        int last = static_cast<int>(std::floor(column(std::max(one, other) + 1)));
        for (int q = first; q <= last; ++q) function(Hex(q, r));
    }
}

// Calls the function for each blocker, with how far along the line it is.
template <class Function>
void ForEachBlocker(const Map& map, const Buildings& buildings, Vec2 from, Vec2 to, Function function) {
    auto way = to - from;
    ForEachHexNear(from, way, [&](Hex hex) {
        const auto center = hexLayout.HexToPixel(hex);
        auto* tile = map.Find(hex);
        const bool isForeign = tile && (!tile->open || tile->IsRivals());
        const bool isBuiltOn = tile && !isForeign && tile->occupant == Occupant::Building;
        auto* building = isBuiltOn ? buildings.TryGetBuilding(hex) : nullptr;
        auto entry = !tile       ? EnterSea(map, from, way, hex)
                     : isForeign ? EnterHex(from, way, center)
                     : building  ? EnterCircle(from, way, center, buildingRadius)
                                 : std::nullopt;
        if (entry) function(ConnectionBlocker{hex, building}, *entry);
    });
}

}  // namespace

std::optional<ConnectionBlocker> FindConnectionBlocker(const Map& map, const Buildings& buildings, Vec2 from, Vec2 to) {
    std::optional<ConnectionBlocker> first;
    float nearest = 2;
    ForEachBlocker(map, buildings, from, to, [&](ConnectionBlocker blocker, float entry) {
        if (entry >= nearest) return;
        nearest = entry;
        first = blocker;
    });
    return first;
}

std::vector<ConnectionBlocker> FindConnectionBlockers(const Map& map, const Buildings& buildings, Vec2 from, Vec2 to) {
    std::multimap<float, ConnectionBlocker> byEntry;
    ForEachBlocker(map, buildings, from, to,
                   [&](ConnectionBlocker blocker, float entry) { byEntry.emplace(entry, blocker); });
    const auto blockers = std::views::values(byEntry);
    return {blockers.begin(), blockers.end()};
}

bool IsEverBuiltOn(const HexTile& tile) {
    return tile.occupant == Occupant::Building || tile.occupant == Occupant::HiddenBuilding;
}

std::optional<std::vector<Hex>> FindLandUnderLine(const Map& map, const Building& from, const Building& to,
                                                  const TileCondition& isBuiltOn) {
    const auto start = hexLayout.HexToPixel(from.hex), way = hexLayout.HexToPixel(to.hex) - start;
    bool isBlocked = false;
    std::multimap<float, Hex> byEntry{{0, from.hex}, {2, to.hex}};
    ForEachHexNear(start, way, [&](Hex hex) {
        if (isBlocked || hex == from.hex || hex == to.hex) return;
        const auto center = hexLayout.HexToPixel(hex);
        auto* tile = map.Find(hex);
        if (!tile)
            isBlocked = EnterSea(map, start, way, hex).has_value();
        else if (isBuiltOn(*tile))
            isBlocked = EnterCircle(start, way, center, buildingRadius).has_value();
        if (auto entry = EnterHex(start, way, center)) byEntry.emplace(*entry, hex);
    });
    if (isBlocked) return std::nullopt;
    const auto land = std::views::values(byEntry);
    return std::vector<Hex>{land.begin(), land.end()};
}

bool IsConnectionIntersected(const Map& map, const Buildings& buildings, const Building& from, const Building& to) {
    auto blocker = FindConnectionBlocker(map, buildings, hexLayout.HexToPixel(from.hex), hexLayout.HexToPixel(to.hex));
    return blocker && blocker->building != &to;
}

}  // namespace mapwright
