#pragma once
#include "engine/flow/Scope.h"
#include "engine/flow/Signals.h"
#include "shell/overlays/LabelPainter.h"
#include "shell/view/MapAttention.h"
#include "world/economy/TilePriceCalculationService.h"
#include "world/map/MapRules.h"
#include "world/map/MapSectors.h"

namespace mapwright {

// The prices of the hexes that can be opened next.
class TilesPricesUI : public ILabelSource {
public:
    struct Services {
        const Map& map;
        const MapRules& rules;
        MapSectors& sectors;
        ITilePriceCalculationService& tilePrices;
        const WalletService& wallet;
        const MapAttention& attention;
        LabelPainter& labels;
        Signals& signals;
    };
    explicit TilesPricesUI(const Services& services);

    void BlinkColorPrice(Hex hex);  // the player can't pay for it
    std::vector<Hex> PricedHexes();

    void AddLabels(LabelFrame& frame) override;

private:
    struct Look {
        Color color;
        float height;
        bool isAwake;
        friend bool operator==(const Look&, const Look&) = default;
    };
    struct TilePrice {
        int tile;
        Vec3 place;
        PriceAward price;
        double blinkEnd = 0;
        KeptLabel<Look> kept = {};
    };

    void UpdatePrices();
    Look LookOf(const TilePrice& price, double now) const;
    void Draw(LabelFrame& frame, const TilePrice& price, const Look& look);

    const Services services_;
    std::vector<TilePrice> prices_;
    bool arePricesOld_ = true;
    Scope listeners_;
};

}  // namespace mapwright
