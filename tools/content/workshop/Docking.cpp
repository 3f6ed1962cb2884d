#include "content/workshop/Docking.h"

#include <algorithm>

namespace mapwright {
namespace {

constexpr int gap = 3;            // steps from land to land
constexpr int mostOnLand = 4;     // hexes of a track, on either side
constexpr int mostHarbours = 40;  // to be tried

// New land that still has no place.
class Newcomer {
public:
    Newcomer(const Settlement& settlement, const Land& land)
        : land_(land), known_(land.hexes.begin(), land.hexes.end()) {
        for (Hex hex : settlement.ground.All()) {
            shallows_.insert(hex);
            for (Hex near : Hex::Spiral(hex, gap - 1)) shallows_.insert(near);
        }
        for (Hex hex : land.hexes) {
            middle_ += hexLayout.HexToPixel(hex) / static_cast<float>(land.hexes.size());
            const bool isInland =
                std::ranges::all_of(hex.Neighbours(), [&](Hex near) { return known_.contains(near); });
            if (!isInland && !land.heights.contains(hex)) coast_.push_back(hex);
        }
    }

    const std::vector<Hex>& Coast() const { return coast_; }
    Vec2 MiddleAt(Hex shift) const { return middle_ + hexLayout.HexToPixel(shift); }
    bool CanLandAt(Hex hex) const { return !shallows_.contains(hex); }
    bool HasRoomAt(Hex shift, const std::vector<Hex>& track) const {
        const auto onLand = std::ranges::count_if(track, [&](Hex hex) { return known_.contains(hex - shift); });
        return onLand <= mostOnLand &&
               std::ranges::all_of(land_.hexes, [&](Hex hex) { return CanLandAt(hex + shift); });
    }

private:
    const Land& land_;
    std::unordered_set<Hex> known_;
    std::unordered_set<Hex> shallows_;  // too near to existing land
    std::vector<Hex> coast_;
    Vec2 middle_;
};

bool SeesCity(const Settlement& settlement, Hex hex) {
    return std::ranges::any_of(settlement.Sites(), [&](auto& site) {
        return site.kind->buildingTypes == BuildingTypes::City && !settlement.WayTo(site.sector) &&
               site.hex.Distance(hex) <= Settlement::longestLine && settlement.Sees(hex, site.hex);
    });
}

bool IsHarbour(const Settlement& settlement, Hex hex) {
    return !settlement.WayTo(settlement.ground.SectorOf(hex)) && settlement.LandAround(hex) < 6 &&
           settlement.IsFree(hex) && SeesCity(settlement, hex);
}

bool IsOpen(const Settlement& settlement, const Crossing& crossing) {
    if (crossing.reach == Reach::Sea) {
        const auto course = FractionalHex::HexLinedraw(crossing.near, crossing.far);
        for (std::size_t step = 1; step + 1 < course.size(); ++step)
            if (settlement.ground.IsLand(course[step]) || (step > 1 && settlement.LandAround(course[step]) > 0))
                return false;
        return true;
    }
    auto isLand = [&](Hex hex) { return settlement.ground.IsLand(hex); };
    return std::ranges::all_of(crossing.track, [&](Hex hex) { return settlement.IsFree(hex); }) &&
           std::ranges::count_if(crossing.track, isLand) <= mostOnLand;
}

}  // namespace

std::optional<Berth> FindBerth(const Settlement& settlement, const Land& land, Reach reach, int length,
                               std::mt19937_64& chance) {
    const Newcomer newcomer(settlement, land);
    const Vec2 city = hexLayout.HexToPixel(settlement.Sites().front().hex);
    std::optional<Berth> best;
    float highest = -1e9f;
    auto harbours = settlement.ground.All();
    std::ranges::shuffle(harbours, chance);
    for (int left = mostHarbours; Hex near : harbours) {
        if (!IsHarbour(settlement, near)) continue;
        for (auto& crossing : Crossing::From(near, reach, length)) {
            if (!newcomer.CanLandAt(crossing.far) || !IsOpen(settlement, crossing)) continue;
            for (Hex landing : newcomer.Coast()) {
                const Hex shift = crossing.far - landing;
                const Vec2 way = (newcomer.MiddleAt(shift) - city) * Vec2{1.5f, 0.9f};
                const float wish = Random::Range(0.f, 4.f, chance) - way.Length();
                if (wish > highest && newcomer.HasRoomAt(shift, crossing.track))
                    std::tie(highest, best) = std::pair(wish, Berth{crossing, shift});
            }
        }
        if (--left == 0) break;
    }
    return best;
}

}  // namespace mapwright
