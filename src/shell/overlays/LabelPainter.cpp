#include "shell/overlays/LabelPainter.h"

#include "services/core/resources/KnownResources.h"
#include "services/core/texts/NumberText.h"
#include "world/map/MapRules.h"

namespace mapwright {
namespace {

using namespace LabelLook;

constexpr Color white{1, 1, 1, 1};
constexpr Color shade = Color::FromHex(0x20303A, 0.22f);
constexpr Color good = Color::FromHex(0x258439), red = Color::FromHex(0xD91414);

constexpr float producerFoot = -40;  // a factory's counters hang below that
constexpr float footHeight = 38, starSize = 26, starStep = 21;
constexpr float tokenSize = 48, ringSize = 60, arrowSize = 44;
constexpr float growthWidth = 136, growthBar = 62, growthBarHeight = 14;
constexpr Vec2 growthPlace{-14, foot};  // the coin or the arrow is to its right
constexpr float goodsIcon = 30, goodsText = 32, goodsGap = 3, goodsMargin = 9;

float StarsWidth(LevelStars stars) { return stars.count == 0 ? 0 : static_cast<float>(stars.count) * starStep + 14; }

// Returns the place of the round sign for what a mine or factory makes. The stars are to its right, then the arrow.
Vec2 TokenPlace(const BuildingLabel& label) {
    return {-(StarsWidth(label.stars) + (label.canUpgrade ? arrowSize * 0.6f : 0)) / 2,
            label.goodsCount > 0 ? producerFoot : foot};
}

void DrawBar(Painter& painter, float part, Color color) {
    const Vec2 corner = growthPlace - Vec2{growthBar, growthBarHeight} / 2;
    painter.DrawShape({corner.x, corner.y, Lerp(growthBarHeight, growthBar, part), growthBarHeight},
                      {.fill = color, .radius = growthBarHeight / 2});
}

std::string CountText(Amount count) {
    constexpr Amount maxCounter = 99;
    return count > maxCounter ? fmt::format("{}+", maxCounter) : fmt::format("{}", count);
}

}  // namespace

LabelPainter::LabelPainter(Stage& stage, const ResourceSettingsProvider& resources, const MapRules& rules)
    : stage_(stage), resources_(resources) {
    auto load = [&](std::string_view name) {
        return stage.pictures.Load(fmt::format("Assets/Pictures/{}.svg", name), "LabelPainter");
    };
    arrow_ = load("Icons/level_up");
    coin_ = load(KindOf(rules.coin) == ResourceKind::EventCoin ? "Resources/ct_coin" : "Resources/coin");
    repair_ = load("Icons/repair");
    check_ = load("Icons/check");
    disc_ = load("Effects/disc");
    ring_ = load("Effects/ring");
    for (int i = 0; auto name : {"silver", "gold", "red"}) stars_[i++] = load(fmt::format("Icons/level_star_{}", name));
}

const Picture& LabelPainter::IconOf(ResourceId resource) {
    auto [found, isNew] = icons_.try_emplace(resource);
    if (auto* type = isNew ? resources_.TryGetResourceType(resource) : nullptr)
        found->second = stage_.pictures.Load(type->icon, "LabelPainter");
    return found->second;
}

Vec2 LabelPainter::ArrowPlace(const BuildingLabel& label, LabelDetail detail) {
    if (detail == LabelDetail::Far) return {0, foot};
    if (label.growth) return growthPlace + Vec2{growthWidth / 2 + 12, 0};
    return TokenPlace(label) + Vec2{StarsWidth(label.stars) + (tokenSize + arrowSize) / 2 - 4, 0};
}

void LabelPainter::DrawPlate(Painter& painter, Vec2 middle, Vec2 size, float radius, Color fill) {
    painter.DrawShape({middle.x - size.x / 2, middle.y - size.y / 2, size.x, size.y},
                      {.fill = fill, .radius = radius, .shadow = shade, .shadowOffset = {0, -4}, .shadowSoftness = 5});
}

void LabelPainter::DrawPill(Painter& painter, Vec2 middle, Vec2 size, Color fill) {
    DrawPlate(painter, middle, size, size.y / 2, fill);
}

float LabelPainter::WidthOf(const std::string& text, float size) {
    text_.Set(stage_.fonts, text, {.size = size});
    return text_.Size().x;
}

void LabelPainter::DrawText(Painter& painter, const std::string& text, Vec2 leftMiddle, float size, Color color) {
    text_.Set(stage_.fonts, text, {.size = size, .color = color, .horizontal = HorizontalAlign::Left});
    painter.DrawText(text_, {leftMiddle.x, leftMiddle.y - size, text_.Size().x, 2 * size});
}

void LabelPainter::DrawIcon(Painter& painter, const Picture& picture, Vec2 middle, float size) {
    painter.DrawPicture(picture, {middle.x - size / 2, middle.y - size / 2, size, size}, {.fit = PictureFit::Inside});
}

void LabelPainter::DrawPrice(Painter& painter, const PriceAward& price, Color textColor, float height,
                             LabelDetail detail) {
    constexpr float icon = 36, gap = 8, margin = 12, size = 38;
    const auto text = ToKFormat(price.amount);
    const float width = 2 * margin + icon + gap + WidthOf(text, size) + 4;
    const float readable = detail == LabelDetail::Far ? 1.2f : 1;
    const float scale = std::min(readable, widest / width);
    painter.Within({{scale, 0}, {0, scale}, {0, height}}, [&] {
        DrawPill(painter, {}, {width, priceThickness});
        DrawIcon(painter, IconOf(price.currency), {margin + icon / 2 - width / 2, 0}, icon);
        DrawText(painter, text, {margin + icon + gap - width / 2, 0}, size, textColor);
    });
}

void LabelPainter::DrawStars(Painter& painter, LevelStars stars, Vec2 leftMiddle) {
    for (int i = 0; i < stars.count; ++i)
        DrawIcon(painter, stars_[static_cast<int>(stars.kind)],
                 leftMiddle + Vec2{(static_cast<float>(i) + 0.5f) * starStep, 0}, starSize);
}

// Draws a row of the goods that a factory needs, each with its count.
void LabelPainter::DrawGoods(Painter& painter, const BuildingLabel& label, Vec2 middle) {
    float width = 2 * goodsMargin - goodsGap;
    for (std::size_t i = 0; i < label.goodsCount; ++i)
        width += goodsIcon + goodsGap + WidthOf(CountText(label.goods[i].count), goodsText) + 2 * goodsGap;
    const float scale = std::min(1.f, widest / width);
    painter.Within({{scale, 0}, {0, scale}, middle}, [&] {
        DrawPill(painter, {}, {width, 40});
        float x = goodsMargin - width / 2;
        for (std::size_t i = 0; i < label.goodsCount; ++i) {
            auto& goods = label.goods[i];
            DrawIcon(painter, IconOf(goods.resource), {x + goodsIcon / 2, 0}, goodsIcon);
            x += goodsIcon + goodsGap;
            const auto text = CountText(goods.count);
            DrawText(painter, text, {x, 0}, goodsText, goods.count > 0 ? ink : red);
            x += WidthOf(text, goodsText) + 2 * goodsGap;
        }
    });
}

// Draws an icon for each kind of goods that a warehouse holds. If there are many, they take several rows and are
// smaller.
void LabelPainter::DrawStock(Painter& painter, const BuildingLabel& label) {
    constexpr float icon = 32, step = icon + goodsGap, margin = 5;
    const auto count = static_cast<float>(label.goodsCount);
    const float rows = std::ceil(count / std::max(5.f, std::ceil(std::sqrt(2 * count)))),
                columns = std::ceil(count / rows);
    const Vec2 size{columns * step + 2 * margin, rows * step + margin};
    const float scale = std::min(1.f, widest / size.x);
    painter.Within({{scale, 0}, {0, scale}, {0, foot + footHeight / 2}}, [&] {
        DrawPlate(painter, {0, -size.y / 2}, size, (step + margin) / 2, white);
        for (std::size_t i = 0; i < label.goodsCount; ++i) {
            const float row = std::floor(static_cast<float>(i) / columns),
                        column = static_cast<float>(i) - row * columns;
            const Vec2 place{(column - (columns - 1) / 2) * step, -(row + 0.5f) * step - margin / 2};
            DrawIcon(painter, IconOf(label.goods[i].resource), place, icon);
        }
    });
}

// Draws a city's level and the next one, with the empty bar between them. Until the city can grow, a coin shows what
// fills the bar.
void LabelPainter::DrawGrowth(Painter& painter, const BuildingLabel& label) {
    auto drawLevel = [&](int level, float side, Color color) {
        const auto text = fmt::format("{}", level);
        const float size = level < 10 ? 28 : 21;
        DrawText(painter, text, growthPlace + Vec2{side * (growthBar / 2 + 15) - WidthOf(text, size) / 2, 0}, size,
                 color);
    };
    DrawPill(painter, growthPlace, {growthWidth, footHeight});
    drawLevel(label.growth->level, -1, ink);
    DrawBar(painter, 1, groove);
    drawLevel(label.growth->level + 1, 1, Lerp(ink, groove, 0.5f));
    if (!label.canUpgrade) DrawIcon(painter, coin_, ArrowPlace(label, LabelDetail::Middle), footHeight);
}

void LabelPainter::DrawGrowthBar(Painter& painter, float progress) {
    if (progress > 0.002f) DrawBar(painter, progress, green);
}

void LabelPainter::DrawBuilding(Painter& painter, const BuildingLabel& label, LabelDetail detail, float warning) {
    if (detail != LabelDetail::Far) {
        if (!label.product.Empty()) {
            const Vec2 token = TokenPlace(label);
            if (const float width = StarsWidth(label.stars); width > 0) {
                DrawPill(painter, token + Vec2{width / 2 + tokenSize / 4, 0}, {width + tokenSize / 2, footHeight - 6});
                DrawStars(painter, label.stars, token + Vec2{tokenSize / 2 + 3, 0});
            }
            DrawIcon(painter, disc_, token, tokenSize);
            painter.DrawPicture(ring_, {token.x - ringSize / 2, token.y - ringSize / 2, ringSize, ringSize},
                                {.tint = Lerp(groove, red, warning)});
            DrawIcon(painter, label.isStopped ? repair_ : IconOf(label.product), token, tokenSize * 0.74f);
        }
        if (label.growth) DrawGrowth(painter, label);
        if (label.goodsCount > 0 && label.product.Empty()) DrawStock(painter, label);
        if (label.goodsCount > 0 && !label.product.Empty()) DrawGoods(painter, label, {0, goodsFoot});
    }
    if (label.canUpgrade) DrawIcon(painter, arrow_, ArrowPlace(label, detail), arrowSize);
}

void LabelPainter::DrawProgress(Painter& painter, const BuildingLabel& label, float progress) {
    const Vec2 token = TokenPlace(label);
    painter.DrawPicture(ring_, {token.x - ringSize / 2, token.y - ringSize / 2, ringSize, ringSize},
                        {.tint = green, .fillFrom = FillFrom::Bottom, .fill = progress});
}

void LabelPainter::DrawGain(Painter& painter, ResourceId resource, Amount amount, std::string_view note) {
    constexpr float icon = 38, size = 42, gap = 5, start = 30;
    const auto text = note.empty() ? ToKFormat(amount) : fmt::format("{} {}", ToKFormat(amount), note);
    const float left = -(icon + gap + WidthOf(text, size)) / 2;
    DrawIcon(painter, IconOf(resource), {left + icon / 2, start}, icon);
    text_.Set(stage_.fonts, text,
              {.size = size, .color = good, .horizontal = HorizontalAlign::Left, .outline = white, .outlineWidth = 4});
    painter.DrawText(text_, {left + icon + gap, start - size, text_.Size().x, 2 * size});
}

}  // namespace mapwright
