#include "content/workshop/Ground.h"

#include <algorithm>
#include <numeric>
#include <unordered_set>

#include "world/map/HexLayout.h"

namespace mapwright {
namespace {

// New land, from which one sector after another is taken.
class Division {
public:
    Division(std::vector<Hex> land, Hex start, std::mt19937_64& chance)
        : land_(std::move(land)), start_(start), free_(land_.begin(), land_.end()), chance_(chance) {
        std::vector<Hex> reached{start};
        steps_[start] = 0;
        for (std::size_t i = 0; i < reached.size(); ++i)
            for (Hex near : reached[i].Neighbours())
                if (free_.contains(near) && steps_.try_emplace(near, steps_[reached[i]] + 1).second)
                    reached.push_back(near);
    }

    // Takes a share of the free land, along with small corners that would be left over.
    std::vector<Hex> Take(double share) {
        const auto wanted = static_cast<std::size_t>(share * static_cast<double>(free_.size()) + 0.5);
        const auto parts = Parts();
        if (parts.size() > 1 && parts.front().size() * 3 <= wanted * 4) return Take(parts.front());
        auto sector = Grow(parts.front(), wanted);
        auto corners = Parts();
        if (!corners.empty()) corners.pop_back();
        for (auto& corner : corners)
            if (corner.size() * 2 < wanted) std::ranges::copy(Take(corner), std::back_inserter(sector));
        return sector;
    }

    std::vector<Hex> TakeAll() {
        std::vector<Hex> rest;
        std::ranges::copy_if(land_, std::back_inserter(rest), [&](Hex hex) { return free_.contains(hex); });
        return Take(rest);
    }

private:
    std::vector<Hex> Take(const std::vector<Hex>& part) {
        for (Hex hex : part) free_.erase(hex);
        return part;
    }

    // The connected parts of the free land, the largest last.
    std::vector<std::vector<Hex>> Parts() const {
        std::vector<std::vector<Hex>> parts;
        std::unordered_set<Hex> seen;
        for (Hex hex : land_) {
            if (!free_.contains(hex) || !seen.insert(hex).second) continue;
            auto& part = parts.emplace_back(std::vector{hex});
            for (std::size_t i = 0; i < part.size(); ++i)
                for (Hex near : part[i].Neighbours())
                    if (free_.contains(near) && seen.insert(near).second) part.push_back(near);
        }
        std::ranges::stable_sort(parts, {}, &std::vector<Hex>::size);
        return parts;
    }

    // Where a sector begins: beside the previous ones, so that they can work together, and not far from the start.
    Hex Begin(const std::vector<Hex>& part) const {
        if (hearts_.empty()) return start_;
        const Vec2 last = hearts_.back(),
                   middle = (last + hearts_[hearts_.size() - std::min<std::size_t>(hearts_.size(), 2)]) / 2;
        return std::ranges::min(part, {}, [&](Hex hex) {
            const bool isOnBorder = std::ranges::any_of(
                hex.Neighbours(), [&](Hex near) { return steps_.contains(near) && !free_.contains(near); });
            return (isOnBorder ? 0 : 1000) + static_cast<float>(steps_.at(hex)) +
                   (hexLayout.HexToPixel(hex) - middle).Length();
        });
    }

    // Grows a sector, as round as the free land allows.
    std::vector<Hex> Grow(const std::vector<Hex>& part, std::size_t wanted) {
        std::vector sector{Begin(part)};
        free_.erase(sector.front());
        Vec2 sum = hexLayout.HexToPixel(sector.front());
        while (sector.size() < wanted) {
            const Vec2 heart = sum / static_cast<float>(sector.size());
            std::optional<Hex> best;
            float highest = -1e9f;
            for (Hex hex : sector)
                for (Hex next : hex.Neighbours()) {
                    if (!free_.contains(next)) continue;
                    const auto taken =
                        std::ranges::count_if(next.Neighbours(), [&](Hex near) { return !free_.contains(near); });
                    const float wish = static_cast<float>(taken) * 0.5f -
                                       (hexLayout.HexToPixel(next) - heart).Length() -
                                       static_cast<float>(steps_.at(next)) * 0.3f + Random::Range(0.f, 0.6f, chance_);
                    if (wish > highest) std::tie(highest, best) = std::pair(wish, next);
                }
            if (!best) break;
            free_.erase(*best);
            sector.push_back(*best);
            sum += hexLayout.HexToPixel(*best);
        }
        hearts_.push_back(sum / static_cast<float>(sector.size()));
        return sector;
    }

    std::vector<Hex> land_;
    Hex start_;
    std::unordered_set<Hex> free_;
    std::unordered_map<Hex, int> steps_;  // from the start
    std::vector<Vec2> hearts_;            // of the sectors so far
    std::mt19937_64& chance_;
};

}  // namespace

void Ground::Add(Hex hex, int sector) {
    if (!sectors_.try_emplace(hex, sector).second) return;
    hexes_.push_back(hex);
    bySector_[sector].push_back(hex);
}

int Ground::SectorOf(Hex hex) const {
    const auto found = sectors_.find(hex);
    return found == sectors_.end() ? 0 : found->second;
}

const std::vector<Hex>& Ground::Of(int sector) const {
    static const std::vector<Hex> none;
    const auto found = bySector_.find(sector);
    return found == bySector_.end() ? none : found->second;
}

void Ground::Divide(std::vector<Hex> land, Hex start, int firstSector, std::span<const int> shares,
                    std::mt19937_64& chance) {
    Division division(std::move(land), start, chance);
    double left = std::reduce(shares.begin(), shares.end(), 0.0);
    for (int sector = firstSector; const int share : shares) {
        const bool isLast = sector == firstSector + std::ssize(shares) - 1;
        for (Hex hex : isLast ? division.TakeAll() : division.Take(share / left)) Add(hex, sector);
        left -= share;
        ++sector;
    }
}

}  // namespace mapwright
