#include "engine/widgets/AnimatedPicture.h"

#include "engine/data/AuthoredFile.h"
#include "engine/draw/Painter.h"
#include "engine/flow/Loop.h"
#include "engine/nodes/Stage.h"

namespace mapwright {
namespace {

constexpr float blendSeconds = 0.1f;

}  // namespace

void AnimatedPicture::Part::Fields(RecordFields& field) {
    field("name", name);
    field("on", on);
    field("pictures", pictures);
    field("place", place);
    field("size", size);
    field("pivot", pivot);
}

void AnimatedPicture::Track::Fields(RecordFields& field) {
    field("part", part);
    field("movement", movement);
    field("points", points);
}

void AnimatedPicture::ClipData::Fields(RecordFields& field) {
    field("name", name);
    field("flag", flag);
    field("seconds", seconds);
    field("loops", loops);
    field("tracks", tracks);
}

void AnimatedPicture::Fields(RecordFields& field) {
    field("size", size_);
    field("parts", parts_);
    field("clips", clips_);
    if (!field.Reading()) return;
    const auto know = [this](const std::string& part) {
        if (std::ranges::count(parts_, part, &Part::name) == 0) Slips::NoteUnknown(part);
    };
    for (auto& part : parts_) know(part.on);
    for (auto& clip : clips_)
        for (auto& track : clip.tracks) know(track.part);
}

AnimatedPicture::AnimatedPicture(std::string_view name, const Files& files, Pictures& pictures)
    : AnimatedPicture(
          ReadAuthoredFile<AnimatedPicture>(files, fmt::format("Assets/Animations/{}.json", name), "AnimatedPicture")) {
    for (auto& part : parts_)
        for (auto& address : part.pictures) part.frames.push_back(pictures.Load(address, name));
}

void AnimatedPicture::SetFlag(std::string_view flag, bool isSet) {
    if (isSet)
        flags_.emplace(flag);
    else if (auto found = flags_.find(flag); found != flags_.end())
        flags_.erase(found);
    std::size_t chosen = 0;
    for (std::size_t i = 0; i < clips_.size(); ++i)
        if (flags_.contains(clips_[i].flag)) chosen = i;
    if (chosen != clip_) Start(chosen);
}

void AnimatedPicture::Start(std::size_t clip) {
    for (auto& part : parts_) part.before = PoseOf(part);
    blend_ = 0;
    time_ = 0;
    clip_ = clip;
}

const std::string& AnimatedPicture::Clip() const {
    static const std::string none;
    return clips_.empty() ? none : clips_[clip_].name;
}

void AnimatedPicture::Advance(float seconds) {
    if (clips_.empty() || seconds <= 0) return;
    blend_ = std::min(1.f, blend_ + seconds / blendSeconds);
    const float length = clips_[clip_].seconds;
    time_ += seconds;
    if (time_ >= length) time_ = clips_[clip_].loops && length > 0 ? std::fmod(time_, length) : length;
}

AnimatedPicture::Pose AnimatedPicture::PoseOf(const Part& part) const {
    Pose pose{0, 0, 1, 1, 1, 0, 1, 0};
    if (clips_.empty()) return pose;
    for (auto& track : clips_[clip_].tracks)
        if (track.part == part.name) pose[static_cast<std::size_t>(track.movement)] = track.points(time_);
    if (blend_ < 1)
        for (std::size_t i = 0; i < pose.size(); ++i) pose[i] = Lerp(part.before[i], pose[i], blend_);
    return pose;
}

void AnimatedPicture::Draw(Painter& painter, const Rect& rect) const {
    if (size_.x <= 0 || size_.y <= 0) return;
    Transform whole{{rect.width / size_.x, 0}, {0, rect.height / size_.y}, {rect.x, rect.y}};
    std::map<std::string_view, Transform> spaces;  // of the parts, each with its place as the origin
    for (auto& part : parts_) {
        auto pose = PoseOf(part);
        auto get = [&](Movement movement) { return pose[static_cast<std::size_t>(movement)]; };
        auto on = spaces.find(part.on);
        Vec2 scale = Vec2{get(Movement::ScaleX), get(Movement::ScaleY)} * get(Movement::Scale);
        auto& space = spaces[part.name] = (on == spaces.end() ? whole : on->second) *
                                          Transform::Move(part.place + Vec2{get(Movement::X), get(Movement::Y)}) *
                                          Transform::Turn(get(Movement::Turn)) * Transform::Scale(scale);
        if (part.frames.empty()) continue;
        auto frame = static_cast<std::size_t>(std::max(0.f, get(Movement::Frame))) % part.frames.size();
        painter.Within(space, [&] {
            painter.DrawSprite(part.frames[frame],
                               {.size = part.size, .pivot = part.pivot, .tint = {1, 1, 1, get(Movement::Alpha)}});
        });
    }
}

}  // namespace mapwright
