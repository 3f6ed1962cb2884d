#include "debug/Ledger.h"

#include "services/core/resources/KnownResources.h"
#include "world/economy/GameplaySignals.h"
#include "world/economy/WalletService.h"

namespace mapwright {

Ledger::Ledger(Commands& commands, Signals& signals, WalletService& wallet) {
    scope_.Add(signals.Get<AccrueCurrencySignal>().Connect([this](const AccrueCurrencySignal& accrued) {
        const auto currency = IdToGuidConverter::GetId(accrued.storage.Resource());
        auto& income = incomes_[{std::string(accrued.source), std::string(currency)}];
        income.amount = AddSaturated(income.amount, accrued.amount);
        ++income.times;
    }));
    scope_.Add(commands.Add("ledger", "", [this] { return Take(); }));
    scope_.Add(commands.AddState("purse", [&wallet] {
        Json::Members purse;
        for (auto& storage : wallet.AllStorages())
            if (!storage.Empty()) purse.emplace_back(IdToGuidConverter::GetId(storage.Resource()), storage.Count());
        return Json::Object(std::move(purse));
    }));
}

std::string Ledger::Take() {
    std::string lines;
    for (auto& [key, income] : std::exchange(incomes_, {}))
        lines +=
            fmt::format("{}{} {} {} {}", lines.empty() ? "" : "\n", key.first, key.second, income.amount, income.times);
    return lines;
}

}  // namespace mapwright
