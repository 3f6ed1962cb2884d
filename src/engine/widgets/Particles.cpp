#include "engine/widgets/Particles.h"

#include <numbers>
#include <random>

#include "engine/data/AuthoredFile.h"
#include "engine/draw/Painter.h"
#include "engine/flow/Loop.h"
#include "engine/nodes/Stage.h"

namespace mapwright {
namespace {

// All effects share this generator, so that no two look alike. Nothing else uses it, so effects never change the game's
// own random numbers.
std::minstd_rand chance;

Color Along(const std::vector<Color>& colors, float part) {
    if (colors.empty()) return {};
    float place = part * static_cast<float>(colors.size() - 1);
    auto before = std::min(static_cast<std::size_t>(place), colors.size() - 1);
    auto after = std::min(before + 1, colors.size() - 1);
    return Lerp(colors[before], colors[after], place - static_cast<float>(before));
}

}  // namespace

void Spread::Fields(RecordFields& field) {
    if (!field.Reading()) {
        std::vector<float> ends{from, to};
        return field(ends);
    }
    Json tree;
    field(tree);
    auto end = [&](const Json& number) {
        if (!number.AsFloat()) field.Refuse("a number or two", tree.Write());
        return static_cast<float>(number.AsFloat().value_or(0));
    };
    bool isRange = tree.IsArray() && tree.GetItems().size() == 2;
    from = end(isRange ? tree.GetItems()[0] : tree);
    to = end(isRange ? tree.GetItems()[1] : tree);
}

void ParticleSource::Fields(RecordFields& field) {
    field("picture", picture);
    field("burst", burst, Limits{0, 5000});
    field("rate", rate, Limits{0, 5000});
    field("delay", delay, Limits{0, 3600});
    field("seconds", seconds, Limits{0, 3600});
    field("life", life);
    field("place", place);
    field("area", area);
    field("direction", direction);
    field("speed", speed);
    field("pull", pull);
    field("drag", drag);
    field("size", size);
    field("turn", turn);
    field("spin", spin);
    field("growth", growth);
    field("colors", colors);
}

void ParticleEffect::Fields(RecordFields& field) {
    field("loops", isLooping);
    field("sources", sources);
}

ParticleEffect::ParticleEffect(std::string_view name, const Files& files, Pictures& allPictures)
    : ParticleEffect(
          ReadAuthoredFile<ParticleEffect>(files, fmt::format("Assets/Effects/{}.json", name), "ParticleEffect")) {
    for (auto& source : sources) pictures.push_back(allPictures.Load(source.picture, name));
}

void ParticleEffect::Play() {
    isPlaying_ = true;
    time_ = 0;
}

void ParticleEffect::Stop() { isPlaying_ = false; }

void ParticleEffect::Clear() { particles_.clear(); }

float ParticleEffect::Duration() const {
    float longest = 0;
    for (auto& source : sources) longest = std::max(longest, source.delay + source.seconds);
    return longest;
}

void ParticleEffect::Advance(float seconds) {
    for (auto& particle : particles_) {
        auto& source = sources[particle.source];
        particle.age += seconds;
        particle.velocity += source.pull * seconds;
        particle.velocity = particle.velocity * std::max(0.f, 1 - source.drag * seconds);
        particle.place += particle.velocity * seconds;
        particle.turn += particle.spin * seconds;
    }
    std::erase_if(particles_, [](auto& particle) { return particle.age >= particle.life; });
    if (!isPlaying_) return;

    float before = time_;
    time_ += seconds;
    for (std::size_t i = 0; i < sources.size(); ++i) {
        auto& source = sources[i];
        // How many particles the source has emitted by `time`.
        auto countAt = [&](float time) {
            float since = time - source.delay;
            return since <= 0 ? 0 : source.burst + static_cast<int>(source.rate * std::min(since, source.seconds));
        };
        for (int count = countAt(time_) - countAt(before); count > 0; --count) GiveOff(i);
    }
    if (time_ < Duration()) return;
    time_ = 0;
    isPlaying_ = isLooping;
}

void ParticleEffect::GiveOff(std::size_t number) {
    auto& source = sources[number];
    auto pick = [](const Spread& spread) {
        return std::uniform_real_distribution(spread.from, std::max(spread.from, spread.to))(chance);
    };
    Vec2 offset{pick({-0.5f, 0.5f}) * source.area.x, pick({-0.5f, 0.5f}) * source.area.y};
    Vec2 velocity = Towards(pick(source.direction)) * pick(source.speed);
    particles_.push_back({number, source.place + offset, velocity, pick(source.size), pick(source.turn),
                          pick(source.spin), 0, pick(source.life)});
}

void ParticleEffect::Move(Vec2 way) {
    for (auto& particle : particles_) particle.place -= way;
}

void ParticleEffect::Draw(Painter& painter) const {
    for (auto& particle : particles_) {
        auto& source = sources[particle.source];
        auto& picture = pictures[particle.source];
        float part = particle.age / particle.life;
        float size = particle.size * (source.growth.points.empty() ? 1 : source.growth(part));
        painter.DrawSprite(picture, {.place = particle.place,
                                     .size = picture.Size() * (size / std::max(picture.Size().x, 1.f)),
                                     .turn = particle.turn,
                                     .tint = Along(source.colors, part)});
    }
}

void Particles::Fields(RecordFields& field) {
    field("effect", name_);
    field("startsByItself", startsByItself);
    field("madeFor", madeFor);
    if (field.Reading()) effect = ParticleEffect(name_, files_, node.GetStage().pictures);
}

void Particles::OnActivated() {
    if (startsByItself) effect.Play();
    node.ActiveScope().Add(Loop::Current().On(StepPhase::Tick, [this](float seconds) { effect.Advance(seconds); }));
}

void Particles::Draw(Painter& painter) {
    Vec2 room = node.Parent() ? node.Parent()->Size() : Vec2{};
    float scale = madeFor.x > 0 && madeFor.y > 0 ? std::min(room.x / madeFor.x, room.y / madeFor.y) : 1;
    painter.Within(Transform::Scale({scale, scale}), [&] { effect.Draw(painter); });
}

}  // namespace mapwright
