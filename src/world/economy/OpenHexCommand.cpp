#include "world/economy/OpenHexCommand.h"

#include "services/core/ids/ContentNames.h"
#include "world/economy/GameplaySignals.h"

namespace mapwright {

OpenHexCommand::OpenHexCommand(Map& map, const MapRules& rules, ITilePriceCalculationService& prices,
                               WalletService& wallet, Signals& signals)
    : map_(map), rules_(rules), prices_(prices), wallet_(wallet), signals_(signals) {}

Refusal OpenHexCommand::Check(Hex hex) const {
    auto* tile = map_.Find(hex);
    if (!tile || !rules_.IsForSale(*tile)) return Refusal::NotAvailable;
    return wallet_.Check(prices_.CalculateNextTilePrice(*tile));
}

Refusal OpenHexCommand::Ask(Hex hex) {
    const auto refusal = Check(hex);
    if (refusal == Refusal::NotEnoughCurrency) signals_.Get<ClickHexWithoutPurchaseSignal>().Raise({hex});
    return refusal;
}

Refusal OpenHexCommand::TryOpenHex(Hex hex) {
    const auto refusal = wallet_.Pay(Ask(hex), rules_.hexPayment);
    if (refusal.IsDone()) Open({hex, refusal.price});
    return refusal;
}

void OpenHexCommand::OpenHexForFree(Hex hex, HexGiver giver) {
    auto* tile = map_.Find(hex);
    if (tile && !rules_.IsOwnedByPlayer(*tile)) Open({hex, {}, giver});
}

void OpenHexCommand::Open(MapOpenTileSignal opening) {
    opening.previousOwner = map_.At(opening.hex).owner;
    if (rules_.owners == HexOwners::PlayerAndRivals)
        Capture(opening.hex, CtConstants::Global::PLAYER_ID);
    else
        map_.Open(opening.hex);
    signals_.Get<MapOpenTileSignal>().Raise(opening);
}

void OpenHexCommand::Capture(Hex hex, std::string_view owner) {
    const std::string previousOwner = map_.At(hex).owner;
    map_.Open(hex, owner);
    signals_.Get<CtMapOpenTileSignal>().Raise({hex, owner, previousOwner});
}

}  // namespace mapwright
