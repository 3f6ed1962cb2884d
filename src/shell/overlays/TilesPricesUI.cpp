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

TilesPricesUI::TilesPricesUI(const Services& services) : services_(services) {
    auto renew = [this] { arePricesOld_ = true; };
    listeners_.Add(services.sectors.AllowOpenStateReinitialized.Connect(renew));
    listeners_.Add(services.tilePrices.OnTilePriceChanged.Connect(renew));
    listeners_.Add(services.signals.Get<ClickHexWithoutPurchaseSignal>().Connect(
        [this](auto& signal) { BlinkColorPrice(signal.hex); }));
}

void TilesPricesUI::BlinkColorPrice(Hex hex) {
    for (auto& price : prices_)
        if (services_.map.Tiles()[price.tile].hex == hex) price.blinkEnd = Loop::Current().Seconds() + blinkSeconds;
}

// Labels whose price hasn't changed keep their drawing.
void TilesPricesUI::UpdatePrices() {
    if (!std::exchange(arePricesOld_, false)) return;
    auto old = std::exchange(prices_, {});
    auto tiles = services_.map.Tiles();
    for (int i = 0; i < std::ssize(tiles); ++i) {
        if (!services_.rules.IsForSale(tiles[i])) continue;
        auto price = services_.tilePrices.CalculateNextTilePrice(tiles[i]);
        auto same = std::ranges::find_if(old, [&](auto& label) { return label.tile == i && label.price == price; });
        prices_.push_back(same != old.end() ? std::move(*same)
                                            : TilePrice{i, hexLayout.HexToPixel3(tiles[i].hex), price});
    }
}

std::vector<Hex> TilesPricesUI::PricedHexes() {
    UpdatePrices();
    std::vector<Hex> hexes;
    for (auto& price : prices_) hexes.push_back(services_.map.Tiles()[price.tile].hex);
    return hexes;
}

TilesPricesUI::Look TilesPricesUI::LookOf(const TilePrice& price, double now) const {
    auto color = services_.wallet.CanWithdraw(price.price) ? ink : muted;
    if (now < price.blinkEnd) color = Lerp(color, red, static_cast<float>((price.blinkEnd - now) / blinkSeconds));
    auto& tile = services_.map.Tiles()[price.tile];
    return {color, PriceHeight(tile), services_.attention.Answers(tile.hex)};
}

void TilesPricesUI::Draw(LabelFrame& frame, const TilePrice& price, const Look& look) {
    frame.painter.WithAlpha(look.isAwake ? 1 : Canvas::faint, [&] {
        services_.labels.DrawPrice(frame.painter, price.price, look.color, look.height, frame.detail);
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
