#include "features/capture/machine/ui/RoyalMachineLights.h"

#include "engine/data/Record.h"
#include "engine/draw/Painter.h"

namespace mapwright {
namespace {

constexpr int bulbsInGroup = 4;  // of which one leads and the others fade behind it

// The point at the distance `way` along the rectangle's border, clockwise from its upper left corner.
Vec2 PointOnBorder(const Rect& rect, float way) {
    if (way < rect.width) return {rect.x + way, rect.y + rect.height};
    way -= rect.width;
    if (way < rect.height) return {rect.x + rect.width, rect.y + rect.height - way};
    way -= rect.height;
    if (way < rect.width) return {rect.x + rect.width - way, rect.y};
    return {rect.x, rect.y + way - rect.width};
}

}  // namespace

void RoyalMachineLights::Fields(RecordFields& field) {
    field("distance", distance);
    field("radius", radius);
}

void RoyalMachineLights::Play(Game game) {
    steps_.Stop();
    game_ = game;
    step_ = 0;
    if (game == Game::Glow) return;
    const float seconds = game == Game::Run ? 0.36f : 0.5f;
    const float steps = game == Game::Run ? bulbsInGroup : 2;
    steps_ = Animate(*this, step_, 0, steps, seconds, {.ease = Ease::Linear, .cycles = TweenSettings::endless});
}

float RoyalMachineLights::BrightnessOf(int bulb) const {
    const int step = static_cast<int>(step_);
    if (game_ == Game::Flash) return step == 0 ? 1 : 0;
    if (game_ == Game::Run)
        return 1 - static_cast<float>((step + bulbsInGroup - bulb % bulbsInGroup) % bulbsInGroup) / 3;
    return bulb % 2 == 0 ? 0.75f : 0.35f;
}

void RoyalMachineLights::Draw(Painter& painter) {
    const auto rect = node.LocalRect();
    const float border = 2 * (rect.width + rect.height);
    const int count = std::max(static_cast<int>(border / distance) / bulbsInGroup, 1) * bulbsInGroup;
    const auto dark = Color::FromHex(0x9C5A12), lit = Color::FromHex(0xFFF3B8);
    for (int bulb = 0; bulb < count; ++bulb) {
        const auto place = PointOnBorder(rect, border * static_cast<float>(bulb) / static_cast<float>(count));
        const float brightness = BrightnessOf(bulb);
        painter.DrawCircle(place, radius * 1.9f, Color::FromHex(0xFFE27A, 0.4f * brightness));
        painter.DrawCircle(place, radius, Lerp(dark, lit, brightness));
    }
}

}  // namespace mapwright
