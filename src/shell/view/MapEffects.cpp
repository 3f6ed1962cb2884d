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

void MapEffects::Play(std::string_view effect, Vec3 place, double start) {
    auto& original = Find(effect);
    std::erase_if(once_, [&](const Playing& each) { return each.original == &original && each.place == place; });
    once_.push_back({.effect = original, .place = place, .time = start, .original = &original});
    once_.back().effect.Play();
}

void MapEffects::ShowBusy(Hex hex, const WorldSprite& building, double now) {
    auto chimney = chimneys_.find(building.picture.Address());
    if (chimney == chimneys_.end()) return;
    KeepPlaying("Smoke", hex, building.place, now, {}).offset = (chimney->second - building.pivot) * building.size;
}

void MapEffects::Keep(std::string_view effect, Hex hex, Vec3 place, double now, std::string_view picture) {
    KeepPlaying(effect, hex, place, now, picture);
}

MapEffects::Playing& MapEffects::KeepPlaying(std::string_view effect, Hex hex, Vec3 place, double now,
                                             std::string_view picture) {
    auto& original = Find(effect);
    auto& here = kept_[hex];
    auto kept =
        std::ranges::find_if(here, [&](auto& each) { return each.original == &original && each.picture == picture; });
    if (kept == here.end()) {
        kept = here.insert(kept, {.effect = original, .original = &original, .picture = std::string(picture)});
        if (!picture.empty() && !original.pictures.empty())
            kept->effect.pictures[0] = pictures_.Load(picture, "MapEffects");
    }
    if (!kept->effect.IsPlaying()) kept->effect.Play();
    kept->place = place;
    kept->wantedAt = now;
    return *kept;
}

void MapEffects::Advance(Playing& playing, double now) {
    if (playing.time > now) return;
    // Catches up on the last few seconds at most. That is enough for smoke to look as if it had been rising all the
    // time.
    constexpr double step = 0.05, longest = 3;
    for (playing.time = std::max(playing.time, now - longest); playing.time < now; playing.time += step)
        playing.effect.Advance(static_cast<float>(std::min(step, now - playing.time)));
    playing.time = now;
}

void MapEffects::AdvanceTo(double now) {
    auto isOver = [](const Playing& playing) { return !playing.effect.IsPlaying() && playing.effect.IsEmpty(); };
    for (auto& [hex, here] : kept_) {
        for (auto& playing : here) {
            if (playing.wantedAt < now) playing.effect.Stop();
            Advance(playing, now);
        }
        here.remove_if(isOver);
    }
    std::erase_if(kept_, [](auto& each) { return each.second.empty(); });
    for (auto& playing : once_) Advance(playing, now);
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
    for (auto& [hex, here] : kept_) std::ranges::for_each(here, add);
    for (auto& playing : once_) add(playing);
}

}  // namespace mapwright
