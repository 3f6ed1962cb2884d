#pragma once
#include <map>
#include <unordered_map>

#include "engine/widgets/Particles.h"
#include "shell/view/IMapLayer.h"
#include "world/map/Hex.h"

namespace mapwright {

// What flies about on the map: smoke from the chimneys of busy buildings, dust around an opened hex.
class MapEffects : public IMapLayer {
public:
    MapEffects(const Files& files, Pictures& pictures);

    // Once, at a place; where it still plays, it begins again.
    void Play(std::string_view effect, Vec3 place, double now);
    // To be told in each frame in which the building at the hex is busy. Where its picture has no chimney, nothing
    // rises.
    void ShowBusy(Hex hex, const WorldSprite& building, double now);

    void AddTo(const MapFrame& frame) override;

private:
    struct Playing {
        ParticleEffect effect;
        Vec3 place;
        double time = 0;      // how far it has come
        Vec2 offset;          // on the screen, in world units
        double wantedAt = 0;  // when its building was last seen busy
        const ParticleEffect* original = nullptr;
    };
    static void Advance(Playing& playing, double now);
    void AdvanceTo(double now);
    const ParticleEffect& Find(std::string_view effect);

    const Files& files_;
    Pictures& pictures_;
    std::map<std::string, Vec2, std::less<>> chimneys_;  // in parts of the picture's size, from its lower left corner
    std::map<std::string, ParticleEffect, std::less<>> effects_;  // as they are before they play
    std::unordered_map<Hex, Playing> smoke_;
    std::vector<Playing> once_;
};

}  // namespace mapwright
