#pragma once
#include <unordered_map>

#include "features/enemies/BuildingDestructionInfo.h"
#include "features/enemies/MapEnemySettings.h"
#include "shell/overlays/BuildingLabels.h"
#include "shell/overlays/IEdgeSignSource.h"
#include "shell/view/MapEffects.h"

namespace mapwright {

// How damaged buildings look: each stage burns higher and is blacker with soot. The arrow of the label tells whether
// the repair can be paid, and a sign leads to a fire that is out of sight.
class BuildingFireProvider : public IMapLayer, public IBuildingLabelChanger, public IEdgeSignSource {
public:
    BuildingFireProvider(BuildingDestructionInfo& destruction, Buildings& buildings, const MapEnemySettings& settings,
                         MapEffects& effects, const Files& files, Pictures& pictures);

    void Tick();

    void AddTo(const MapFrame& frame) override;
    void ChangeSprite(const Building& building, WorldSprite& sprite) override;
    void ChangeLabel(const Building& building, std::optional<BuildingLabel>& label) override;
    void AddSigns(std::vector<EdgeSign>& signs) override;

private:
    struct Fire {
        int stage = 0;
        ParticleEffect effect;
        double hitAt = -100;  // in seconds of game time
    };

    const BuildingDestructionInfo& destruction_;
    Buildings& buildings_;
    std::vector<ParticleEffect> stages_;  // as they are before they play
    std::unordered_map<Hex, Fire> fires_;
    Scope listeners_;
};

}  // namespace mapwright
