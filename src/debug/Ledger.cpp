#include "debug/Ledger.h"

#include "features/offers/OffersAnalyticsNames.h"
#include "features/rewards/inventory/GlobalInventoryStorage.h"
#include "services/core/resources/KnownResources.h"
#include "world/economy/GameplaySignals.h"
#include "world/economy/OfferSignals.h"
#include "world/economy/WalletService.h"

namespace mapwright {
namespace {

void Note(Json& book, std::string_view reason, std::string_view kind, Amount amount) {
    auto sums = book[reason];
    sums.Set(kind, AddSaturated(sums[kind].AsInteger().value_or(0), amount));
    book.Set(reason, std::move(sums));
}

}  // namespace

Ledger::Ledger(Commands& commands, Signals& signals, WalletService& wallet) {
    scope_.Add(signals.Get<AccrueCurrencySignal>().Connect([this](const AccrueCurrencySignal& accrued) {
        Note(income_, accrued.source, IdToGuidConverter::GetId(accrued.storage.Resource()), accrued.amount);
    }));
    scope_.Add(signals.Get<WithdrawCurrencySignal>().Connect([this](const WithdrawCurrencySignal& paid) {
        Note(spending_, paid.nameWithdraw, IdToGuidConverter::GetId(paid.storage.Resource()), paid.amount);
        if (paid.nameWithdraw == Constants::Analytics::Withdraw::STORE)
            payment_ = {paid.storage.Resource(), paid.amount};
    }));
    scope_.Add(signals.Get<OfferPurchaseSuccessSignal>().Connect([this](const OfferPurchaseSuccessSignal& purchase) {
        if (purchase.isStorePurchase) Note(spending_, purchase.offerId, "money", 1);
        if (const auto payment = std::exchange(payment_, {}); payment.amount > 0)
            Note(bought_, purchase.offerId, IdToGuidConverter::GetId(payment.currency), payment.amount);
    }));
    scope_.Add(commands.AddState("income", [this] { return income_; }));
    scope_.Add(commands.AddState("spending", [this] { return spending_; }));
    scope_.Add(commands.AddState("bought", [this] { return bought_; }));
    scope_.Add(commands.AddState("purse", [&wallet] {
        Json::Members purse;
        for (auto& storage : wallet.AllStorages())
            purse.emplace_back(IdToGuidConverter::GetId(storage.Resource()), storage.Count());
        return Json::Object(std::move(purse));
    }));
}

void Ledger::FollowCards(GlobalInventoryStorage& cards, Scope& scene) {
    scene.Add(cards.AddedOrRemoved.Connect([this](InventoryItem& item, Amount count, std::string_view source) {
        Note(count > 0 ? income_ : spending_, source, IdToGuidConverter::GetId(item.Key()), std::abs(count));
    }));
}

}  // namespace mapwright
