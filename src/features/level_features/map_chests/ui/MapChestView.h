#pragma once
#include <list>

#include "engine/widgets/AnimatedPicture.h"
#include "features/level_features/map_chests/MapChestFeature.h"
#include "shell/view/IMapLayer.h"

namespace mapwright {

class Buildings;
class DragCamera;
class FlyResourceController;
class MapAttention;
class MapEffects;

// Draws the chests on the map. A chest on closed land is grey; it hops when its hex opens, and rattles from then on.
class MapChestView : public IMapLayer {
public:
    struct Services {
        MapChestFeature& chests;
        Map& map;
        Buildings& buildings;
        const Files& files;
        Pictures& pictures;
        MapEffects& effects;
        const MapAttention& attention;
        const DragCamera& camera;
        FlyResourceController& flights;
    };
    explicit MapChestView(const Services& services);

    void AddTo(const MapFrame& frame) override;

private:
    static constexpr double longAgo = -1e6, never = 1e18;
    struct Chest {
        Hex hex;
        Picture closedLook;
        AnimatedPicture picture;
        double createdAt = longAgo, hopsAt = longAgo, shrinksAt = never;
    };

    Chest& Add(const MapChestData& data);
    Chest* Find(Hex hex);
    Vec3 PlaceOf(Hex hex) const;
    void Advance(float seconds);
    void OnProcessed(const MapChestData& data, bool hasPaid);

    const Services services_;
    std::list<Chest> chests_;
    Scope listeners_;
};

}  // namespace mapwright
