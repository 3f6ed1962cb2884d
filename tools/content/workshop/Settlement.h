#pragma once
#include <optional>
#include <unordered_set>
#include <vector>

#include "content/workshop/Crossing.h"
#include "content/workshop/Ground.h"
#include "services/core/catalogues/BuildingSettingProvider.h"

namespace mapwright {

// A level while it is being laid out: its land, and what stands there so far. Lines that it needs stay free.
class Settlement {
public:
    static constexpr int longestLine = 9;  // in hexes: what fits on a phone

    struct Site {
        const BuildingsSettings::BuildingData* kind;
        Hex hex;
        int sector;
        ResourceId goods = {};  // that a quest asks for
    };

    explicit Settlement(const BuildingSettingProvider& kinds) : kinds_(kinds) {}

    Ground ground;

    const std::vector<Site>& Sites() const { return sites_; }
    const std::vector<Crossing>& Crossings() const { return crossings_; }
    void Build(const BuildingsSettings::BuildingData& kind, Hex hex);
    void Build(BuildingTypes type, Hex hex) { Build(*kinds_.GetByType(type), hex); }
    void AskAt(Hex quest, ResourceId goods);
    void Build(const Crossing& crossing);  // its stops, tunnels and track
    void Link(Hex from, Hex to) { links_.push_back({from, to}); }

    // A moment in the layout. `GoBackTo` takes back everything that was built and linked since then.
    struct Progress {
        std::size_t sites, links;
    };
    Progress Now() const { return {sites_.size(), links_.size()}; }
    void GoBackTo(Progress progress);

    // The crossing through which a sector trades with the first city's land; nullptr on that land itself.
    const Crossing* WayTo(int sector) const;
    // Whether a building here would depend on the sector's trains, because no line can replace them. A line that only
    // grazes the sea or a building counts as possible.
    bool NeedsItsTrains(Hex hex, int sector) const;

    int LandAround(Hex hex) const;
    bool IsTrack(Hex hex) const { return tracks_.contains(hex); }  // lines pass over it
    bool HasRoom(Hex hex, int distance) const;                     // to the nearest building; mountains may be closer
    bool IsInTheWay(Hex hex) const;
    bool IsFree(Hex hex) const { return HasRoom(hex, 2) && !IsInTheWay(hex); }
    bool Sees(Hex from, Hex to) const;

private:
    const BuildingSettingProvider& kinds_;
    std::vector<Site> sites_;
    std::vector<Crossing> crossings_;
    std::unordered_set<Hex> tracks_;
    std::vector<std::pair<Hex, Hex>> links_;  // pairs that must see each other
};

}  // namespace mapwright
