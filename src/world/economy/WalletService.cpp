#include "world/economy/WalletService.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "services/core/ids/ResourceIds.h"
#include "services/core/ids/SaveIds.h"
#include "services/core/resources/KnownResources.h"
#include "services/query/Query.h"
#include "world/economy/GameplaySignals.h"

namespace mapwright {
namespace {

namespace Main = Constants::UserResource;

bool LiesInWallet(const KnownResource& resource) {
    return resource.kind >= ResourceKind::Coin && resource.kind <= ResourceKind::EventTokenPack;
}

Amount StartAmount(ResourceId currency) { return currency == Main::LostTreasures::MULTIPLIER ? 1 : 0; }

}  // namespace

WalletService::WalletService(SaveService& saves, Signals& signals)
    : signals_(signals), data_(saves, Constants::Database::WALLET_USER_DATA) {
    for (auto& resource : AllKnownResources())
        if (LiesInWallet(resource)) storages_.emplace_back(resource.id);
    TakeAmounts();
    data_.BeforeSave([this] { CopyAmounts(); });
    data_.AfterRestore([this] { TakeAmounts(); });
    Init(Main::COIN, Main::STAR);
}

WalletService::~WalletService() { CopyAmounts(); }

void WalletService::TakeAmounts() {
    for (auto& storage : storages_)
        storage.Set(data_->TryGetValue(storage.Resource()).value_or(StartAmount(storage.Resource())));
}

void WalletService::CopyAmounts() {
    for (auto& storage : storages_) data_->SetValue(storage.Resource(), storage.Count());
}

void WalletService::Init(ResourceId coin, ResourceId star) {
    coin_ = TryGetStorage(coin);
    star_ = TryGetStorage(star);
}

ResourceStorage* WalletService::TryGetStorage(ResourceId currency) {
    return From(storages_).FirstOrDefault([=](auto& storage) { return storage.Resource() == currency; });
}

Amount WalletService::GetAmount(ResourceId currency) const {
    auto* storage = const_cast<WalletService*>(this)->TryGetStorage(currency);
    return storage ? storage->Count() : 0;
}

bool WalletService::TryAccrue(const PriceAward& award, std::string_view source) {
    auto* storage = TryGetStorage(award.currency);
    if (!storage || award.amount < 1) return false;
    storage->Add(award.amount);
    signals_.Get<AccrueCurrencySignal>().Raise({source, award.amount, *storage});
    return true;
}

void WalletService::Accrue(const PriceAward& award, std::string_view source) {
    if (!TryAccrue(award, source))
        Log::Error("WalletService", "Can't accrue {} of {}", award.amount, IdToGuidConverter::GetId(award.currency));
}

Refusal WalletService::Check(const PriceAward& price) const {
    return {CanWithdraw(price) ? Refusal::None : Refusal::NotEnoughCurrency, price};
}

Refusal WalletService::Pay(Refusal check, std::string_view nameWithdraw) {
    if (check.IsRefused()) return check;
    bool isMeant = true;
    signals_.Get<PayingSignal>().Raise({check.price, nameWithdraw, isMeant});
    if (!isMeant)
        check.reason = Refusal::NotMeant;
    else if (!TryWithdraw(check.price, nameWithdraw))
        check.reason = Refusal::NotEnoughCurrency;
    return check;
}

bool WalletService::TryWithdraw(const PriceAward& price, std::string_view nameWithdraw) {
    if (price.amount == 0 && !TryGetStorage(price.currency)) return true;
    return price.amount >= 0 && CanWithdraw(price) && Withdraw(price, nameWithdraw) == price.amount;
}

Amount WalletService::Withdraw(const PriceAward& price, std::string_view nameWithdraw) {
    auto* storage = TryGetStorage(price.currency);
    if (!storage || price.amount < 0) {
        Log::Error("WalletService", "Can't withdraw {} of {}", price.amount, IdToGuidConverter::GetId(price.currency));
        return 0;
    }
    const auto amount = std::min(storage->Count(), price.amount);
    storage->Remove(amount);
    signals_.Get<WithdrawCurrencySignal>().Raise({nameWithdraw, amount, *storage});
    return amount;
}

}  // namespace mapwright
