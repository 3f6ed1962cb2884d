#pragma once
#include <list>
#include <map>
#include <unordered_map>

#include "engine/widgets/Particles.h"
#include "shell/view/IMapLayer.h"
#include "world/map/Hex.h"

namespace mapwright {

// The particle effects on the map: smoke from the chimneys of busy buildings, dust around an opened hex.
class MapEffects : public IMapLayer {
public:
    MapEffects(const Files& files, Pictures& pictures);

    // Plays an effect once at a place, from the time `start` on. If it is still playing there, it starts over.
    void Play(std::string_view effect, Vec3 place, double start);
    // Call this in each frame in which the building at the hex is busy: smoke rises if its picture has a chimney.
    void ShowBusy(Hex hex, const WorldSprite& building, double now);
    // Keeps a looping effect playing at a building: call this in each frame, from `IMapLayer::ChangeSprite`. If there
    // is a picture, the effect's first source emits that instead of its own.
    void Keep(std::string_view effect, Hex hex, Vec3 place, double now, std::string_view picture = {});

    void AddTo(const MapFrame& frame) override;

private:
    struct Playing {
        ParticleEffect effect;
        Vec3 place;
        double time = 0;      // game time up to which it has played
        Vec2 offset;          // on the screen, in world units
        double wantedAt = 0;  // when it was last asked for
        const ParticleEffect* original = nullptr;
        std::string picture;  // in place of the original's
    };
    Playing& KeepPlaying(std::string_view effect, Hex hex, Vec3 place, double now, std::string_view picture);
    static void Advance(Playing& playing, double now);
    void AdvanceTo(double now);
    const ParticleEffect& Find(std::string_view effect);

    const Files& files_;
    Pictures& pictures_;
    std::map<std::string, Vec2, std::less<>> chimneys_;  // in parts of the picture's size, from its lower left corner
    std::map<std::string, ParticleEffect, std::less<>> effects_;  // the originals, which are copied for playing
    std::unordered_map<Hex, std::list<Playing>> kept_;
    std::vector<Playing> once_;
};

}  // namespace mapwright
