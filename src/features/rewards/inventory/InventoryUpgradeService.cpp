#include "features/rewards/inventory/InventoryUpgradeService.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "features/rewards/inventory/GlobalInventoryStorage.h"
#include "services/core/ids/AnalyticsNames.h"
#include "services/persistence/SaveService.h"
#include "world/economy/WalletService.h"

namespace mapwright {
namespace {

bool IsSomeUnpriced(const ResourceExchange& exchange, Amount cards, Amount stars, const InventoryItem& item) {
    const auto rarity = item.settings.itemRarity;
    const bool areCardsUnpriced = cards > 0 && exchange.ConvertCardToCrystal(cards, rarity) == 0;
    if (areCardsUnpriced) Log::Error("InventoryUpgradeService", "Rarity not find {}", NameOf(rarity));
    return areCardsUnpriced || (stars > 0 && exchange.ConvertStarToCrystal(stars) == 0);
}

}  // namespace

InventoryUpgradeService::InventoryUpgradeService(const InventoryRules& rules, InventoryServices& services)
    : rules_(rules), services_(services) {}

Amount InventoryUpgradeService::GetNeededCards(const InventoryItem& item) const {
    return std::max<Amount>(item.CardLevelUpPrice() - item.cards.Count(), 0);
}

Amount InventoryUpgradeService::GetNeededResources(const InventoryItem& item) const {
    return std::max<Amount>(item.LevelUpPrice() - services_.wallet.GetAmount(rules_.currency), 0);
}

PriceAward InventoryUpgradeService::GetPriceOfNeeded(const InventoryItem& item) const {
    return {Constants::UserResource::CRYSTAL,
            AddSaturated(rules_.exchange.ConvertCardToCrystal(GetNeededCards(item), item.settings.itemRarity),
                         rules_.exchange.ConvertStarToCrystal(GetNeededResources(item)))};
}

Refusal InventoryUpgradeService::Check(const InventoryItem& item, ItemPayment payment) const {
    if (item.IsMaxLevel() || (rules_.levelCap && item.Level() >= rules_.levelCap())) return Refusal::NotAvailable;
    const bool hasAll = HasEnoughCardsForUpgrade(item) && GetNeededResources(item) == 0;
    if (payment == ItemPayment::CardsAndStars)
        return {hasAll ? Refusal::None : Refusal::NotEnoughCurrency, {rules_.currency, item.LevelUpPrice()}};
    const auto price = GetPriceOfNeeded(item);
    if (!rules_.isUnpricedRestFree &&
        IsSomeUnpriced(rules_.exchange, GetNeededCards(item), GetNeededResources(item), item))
        return {Refusal::NotEnoughCurrency, price};
    return services_.wallet.Check(price);
}

Refusal InventoryUpgradeService::Pay(InventoryItem& item, ItemPayment payment) {
    using namespace Constants::Analytics;
    auto& wallet = services_.wallet;
    auto check = Check(item, payment);
    const bool lacksAny = GetNeededCards(item) > 0 || GetNeededResources(item) > 0;
    if (payment == ItemPayment::CrystalsForTheRest && lacksAny)
        check = wallet.Pay(check, WindowsName::BUY_RESOURCES_POPUP);
    if (check.IsRefused()) return check;

    // Grant what was bought before spending it, so that analytics sees both.
    if (auto cards = GetNeededCards(item)) services_.cards.Accrue(item, cards, PriceType::CRYSTAL);
    if (auto stars = GetNeededResources(item))
        wallet.Accrue(PriceAward{rules_.currency, stars}, WindowsName::BUY_RESOURCES_POPUP);
    // `wallet.Pay` would refuse hasty taps, but stars are meant for this: players may buy levels as fast as they tap.
    if (item.LevelUpPrice() > 0) wallet.Withdraw({rules_.currency, item.LevelUpPrice()}, rules_.upgradeSource);
    services_.cards.Withdraw(item, item.CardLevelUpPrice(), rules_.upgradeSource, payment);
    return check;
}

Refusal InventoryUpgradeService::UpgradeInventoryItem(InventoryItem& item, ItemPayment payment) {
    const auto refusal = Pay(item, payment);
    if (refusal.IsRefused()) {
        OnItemUpgradeFailed.Raise(item);
        return refusal;
    }
    item.LevelUp();
    OnItemUpgraded.Raise(item);
    services_.saves.Commit();
    return refusal;
}

int InventoryUpgradeService::CalculatePotentialLevel(const InventoryItem& item, Amount extraCards,
                                                     Amount extraStars) const {
    // Offers for the event's advisors don't count the cards that the player already has.
    const Amount held = rules_.family == CardSubtype::AdvisorCt ? 0 : item.cards.Count();
    Amount cards = AddSaturated(held, extraCards);
    Amount stars = AddSaturated(services_.wallet.GetAmount(rules_.currency), extraStars);
    int level = item.Level();
    for (; !item.upgradeInfo.IsMaxLevel(level); ++level) {
        const auto step = item.upgradeInfo.StepFrom(level);
        const bool isFreeForEver = level >= item.MaxLevel() && step.cardCount <= 0 && step.starsCount <= 0;
        if (cards < step.cardCount || stars < step.starsCount || isFreeForEver) break;
        cards -= step.cardCount;
        stars -= step.starsCount;
    }
    return level;
}

}  // namespace mapwright
