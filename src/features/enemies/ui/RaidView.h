#pragma once
#include "features/enemies/MapEnemiesFeature.h"
#include "features/enemies/ui/FigureLook.h"
#include "shell/view/MapEffects.h"

namespace mapwright {

// Draws villages, enemies, defenders, and their spears and bullets. A red ring marks the building that a gang attacks,
// and a bar over each enemy that was hit shows how much health it has left.
class RaidView : public IMapLayer {
public:
    struct Services {
        MapEnemiesFeature& feature;
        Raids& raids;
        VillageDefenderController& defenders;
        const MapEnemiesInfoProvider& info;
        const Buildings& buildings;
        const MapEnemySettings& settings;
        MapEffects& effects;
        Pictures& pictures;
    };
    explicit RaidView(const Services& services);

    void AddTo(const MapFrame& frame) override;
    void ChangeSprite(const Building& building, WorldSprite& sprite) override;

private:
    void AddTarget(const MapFrame& frame, const Building& target) const;
    static void AddFigure(const MapFrame& frame, const FigureLook& look, const Figure& figure);
    void AddHealth(const MapFrame& frame, const MapEnemy& enemy) const;
    void AddSpear(const MapFrame& frame, const Spear& spear) const;
    void AddBullet(const MapFrame& frame, const Bullet& bullet) const;

    const Services services_;
    FigureLook enemy_, defender_;
    Picture bullet_, ring_;
    Scope listeners_;
};

}  // namespace mapwright
