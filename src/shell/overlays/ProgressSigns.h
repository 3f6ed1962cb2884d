#pragma once
#include "shell/overlays/BuildingLabel.h"
#include "shell/overlays/IEdgeSignSource.h"
#include "world/map/MapSectors.h"

namespace mapwright {

// The signs of every map: the next sector once it is for sale, cities that can grow, fulfilled quests, a rocket that
// nothing is brought to.
class ProgressSigns : public IEdgeSignSource {
public:
    ProgressSigns(const MapSectors& sectors, Buildings& buildings, const MapEconomy& economy)
        : sectors_(sectors), buildings_(buildings), economy_(economy) {}

    void AddSigns(std::vector<EdgeSign>& signs) override;

private:
    const MapSectors& sectors_;
    Buildings& buildings_;
    const MapEconomy& economy_;
};

}  // namespace mapwright
