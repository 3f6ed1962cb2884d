#include "shell/overlays/QuestTaskUI.h"

namespace mapwright {
namespace {

constexpr Color groove = Color::FromHex(0xEDE6D8);
constexpr Color filling = Color::FromHex(0xFFC93C), done = LabelLook::green;
constexpr float rim = 5, tokenSize = 46, iconSize = 38, textSize = 29, textSizeFromAfar = 35, markSize = 30;

}  // namespace

QuestTaskUI QuestTaskUI::Of(const ResourceStorage& storage) {
    if (storage.Count() >= storage.Limit()) return {storage.Resource()};
    return {storage.Resource(), storage.Limit() - storage.Count(),
            static_cast<float>(storage.Count()) / static_cast<float>(storage.Limit())};
}

// The bar begins under the token, so that its visible part is as full as the task.
void QuestTaskUI::Draw(Painter& painter, LabelPainter& labels, Vec2 middle, LabelDetail detail) const {
    const Vec2 token{middle.x - (size.x - tokenSize) / 2 - rim, middle.y};
    const float left = token.x + tokenSize / 2, width = middle.x + size.x / 2 - rim - left, height = size.y - 2 * rim;
    auto drawBar = [&](float part, Color color) {
        painter.DrawShape({left - height, middle.y - height / 2, height + width * part, height},
                          {.fill = color, .radius = height / 2});
    };
    labels.DrawPill(painter, middle, size);
    drawBar(1, groove);
    if (fill > 0) drawBar(fill, IsDone() ? done : filling);
    labels.DrawPill(painter, token, {tokenSize, tokenSize});
    labels.DrawIcon(painter, labels.IconOf(resource), token, iconSize);

    const Vec2 onBar{left + width / 2 - 2, middle.y};
    if (IsDone()) return labels.DrawDoneMark(painter, onBar, markSize);
    const auto text = fmt::to_string(missing);
    const float wanted = detail == LabelDetail::Far ? textSizeFromAfar : textSize;
    const float fitting = std::min(wanted, std::floor(wanted * (width - 8) / labels.WidthOf(text, wanted)));
    labels.DrawText(painter, text, onBar - Vec2{labels.WidthOf(text, fitting) / 2, 0}, fitting, LabelLook::ink);
}

}  // namespace mapwright
