#pragma once
#include <unordered_map>

#include "features/level_features/map_coins/MapCoinsFeature.h"
#include "shell/view/IMapLayer.h"

namespace mapwright {

class Buildings;
class Haptics;
class IAudioService;
class MapAttention;
class MapEffects;
class ResourceSettingsProvider;
class WorldSpaceUI;

// Shows the coins, which grow out of the ground, hover and turn, and leap away when taken. If the player takes one,
// there is also a sound and a vibration.
class MapCoinsView : public IMapLayer {
public:
    struct Services {
        MapCoinsFeature& coins;
        const MapCoinsSettings& settings;
        const MapAttention& attention;
        const ResourceSettingsProvider& resources;
        const Buildings& buildings;
        Signals& signals;
        Pictures& pictures;
        MapEffects& effects;
        WorldSpaceUI& worldSpace;
        IAudioService& audio;
        Haptics& haptics;
    };
    explicit MapCoinsView(const Services& services);

    void AddTo(const MapFrame& frame) override;

private:
    struct Pose {
        float scale = 1, rise = 0, turns = 0;
    };
    void AddCoin(const MapFrame& frame, Hex hex, Pose pose) const;

    const Services services_;
    Picture coin_, shadow_;
    std::unordered_map<Hex, double> laidAt_, takenAt_;
    Scope listeners_;
};

}  // namespace mapwright
