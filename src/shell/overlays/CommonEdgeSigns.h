#pragma once
#include "services/core/catalogues/ResourceSettingsProvider.h"
#include "shell/overlays/BuildingLabel.h"
#include "shell/overlays/IBuildingOverload.h"
#include "shell/overlays/IEdgeSignSource.h"
#include "world/economy/GoalBuilding.h"
#include "world/economy/MapQuestsFeature.h"
#include "world/map/MapSectors.h"

namespace mapwright {

// The signs that any map can have: for the next sector once it is for sale, cities that can grow, a rocket that no line
// supplies, factories whose goods pile up, and completed quests.
class CommonEdgeSigns : public IEdgeSignSource {
public:
    struct Services {
        const MapSectors& sectors;
        Buildings& buildings;
        const MapEconomy& economy;
        const ResourceSettingsProvider& resources;
        // These are null on a map without them.
        const GoalBuilding* goal;
        const IBuildingOverload* overload;
        const MapQuestsFeature* quests;
    };
    explicit CommonEdgeSigns(const Services& services) : services_(services) {}

    void AddSigns(std::vector<EdgeSign>& signs) override;

private:
    void AddSectorSign(std::vector<EdgeSign>& signs) const;
    void AddCitySigns(std::vector<EdgeSign>& signs) const;
    void AddGoalSign(std::vector<EdgeSign>& signs) const;
    void AddOverloadSigns(std::vector<EdgeSign>& signs) const;
    void AddQuestSigns(std::vector<EdgeSign>& signs) const;
    std::string_view OverloadIconOf(const Building& factory) const;

    const Services services_;
};

}  // namespace mapwright
