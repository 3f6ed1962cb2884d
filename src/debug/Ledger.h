#pragma once
#include <map>

#include "engine/flow/Commands.h"
#include "engine/flow/Scope.h"
#include "engine/flow/Signals.h"
#include "services/core/resources/Amount.h"

namespace mapwright {

class WalletService;

// "ledger" tells what came into the wallet since it was last asked, a line for each source and currency: "goal
// currency_stars 25 1", where the last number says how often. `state` has the "purse" with all currencies.
class Ledger {
public:
    Ledger(Commands& commands, Signals& signals, WalletService& wallet);

private:
    struct Income {
        Amount amount = 0;
        int times = 0;
    };
    std::string Take();

    std::map<std::pair<std::string, std::string>, Income> incomes_;
    Scope scope_;
};

}  // namespace mapwright
