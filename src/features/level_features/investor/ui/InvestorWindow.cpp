#include "features/level_features/investor/ui/InvestorWindow.h"

#include "features/level_features/LevelFeaturesTexts.h"
#include "features/rewards/inventory/InventoryItem.h"
#include "features/rewards/ui/WindowTaps.h"
#include "services/core/ids/ResourceIds.h"
#include "services/core/texts/LocalizationKeys.h"
#include "shell/ui/FlyResourceController.h"
#include "shell/ui/RewardedAds.h"
#include "shell/ui/ShopData.h"
#include "shell/ui/WindowKit.h"

namespace mapwright {
namespace {

constexpr float delayBeforeAnimation = 1, animationStepLength = 0.5f;

// The bonus sinks into the amount, which then counts up to include it.
Flow<> AnimateBonusValue(Node& row, Amount amount, Amount bonus) {
    auto& label = row.Find("Bonus");
    co_await Sequence()
        .Pause(delayBeforeAnimation)
        .Then(Animate(label, label.place.position.y, 0, animationStepLength))
        .With(Animate(label, label.alpha, 0, animationStepLength))
        .Then(AnimateTextCounter(row.Find<Text>("Amount"), amount, amount + bonus, animationStepLength));
}

Flow<> ShowCrystalsInShop(Navigator& navigator) {
    co_await navigator.ShowWindowAndHideCurrent<IShopWindow>(ShopData{"investor", ShopPosition::Crystal});
}

// The part of a reward that is shown as added by the items.
Amount BonusPartOf(const PriceAward& reward, const InvestorRewardData& offer) {
    const auto kind = KindOf(reward.currency);
    if (kind == ResourceKind::Coin && offer.ActiveCoinBonus > 1)
        return reward.amount - RoundHalfEven(static_cast<float>(reward.amount) / offer.ActiveCoinBonus);
    return kind == ResourceKind::Crystal && offer.ActiveCrystalBonus >= 2 ? offer.ActiveCrystalBonus : 0;
}

}  // namespace

InvestorWindow::InvestorWindow(Node& view, const Services& services)
    : Window(view),
      services_(services),
      items_(view, services.inventory, services.navigator, services.scene, InventoryItemTypes::INVESTOR_MONEY_BONUS,
             InventoryItemTypes::INVESTOR_CRYSTAL_CHANCE) {}

InvestorRewardData InvestorWindow::Sample() {
    return {.RewardInfo = {.isForAds = true},
            .ActiveRewardsWithBonus = {{Constants::UserResource::COIN, 18'400}, {Constants::UserResource::CRYSTAL, 3}},
            .ActiveCoinBonus = 1.2f,
            .ActiveCrystalBonus = 3};
}

void InvestorWindow::OnCreate() { CloseOnBackground(*this); }

// The player gets the reward for a watched ad even if another window has opened over this one in the meantime.
void InvestorWindow::OnShow() {
    StartOnClick(shown, {&node.Find<Button>("Claim")}, [this] { return Claim(); });
}

void InvestorWindow::OnFocus() {
    FillList(node.Find("Reward"), offer_.ActiveRewardsWithBonus,
             [this](Node& row, const PriceAward& reward) { FillRewardWithInformation(row, reward); });
    items_.Listen(focused, [this] { UpdateView(); });
    focused.Start(IgnoreHastyTaps(node.Find("Claim")));
    UpdateView();
}

void InvestorWindow::OnBlur() {
    if (services_.investor.IsInvestorDeactivatedOnClick()) services_.investor.EndVisit(offer_);
}

void InvestorWindow::FillRewardWithInformation(Node& row, const PriceAward& reward) {
    const Amount bonus = BonusPartOf(reward, offer_);
    row.name = IdToGuidConverter::GetId(reward.currency);
    if (offer_.ActiveRewardsWithBonus.size() == 1) row.place.scale = {1.15f, 1.15f};
    row.Find<Text>("Amount").Set(ToKFormat(reward.amount - bonus));
    row.Find<Text>("Icon").Set(Constants::Icons::GetIconForResource(reward.currency));
    row.Find("Bonus").SetActive(bonus > 0);
    row.Find<Text>("Bonus").SetKey(Constants::Localization::Investor::BONUS_LABEL, {ToKFormat(bonus)});
    if (bonus > 0) row.LifeScope().Start(AnimateBonusValue(row, reward.amount - bonus, bonus));
}

void InvestorWindow::UpdateView() {
    items_.UpdateView();
    if (auto* item = items_.Chosen()) node.Find<Text>("PurchasePanel/Description").SetKey(item->settings.applyKey);

    auto& entry = offer_.RewardInfo;
    auto& claim = node.Find("Claim");
    auto& look = claim.Get<Shape>().style;
    look.fill = Color::FromText(entry.isForAds ? "blue" : "purple").value();
    look.edge = Color::FromText(entry.isForAds ? "blue edge" : "purple edge").value();
    claim.Find<Text>("Label").Set(
        entry.isForAds
            ? fmt::format("{} {}", Localized(Constants::Localization::Global::CLAIM_KEY), services_.ads.Sign())
            : fmt::format("{} {}", ToKFormat(entry.crystalPrice), Constants::Icons::CRYSTAL));
}

Flow<> InvestorWindow::Claim() {
    auto& button = node.Find("Claim");
    if (offer_.RewardInfo.isForAds && services_.investor.Check(offer_).IsDone() &&
        !co_await services_.ads.Show(services_.investor.Rules().adPlacement, button))
        co_return;
    if (const auto refusal = services_.investor.ClaimRewards(offer_); refusal.IsRefused()) {
        if (refusal != Refusal::NotEnoughCurrency) co_return services_.hints.Show(refusal.reason, button);
        node.LifeScope().Start(ShowCrystalsInShop(services_.navigator));
        co_return;
    }
    for (auto& reward : offer_.ActiveRewardsWithBonus)
        services_.flights.FlyFrom(node.Find(IdToGuidConverter::GetId(reward.currency)).StagePoint(), reward.currency);
    Close();
}

}  // namespace mapwright
