#pragma once
#include <string>
#include <vector>

#include "engine/data/Files.h"
#include "engine/draw/Picture.h"
#include "engine/math/Ease.h"
#include "engine/nodes/Node.h"

namespace mapwright {

class Painter;
class RecordFields;

// One number, or a random one between two: 3 or [2, 5] in files.
struct Spread {
    float from = 0, to = 0;
    Spread(float value = 0) : from(value), to(value) {}
    Spread(float from, float to) : from(from), to(to) {}
    void Fields(RecordFields& field);
};

// Emits particles of one kind. Lengths are in interface points, y up; angles are in degrees, counterclockwise.
struct ParticleSource {
    std::string picture;           // its address
    int burst = 0;                 // how many particles at the start
    float rate = 0;                // and how many in each second
    float delay = 0, seconds = 1;  // when it starts, and for how long it emits
    Spread life = 1;               // of each particle, in seconds
    Vec2 place, area;              // where particles start: anywhere in the area around the place
    Spread direction = {0, 360}, speed;
    Vec2 pull;       // added to the speed each second
    float drag = 0;  // how fast the speed fades: at 1, about a third is left after a second
    Spread size = 32, turn, spin;
    Curve growth;               // the particle's size over its life, both as fractions; always 1 without points
    std::vector<Color> colors;  // through which a particle fades during its life
    void Fields(RecordFields& field);
};

// Smoke, sparks, confetti: "Smoke" is described by assets/Effects/Smoke.json.
class ParticleEffect {
public:
    ParticleEffect() = default;
    ParticleEffect(std::string_view name, const Files& files, Pictures& pictures);

    void Play();   // from the start; particles that still fly continue
    void Stop();   // emits no more particles
    void Clear();  // removes all particles
    bool IsPlaying() const { return isPlaying_; }
    bool IsEmpty() const { return particles_.empty(); }
    float Duration() const;  // until the last source ends

    void Advance(float seconds);
    // Call this when the effect itself has moved by `way`: its particles stay where they are.
    void Move(Vec2 way);
    // Draws the effect around the origin.
    void Draw(Painter& painter) const;

    void Fields(RecordFields& field);
    std::vector<ParticleSource> sources;
    bool isLooping = false;
    // One picture for each source; they may be replaced at any time.
    std::vector<Picture> pictures;

private:
    struct Particle {
        std::size_t source;
        Vec2 place, velocity;
        float size, turn, spin, age, life;
    };
    void GiveOff(std::size_t source);

    std::vector<Particle> particles_;
    float time_ = 0;
    bool isPlaying_ = false;
};

// An effect on a node, around its pivot. By default, it starts whenever the node becomes active.
class Particles : public Component {
public:
    Particles(Node& owner, Files& files) : Component(owner), files_(files) {}
    void Fields(RecordFields& field);

    ParticleEffect effect;
    bool startsByItself = true;
    Vec2 madeFor;  // the parent's size for which the effect was made; if set, the effect scales with its parent

    void OnActivated() override;
    void OnDeactivated() override { effect.Stop(), effect.Clear(); }
    void Draw(Painter& painter) override;

private:
    Files& files_;
    std::string name_;
};

}  // namespace mapwright
