#include "shell/overlays/TilesPricesUI.h"

#include <algorithm>

#include "engine/flow/Loop.h"
#include "world/economy/GameplaySignals.h"
#include "world/map/HexLayout.h"

namespace mapwright {
namespace {

constexpr double blinkSeconds = 1;
using LabelLook::ink;

constexpr Color muted = Color::FromHex(0x8E8279), red{1, 0, 0, 1};

}  // namespace

TilesPricesUI::TilesPricesUI(const Map& map, MapSectors& sectors, ITilePriceCalculationService& tilePrices,
                             const WalletService& wallet, const MapAttention& attention, LabelPainter& labels,
                             Signals& signals)
    : map_(map), tilePrices_(tilePrices), wallet_(wallet), attention_(attention), labels_(labels) {
    auto renew = [this] { arePricesOld_ = true; };
    listeners_.Add(sectors.AllowOpenStateReinitialized.Connect(renew));
    listeners_.Add(tilePrices.OnTilePriceChanged.Connect(renew));
    listeners_.Add(
        signals.Get<ClickHexWithoutPurchaseSignal>().Connect([this](auto& signal) { BlinkColorPrice(signal.hex); }));
}

void TilesPricesUI::BlinkColorPrice(Hex hex) {
    for (auto& price : prices_)
        if (map_.Tiles()[price.tile].hex == hex) price.blinkEnd = Loop::Current().Seconds() + blinkSeconds;
}

// Labels whose price stays keep what they show.
void TilesPricesUI::UpdatePrices() {
    if (!std::exchange(arePricesOld_, false)) return;
    auto old = std::exchange(prices_, {});
    auto tiles = map_.Tiles();
    for (int i = 0; i < std::ssize(tiles); ++i) {
        if (!tiles[i].allowOpen || (tiles[i].open && !tiles[i].IsRivals())) continue;
        auto price = tilePrices_.CalculateNextTilePrice(tiles[i]);
        auto same = std::ranges::find_if(old, [&](auto& label) { return label.tile == i && label.price == price; });
        prices_.push_back(same != old.end() ? std::move(*same)
                                            : TilePrice{i, hexLayout.HexToPixel3(tiles[i].hex), price});
    }
}

std::vector<Hex> TilesPricesUI::PricedHexes() {
    UpdatePrices();
    std::vector<Hex> hexes;
    for (auto& price : prices_) hexes.push_back(map_.Tiles()[price.tile].hex);
    return hexes;
}

TilesPricesUI::Look TilesPricesUI::LookOf(const TilePrice& price, double now) const {
    auto color = wallet_.CanWithdraw(price.price) ? ink : muted;
    if (now < price.blinkEnd) color = Lerp(color, red, static_cast<float>((price.blinkEnd - now) / blinkSeconds));
    auto& tile = map_.Tiles()[price.tile];
    const bool isBuilt = tile.building >= 0 || tile.occupant == Occupant::MapObject;
    return {color, isBuilt ? LabelPainter::Ground::Built : LabelPainter::Ground::Free, attention_.Answers(tile.hex)};
}

void TilesPricesUI::Draw(LabelFrame& frame, const TilePrice& price, const Look& look) {
    frame.painter.WithAlpha(look.isAwake ? 1 : Canvas::faint, [&] {
        labels_.DrawPrice(frame.painter, price.price, look.color, look.ground, frame.detail);
    });
}

void TilesPricesUI::AddLabels(LabelFrame& frame) {
    UpdatePrices();
    for (auto& price : prices_)
        frame.At(price.place, [&] {
            const auto look = LookOf(price, frame.now);
            frame.Show(price.kept, look, [&] { Draw(frame, price, look); });
        });
}

}  // namespace mapwright
