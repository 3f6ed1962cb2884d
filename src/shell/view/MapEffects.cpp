#include "shell/view/MapEffects.h"

#include "engine/data/AuthoredFile.h"

namespace mapwright {
namespace {

struct Chimneys {
    std::map<std::string, Vec2, std::less<>> places;
    void Fields(RecordFields& field) {
        Json tree;
        field(tree);
        std::string error;
        if (!RecordFields::Read(tree, places, error, MapForm::Object)) field.Refuse("pictures with places", error);
    }
};

}  // namespace

MapEffects::MapEffects(const Files& files, Pictures& pictures)
    : files_(files),
      pictures_(pictures),
      chimneys_(ReadAuthoredFile<Chimneys>(files, "Assets/Settings/Chimneys.json", "MapEffects").places) {}

const ParticleEffect& MapEffects::Find(std::string_view effect) {
    auto found = effects_.find(effect);
    if (found == effects_.end()) found = effects_.emplace(effect, ParticleEffect(effect, files_, pictures_)).first;
    return found->second;
}

void MapEffects::Play(std::string_view effect, Vec3 place, double now) {
    auto& original = Find(effect);
    std::erase_if(once_, [&](const Playing& each) { return each.original == &original && each.place == place; });
    once_.push_back({.effect = original, .place = place, .time = now, .original = &original});
    once_.back().effect.Play();
}

void MapEffects::ShowBusy(Hex hex, const WorldSprite& building, double now) {
    auto chimney = chimneys_.find(building.picture.Address());
    if (chimney == chimneys_.end()) return;
    auto [found, isNew] = smoke_.try_emplace(hex);
    auto& smoke = found->second;
    if (isNew) smoke.effect = Find("Smoke");
    if (!smoke.effect.IsPlaying()) smoke.effect.Play();
    smoke.place = building.place;
    smoke.offset = (chimney->second - building.pivot) * building.size;
    smoke.wantedAt = now;
}

void MapEffects::Advance(Playing& playing, double now) {
    // After a long time without a picture, smoke hangs in the air as if it had always been watched.
    constexpr double step = 0.05, longest = 3;
    for (playing.time = std::max(playing.time, now - longest); playing.time < now; playing.time += step)
        playing.effect.Advance(static_cast<float>(std::min(step, now - playing.time)));
    playing.time = now;
}

void MapEffects::AdvanceTo(double now) {
    for (auto& [hex, smoke] : smoke_) {
        if (smoke.wantedAt < now) smoke.effect.Stop();
        Advance(smoke, now);
    }
    for (auto& playing : once_) Advance(playing, now);
    auto isOver = [](const Playing& playing) { return !playing.effect.IsPlaying() && playing.effect.IsEmpty(); };
    std::erase_if(smoke_, [&](auto& each) { return isOver(each.second); });
    std::erase_if(once_, isOver);
}

void MapEffects::AddTo(const MapFrame& frame) {
    AdvanceTo(frame.now);
    auto add = [&](const Playing& playing) {
        frame.batch.AddDrawing(MapDepth::Things, playing.place, frame.DrawingScale(), [&playing](Painter& painter) {
            painter.Within(Transform::Move(playing.offset * MapFrame::pointsPerUnit),
                           [&] { playing.effect.Draw(painter); });
        });
    };
    for (auto& [hex, smoke] : smoke_) add(smoke);
    for (auto& playing : once_) add(playing);
}

}  // namespace mapwright
