#include "debug/Ledger.h"

#include "features/rewards/inventory/GlobalInventoryStorage.h"
#include "services/core/resources/KnownResources.h"
#include "world/economy/GameplaySignals.h"
#include "world/economy/WalletService.h"

namespace mapwright {

Ledger::Ledger(Commands& commands, Signals& signals, WalletService& wallet) {
    scope_.Add(signals.Get<AccrueCurrencySignal>().Connect([this](const AccrueCurrencySignal& accrued) {
        Note(accrued.source, accrued.storage.Resource(), accrued.amount);
    }));
    scope_.Add(commands.AddState("income", [this] { return income_; }));
    scope_.Add(commands.AddState("purse", [&wallet] {
        Json::Members purse;
        for (auto& storage : wallet.AllStorages())
            if (!storage.Empty()) purse.emplace_back(IdToGuidConverter::GetId(storage.Resource()), storage.Count());
        return Json::Object(std::move(purse));
    }));
}

void Ledger::FollowCards(GlobalInventoryStorage& cards, Scope& scene) {
    scene.Add(cards.AddedOrRemoved.Connect([this](InventoryItem& item, Amount count, std::string_view source) {
        if (count > 0) Note(source, item.Key(), count);
    }));
}

void Ledger::Note(std::string_view source, ResourceId what, Amount amount) {
    const auto kind = IdToGuidConverter::GetId(what);
    auto sums = income_[source];
    sums.Set(kind, AddSaturated(sums[kind].AsInteger().value_or(0), amount));
    income_.Set(source, std::move(sums));
}

}  // namespace mapwright
