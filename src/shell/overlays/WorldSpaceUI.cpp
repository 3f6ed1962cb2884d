#include "shell/overlays/WorldSpaceUI.h"

#include <algorithm>

#include "engine/base/Random.h"
#include "engine/flow/Loop.h"
#include "engine/math/Ease.h"
#include "world/economy/GameplaySignals.h"

namespace mapwright {
namespace {

constexpr float usualDistance = 0.6f;  // parts of the camera's farthest one
constexpr float farDistance = 0.8f, closeDistance = 0.47f;
constexpr float screenMargin = 150;
constexpr double blinkSeconds = 1, warningDelay = 3, gainSeconds = 1, gainsJoinWithin = 0.3;
constexpr float gainHeight = 100;

constexpr Color ink = Color::FromHex(0x3B2F2F), muted = Color::FromHex(0x8E8279), red{1, 0, 0, 1};

Vec2 GroundOf(Hex hex) { return hexLayout.HexToPixel(hex); }

}  // namespace

WorldSpaceUI::WorldSpaceUI(Node& node, const DragCamera& camera, const Buildings& buildings, const MapEconomy& economy,
                           Cities& cities, MapSectors& sectors, ITilePriceCalculationService& tilePrices,
                           const WalletService& wallet, const ResourceSettingsProvider& resources, Signals& signals)
    : Component(node),
      camera_(camera),
      buildings_(buildings),
      economy_(economy),
      tilePrices_(tilePrices),
      wallet_(wallet),
      labels_(node.GetStage(), resources) {
    auto renew = [this] { arePricesOld_ = true; };
    scope_.Add(sectors.AllowOpenStateReinitialized.Connect(renew));
    scope_.Add(tilePrices.OnTilePriceChanged.Connect(renew));
    scope_.Add(cities.Sold.Connect([this](const City& city, Amount coins) {
        ShowGain(hexLayout.HexToPixel3(city.building->hex), wallet_.Coin().Resource(), coins);
    }));
    scope_.Add(
        signals.Get<ClickHexWithoutPurchaseSignal>().Connect([this](auto& signal) { BlinkColorPrice(signal.hex); }));
}

float WorldSpaceUI::CalculateScale() const {
    return camera_.CameraSizeSettings().max * usualDistance / camera_.OrthographicSize();
}

LabelDetail WorldSpaceUI::Detail() const {
    const float distance = camera_.OrthographicSize() / camera_.CameraSizeSettings().max;
    return distance >= farDistance    ? LabelDetail::Far
           : distance > closeDistance ? LabelDetail::Middle
                                      : LabelDetail::Close;
}

void WorldSpaceUI::BlinkColorPrice(Hex hex) {
    for (auto& price : prices_)
        if (economy_.map.Tiles()[price.tile].hex == hex) price.blinkEnd = Loop::Current().Seconds() + blinkSeconds;
}

// What is earned in quick succession at one place is one sum.
void WorldSpaceUI::ShowGain(Vec3 place, ResourceId resource, Amount amount) {
    const double now = Loop::Current().Seconds();
    const Vec2 ground{place.x, place.z};
    for (auto& gain : gains_)
        if (gain.ground == ground && gain.resource == resource && gain.start + gainsJoinWithin > now) {
            gain.amount = AddSaturated(gain.amount, amount);
            gain.newUntil = frame_ + 1;
            return;
        }
    gains_.push_back({{ground}, resource, amount, now});
}

// Labels whose price stays keep what they show.
void WorldSpaceUI::UpdatePrices() {
    arePricesOld_ = false;
    auto old = std::exchange(prices_, {});
    auto tiles = economy_.map.Tiles();
    for (int i = 0; i < std::ssize(tiles); ++i) {
        if (!tiles[i].allowOpen || tiles[i].open) continue;
        auto price = tilePrices_.CalculateNextTilePrice(tiles[i]);
        auto same = std::ranges::find_if(old, [&](auto& label) { return label.tile == i && label.price == price; });
        prices_.push_back(same != old.end() ? std::move(*same) : TilePrice{{GroundOf(tiles[i].hex)}, i, price});
    }
}

std::vector<Hex> WorldSpaceUI::PricedHexes() {
    if (arePricesOld_) UpdatePrices();
    std::vector<Hex> hexes;
    for (auto& price : prices_) hexes.push_back(economy_.map.Tiles()[price.tile].hex);
    return hexes;
}

void WorldSpaceUI::Draw(Painter& painter) {
    if (arePricesOld_) UpdatePrices();
    ++frame_;
    const double before = std::exchange(now_, Loop::Current().Seconds());
    sinceLastFrame_ = static_cast<float>(now_ - before);
    const Vec2 origin = CalculatePosition({});
    toScreen_ = {CalculatePosition({1, 0, 0}) - origin, CalculatePosition({0, 0, 1}) - origin, origin};
    isZooming_ = scale_ != CalculateScale();
    scale_ = CalculateScale();
    const bool hasNewDetail = detail_ != Detail();
    detail_ = Detail();

    for (auto& price : prices_) {
        if (hasNewDetail) price.newUntil = frame_ + 1;
        Draw(painter, price);
    }
    auto& buildings = buildings_.All();
    for (auto i = buildingUis_.size(); i < buildings.size(); ++i)
        buildingUis_.push_back({{GroundOf(buildings[i].hex)}, {}, now_});
    for (std::size_t i = 0; i < buildings.size(); ++i) {
        if (hasNewDetail) buildingUis_[i].newUntil = frame_ + 1;
        Draw(painter, buildingUis_[i], buildings[i]);
    }
    std::erase_if(gains_, [&](auto& gain) { return gain.start + gainSeconds <= now_; });
    for (auto& gain : gains_) Draw(painter, gain);
}

void WorldSpaceUI::AtPlaceOf(const Label& label, Painter& painter, auto draw) const {
    const Vec2 point = toScreen_.Apply(label.ground), size = camera_.MainCamera().screen;
    if (point.x < -screenMargin || point.y < -screenMargin || point.x > size.x + screenMargin ||
        point.y > size.y + screenMargin)
        return;
    painter.Within({{scale_, 0}, {0, scale_}, point}, draw);
}

// Pictures take a second frame until they are sharp, and what hasn't been asked for in a while loses its pixels.
void WorldSpaceUI::Show(Label& label, Look look, Painter& painter, auto drawAnew) {
    constexpr std::int64_t keptFor = 60;
    const float stretch = painter.ToPixels().x.x / label.stamp.Scale();
    const bool isSharp = isZooming_ ? stretch > 0.8f && stretch < 1.25f : stretch == 1;
    if (look == Look::New || !isSharp || label.shownIn + 1 != frame_) label.newUntil = frame_ + 1;
    label.shownIn = frame_;
    if (frame_ <= label.newUntil || frame_ >= label.newAgainIn) {
        label.stamp.Record(painter, drawAnew);
        // Not all in the same frame.
        label.newAgainIn = frame_ + keptFor / 2 + Random::Range(0, keptFor / 2);
    } else {
        label.stamp.Show(painter);
    }
}

void WorldSpaceUI::Draw(Painter& painter, TilePrice& price) {
    AtPlaceOf(price, painter, [&] {
        const bool isAffordable = wallet_.CanWithdraw(price.price), isBlinking = now_ < price.blinkEnd;
        const bool isBuiltOn = economy_.map.Tiles()[price.tile].building >= 0;
        const bool isNew = isAffordable != price.isAffordable || isBuiltOn != price.isBuiltOn || isBlinking;
        price.isAffordable = isAffordable;
        price.isBuiltOn = isBuiltOn;
        Show(price, isNew ? Look::New : Look::Same, painter, [&] {
            auto color = isAffordable ? ink : muted;
            if (isBlinking) color = Lerp(color, red, static_cast<float>((price.blinkEnd - now_) / blinkSeconds));
            labels_.DrawPrice(painter, price.price, color,
                              isBuiltOn ? LabelPainter::Ground::Built : LabelPainter::Ground::Free, detail_);
        });
    });
}

void WorldSpaceUI::Draw(Painter& painter, BuildingUI& ui, const Building& building) {
    AtPlaceOf(ui, painter, [&] {
        auto label = LabelOf(building, economy_);
        if (!label) return;
        const bool isNew = UpdateWarning(ui, *label) || *label != ui.shown;
        ui.shown = *label;
        Show(ui, isNew ? Look::New : Look::Same, painter,
             [&] { labels_.DrawBuilding(painter, ui.shown, detail_, ui.warning); });
        const bool isProducing = building.generator && building.generator->generationStarted && !label->isStopped;
        const bool isWarning = ui.warning == 1;  // its red ring stays whole
        if (isProducing && !isWarning && detail_ != LabelDetail::Far)
            labels_.DrawProgress(painter, *label, detail_,
                                 building.generator->Progress(buildings_.now, economy_.bonuses.backpack));
    });
}

// What isn't connected as it should be turns red after a while. Tells whether the colour changed.
bool WorldSpaceUI::UpdateWarning(BuildingUI& ui, const BuildingLabel& label) const {
    if (!label.isIdle) ui.workedLast = now_;
    const bool isWrong = label.isIdle ? now_ >= ui.workedLast + warningDelay : label.isStopped;
    const float before = ui.warning;
    ui.warning += std::clamp((isWrong ? 1 : 0) - ui.warning, -sinceLastFrame_, sinceLastFrame_);
    return ui.warning != before;
}

void WorldSpaceUI::Draw(Painter& painter, Gain& gain) {
    AtPlaceOf(gain, painter, [&] {
        const auto time = static_cast<float>((now_ - gain.start) / gainSeconds);
        painter.Within(Transform::Move({0, gainHeight * Easing()(time)}), [&] {
            Show(gain, Look::Same, painter, [&] { labels_.DrawGain(painter, gain.resource, gain.amount); });
        });
    });
}

}  // namespace mapwright
