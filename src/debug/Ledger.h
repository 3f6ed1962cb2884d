#pragma once
#include "engine/data/Json.h"
#include "engine/flow/Commands.h"
#include "engine/flow/Scope.h"
#include "engine/flow/Signals.h"
#include "services/core/ids/ResourceId.h"
#include "services/core/resources/Amount.h"
#include "services/core/resources/PriceAward.h"

namespace mapwright {

class GlobalInventoryStorage;
class WalletService;

// Tells scripts what came in and went out since the game was started: `state` has the "income" of currencies and cards
// by source, the "spending" by use, what each offer "bought" has cost, and the "purse" with all currencies. Changes for
// which the WalletService raises no signal, above all what cities pay, show only in the purse.
class Ledger {
public:
    Ledger(Commands& commands, Signals& signals, WalletService& wallet);
    void FollowCards(GlobalInventoryStorage& cards, Scope& scene);

private:
    // The sums of each currency or card, by source, by use and by offer.
    Json income_ = Json::Object(), spending_ = Json::Object(), bought_ = Json::Object();
    PriceAward payment_;  // for the offer that is being bought
    Scope scope_;
};

}  // namespace mapwright
