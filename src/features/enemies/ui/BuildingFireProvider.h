#pragma once
#include <unordered_map>

#include "features/enemies/BuildingDestructionInfo.h"
#include "features/enemies/MapEnemySettings.h"
#include "shell/overlays/BuildingLabels.h"
#include "shell/overlays/IEdgeSignSource.h"
#include "shell/view/MapEffects.h"

namespace mapwright {

// Draws damaged buildings: with each stage, the fire burns higher and the building is blacker with soot. The label's
// arrow shows whether the player can pay for the repair, and a sign points to a fire that is out of sight.
class BuildingFireProvider : public IMapLayer, public IBuildingLabelChanger, public IEdgeSignSource {
public:
    BuildingFireProvider(BuildingDestructionInfo& destruction, Buildings& buildings, const MapEnemySettings& settings,
                         MapEffects& effects);

    void AddTo(const MapFrame&) override {}
    void ChangeSprite(const Building& building, WorldSprite& sprite) override;
    void ChangeLabel(const Building& building, std::optional<BuildingLabel>& label) override;
    void AddSigns(std::vector<EdgeSign>& signs) override;

private:
    const BuildingDestructionInfo& destruction_;
    Buildings& buildings_;
    const std::vector<std::string>& fires_;  // one for each stage
    MapEffects& effects_;
    std::unordered_map<Hex, double> hitAt_;  // in seconds of game time
    Scope listeners_;
};

}  // namespace mapwright
