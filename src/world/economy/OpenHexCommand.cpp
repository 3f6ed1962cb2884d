#include "world/economy/OpenHexCommand.h"

#include "world/economy/EconomyAnalyticsNames.h"
#include "world/economy/GameplaySignals.h"

namespace mapwright {

OpenHexCommand::OpenHexCommand(Map& map, ITilePriceCalculationService& prices, WalletService& wallet, Signals& signals)
    : map_(map), prices_(prices), wallet_(wallet), signals_(signals) {}

Refusal OpenHexCommand::Check(Hex hex) const {
    auto* tile = map_.Find(hex);
    if (!tile || tile->open || !tile->allowOpen) return Refusal::NotAvailable;
    return wallet_.Check(prices_.CalculateNextTilePrice(*tile));
}

Refusal OpenHexCommand::TryOpenHex(Hex hex) {
    const auto refusal = wallet_.Pay(Check(hex), Constants::Analytics::Withdraw::BUY_TILE);
    if (refusal == Refusal::NotEnoughCurrency) signals_.Get<ClickHexWithoutPurchaseSignal>().Raise({hex});
    if (!refusal) Open(hex, refusal.price);
    return refusal;
}

void OpenHexCommand::OpenHexForFree(Hex hex) {
    auto* tile = map_.Find(hex);
    if (tile && !tile->open) Open(hex, {});
}

void OpenHexCommand::Open(Hex hex, const PriceAward& price) {
    map_.Open(hex);
    signals_.Get<MapOpenTileSignal>().Raise({hex, price});
}

}  // namespace mapwright
