#include "features/level_features/offline_income/ui/OfflineEarningWindow.h"

#include "features/level_features/LevelFeaturesTexts.h"
#include "features/rewards/inventory/InventoryItem.h"
#include "features/rewards/ui/PopupItemSections.h"
#include "services/core/ids/ResourceIds.h"
#include "services/persistence/GameStateDataLayer.h"
#include "shell/ui/WindowKit.h"
#include "world/economy/IProductItems.h"

namespace mapwright {
namespace {

bool IsOwned(const InventoryItem* watch) { return watch && watch->Exists(); }

Amount ShowBonus(Node& reward, const InventoryItem* watch, Amount earned) {
    const Amount bonus = IsOwned(watch) ? OfflineIncomeLogic::Multiply(watch->CurrentMultiplierBonus(), earned) : 0;
    auto& text = reward.Find<Text>("Additional");
    text.node.SetActive(bonus > 0);
    text.Set("+" + ToKFormat(bonus));
    return bonus;
}

}  // namespace

OfflineEarningWindow::OfflineEarningWindow(Node& view, const Services& services)
    : BaseOfflineEarningWindow(view, services.base),
      services_(services),
      watches_(view, services.inventory, services.navigator, services.scene, InventoryItemTypes::COIN_WATCH,
               InventoryItemTypes::STAR_WATCH) {}

void OfflineEarningWindow::OnShow() {
    BaseOfflineEarningWindow::OnShow();
    if (!IsWorthShowing(earnings)) return;
    services_.gameState->isShopClocksOfferAvailable = true;
    watches_.Listen(unclaimed, [this] { UpdateWatches(); });
    UpdateWatches();
}

void OfflineEarningWindow::OnFocus() { IsWorthShowing(earnings) ? UpdateDescription() : Dismiss(); }

void OfflineEarningWindow::OnHide() {
    BaseOfflineEarningWindow::OnHide();
    if (IsClaimed()) TryShowOfflineOffers();
}

void OfflineEarningWindow::HideBonuses() {
    for (auto* reward : {"CoinReward", "StarReward"}) node.Find(reward).Find("Additional").SetActive(false);
}

// A watch that the player gets while the window is open counts at once.
void OfflineEarningWindow::UpdateWatches() {
    bonusCoins = ShowBonus(node.Find("CoinReward"), watches_.First(), earnings.coins);
    bonusStars = ShowBonus(node.Find("StarReward"), watches_.Second(), earnings.stars);
    watches_.UpdateView();
    UpdateDescription();
}

// Promises the bonus that the watch would have with the cards of its offer or, without an offer, at its next level.
void OfflineEarningWindow::UpdateDescription() {
    auto* watch = watches_.Chosen();
    if (!watch) return;
    const auto cards = services_.offers ? services_.offers->CardsInOfferOf(watch->Key()) : std::nullopt;
    const int level = cards ? watch->CalculateLevelWithExtraCards(watch->cards.Count(), *cards) : watch->Level() + 1;
    node.Find<Text>("PurchasePanel/Description")
        .Set(fmt::format("{} {}<voffset=0.15em><size=150%> {}",
                         Localized(Constants::Localization::Hud::BOOST_INCOME_PARTICLE),
                         watch->GetBonusText(watch->CalculateBonusForLevel(level)),
                         watch == watches_.Second() ? Constants::Icons::STAR : Constants::Icons::COIN));
}

// The two watches take turns, but a player who has only the star watch, or has it at its top level, is offered the
// other one. The watch is chosen when its offer is about to open.
void OfflineEarningWindow::TryShowOfflineOffers() {
    const InventoryItem *coinWatch = watches_.First(), *starWatch = watches_.Second();
    if (!coinWatch || !starWatch || !services_.items.AreItemsOffered()) return;
    auto choose = [coinWatch, starWatch, &state = services_.gameState,
                   offers = services_.offers]() -> const InventoryItem* {
        auto& previous = state->previousClockOffer;
        const bool isStarsTurn =
            (coinWatch->Exists() || !starWatch->Exists()) && starWatch->Key() != previous && !starWatch->IsMaxLevel();
        auto* watch = isStarsTurn ? starWatch : coinWatch;
        if (offers && !offers->MayOpenByItself(watch->Key())) return nullptr;
        previous = watch->Key().Text();
        return watch;
    };
    watches_.OpenOfferInTurn(choose, services_.screen);
}

}  // namespace mapwright
