#include "shell/view/ConnectionsView.h"

#include "services/wrapper/KwoWrapperGameConfig.h"
#include "shell/view/MapAnimations.h"
#include "world/connections/DragCamera.h"
#include "world/connections/MapConnectionSettings.h"

namespace mapwright {
namespace {

using namespace MapDepth;

constexpr Color white;
constexpr float lineWidth = 0.2f;

Vec3 OnLine(Vec2 ground) { return At(ground, mapConnectionSettings.height); }

// Without the white rim, many players couldn't tell a red line from green or brown land.
void AddRed(const MapFrame& frame, std::span<const Vec3> points, float width = lineWidth, float alpha = 1) {
    constexpr Color red = mapConnectionSettings.failColor;
    frame.batch.AddLine(Drafts, points, width, {1, 1, 1, alpha});
    frame.batch.AddLine(Drafts, points, 0.65f * width, {red.r, red.g, red.b, alpha});
}

}  // namespace

ConnectionsView::ConnectionsView(const ConnectionsService& connections, const MapConnectionInput& connectionInput,
                                 const DragCamera& camera, const ResourceSettingsProvider& resources,
                                 Pictures& pictures, const KwoWrapperGameConfig& config)
    : connections_(connections),
      connectionInput_(connectionInput),
      camera_(camera),
      resources_(resources),
      pictures_(pictures),
      config_(config),
      disc_(pictures.Load("Assets/Pictures/Effects/disc.svg", "ConnectionsView")) {}

void ConnectionsView::AddTo(const MapFrame& frame) {
    for (auto& connection : connections_.AllConnections()) AddLine(frame, *connection);
    if (auto& preview = connectionInput_.GetPreview()) {
        const std::array line{OnLine(preview->start), OnLine(preview->end)};
        if (preview->isBlocked)
            AddRed(frame, line);
        else
            frame.batch.AddLine(Drafts, line, lineWidth, mapConnectionSettings.successColor);
    }
    if (auto& refused = connectionInput_.LastRefusedLine()) AddRefused(frame, *refused);
    if (auto& broken = connectionInput_.LastBrokenLine()) AddBroken(frame, *broken);
    for (auto& flying : connections_.FlyingResources())
        if (flying.isSeen) AddFlying(frame, flying);
}

// Draws a line, with dots in the colour of its goods running along it.
void ConnectionsView::AddLine(const MapFrame& frame, const MapConnection& connection) const {
    constexpr float gap = 0.42f, speed = 0.8f;
    const auto way = connection.End() - connection.Start(), forward = way / way.Length();
    const auto* goods = resources_.TryGetResourceType(connection.goods);
    const Color color = goods ? goods->color : Color::FromHex(0xC9D3DD);

    const Vec3 down{0, -0.07f, 0};
    frame.batch.AddLine(Marks, std::array{OnLine(connection.Start()) + down, OnLine(connection.End()) + down},
                        lineWidth * 1.15f, {0.1f, 0.15f, 0.3f, 0.16f});
    frame.batch.AddLine(Lines, std::array{OnLine(connection.Start()), OnLine(connection.End())}, lineWidth, white);
    for (auto at = static_cast<float>(std::fmod(frame.now * speed, gap)); at < way.Length(); at += gap)
        frame.batch.Add(LineMarks, WorldSprite{.picture = disc_,
                                               .place = OnLine(connection.Start() + forward * at),
                                               .size = {0.11f, 0.09f},
                                               .pivot = {0.5f, 0.5f},
                                               .tint = color});
    if (config_.areConnectionArrowsEnabled == 1) AddArrow(frame, connection, color);
}

void ConnectionsView::AddArrow(const MapFrame& frame, const MapConnection& connection, Color inside) const {
    const auto [nearest, farthest] = camera_.CameraSizeSettings();
    const float alpha =
        ArrowAlphaCurve(nearest == farthest ? 0 : (camera_.OrthographicSize() - nearest) / (farthest - nearest));
    if (alpha <= 0) return;
    const auto way = connection.End() - connection.Start(), forward = way / way.Length();
    const auto arrow = ConnectionArrowAt(static_cast<float>(frame.now - connection.createdTime), way.Length());
    const float lean = frame.camera.Sine();
    Vec2 seen{forward.x, forward.y * lean};
    seen = seen / seen.Length();
    auto corner = [&](float ahead, float aside) {
        auto offset = (seen * ahead + Vec2{-seen.y, seen.x} * aside) * arrow.scale;
        offset.y /= lean;
        return OnLine(connection.Start() + forward * arrow.distance + offset);
    };
    const std::array points{corner(-0.14f, 0.21f), corner(0.16f, 0), corner(-0.14f, -0.21f)};
    frame.batch.AddLine(Arrows, points, 0.2f * arrow.scale, {1, 1, 1, alpha});
    frame.batch.AddLine(Arrows, points, 0.09f * arrow.scale, {inside.r, inside.g, inside.b, alpha});
}

// Shows a refused line for a moment, while the hex that blocks it pulses.
void ConnectionsView::AddRefused(const MapFrame& frame, const MapConnectionInput::RefusedLine& line) {
    constexpr float seconds = 1.2f, fadingFrom = 0.7f, pulses = 3;
    const float time = static_cast<float>(frame.now - line.time) / seconds;
    if (time >= 1) return;
    const float alpha = std::min((1 - time) / (1 - fadingFrom), 1.f);
    AddRed(frame, std::array{OnLine(line.start), OnLine(line.end)}, lineWidth, alpha);
    if (!line.blocker) return;
    std::array<Vec3, 7> edge;
    const float wave = std::abs(std::sin(time * pulses * std::numbers::pi_v<float>));
    for (int i = 0; auto& corner : edge)
        corner =
            OnLine(hexLayout.HexToPixel(*line.blocker) + hexLayout.HexCornerOffset(i++ % 6) * (0.84f + 0.1f * wave));
    AddRed(frame, edge, lineWidth, alpha * (0.4f + 0.6f * wave));
}

// Shows a broken line snapping in the middle, each half springing back to its end. When zoomed out, it is drawn wider,
// so that it looks as wide as usual: it may be the only sign that a line is gone.
void ConnectionsView::AddBroken(const MapFrame& frame, const MapConnectionInput::BrokenLine& line) const {
    constexpr float seconds = 0.5f;
    const float time = static_cast<float>(frame.now - line.time) / seconds;
    if (time >= 1) return;
    const float width = 1.6f * lineWidth * std::max(camera_.OrthographicSize() / camera_.BaseOrthographicSize(), 1.f);
    const float left = 0.5f * (1 - Eased(Ease::InCubic, time, 1));
    for (auto [from, to] : {std::pair(line.start, line.end), {line.end, line.start}})
        AddRed(frame, std::array{OnLine(from), OnLine(Lerp(from, to, left))}, width);
}

// Draws a unit of goods as a token in their colour, with a white rim.
void ConnectionsView::AddFlying(const MapFrame& frame, const FlyingResource& flying) {
    constexpr float size = 0.46f;
    const auto* goods = resources_.TryGetResourceType(flying.target->Resource());
    if (!goods) return;
    const Vec3 place = OnLine(flying.Position());
    if (flying.isBoosted) {
        constexpr float trailSteps = 32;
        const auto tail = Lerp(flying.start, flying.end, std::max(flying.progress - trailSteps * flying.step, 0.f));
        frame.batch.AddTrail(Arrows, std::array{OnLine(tail), place}, size, Color::FromHex(0xFF9F1C));
    }
    auto [icon, isNew] = icons_.try_emplace(goods->guid);
    if (isNew) icon->second = pictures_.Load(goods->icon, "ConnectionsView");
    auto add = [&](const Picture& picture, float part, Color tint) {
        frame.batch.Add(Goods, WorldSprite{.picture = picture,
                                           .place = place,
                                           .size = Vec2{size, size} * part,
                                           .pivot = {0.5f, 0.5f},
                                           .tint = tint});
    };
    add(disc_, 1, white);
    add(disc_, 0.84f, Lerp(goods->color, white, 0.35f));
    add(icon->second, 0.7f, white);
}

}  // namespace mapwright
