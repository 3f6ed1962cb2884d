#include "features/level_features/investor/ui/InvestorButton.h"

#include "services/core/ids/ResourceIds.h"
#include "services/wrapper/LocalizationManager.h"
#include "shell/ui/RewardedAds.h"
#include "shell/ui/UiExtensions.h"
#include "shell/ui/WindowKit.h"

namespace mapwright {
namespace {

std::string_view ImageOf(const InvestorRewardData& offer) {
    if (offer.ActiveCrystalBonus >= 1 || offer.ActiveRewardsWithBonus.empty()) return "PortfolioImage";
    switch (KindOf(offer.ActiveRewardsWithBonus.front().currency)) {
        case ResourceKind::Coin:
        case ResourceKind::EventCoin:
            return "CoinImage";
        case ResourceKind::Crystal:
            return "CrystalImage";
        case ResourceKind::Star:
            return "StarImage";
        default:
            return "PortfolioImage";
    }
}

}  // namespace

void InvestorButton::Fields(RecordFields& field) { field("animationDuration", animationDuration); }

void InvestorButton::Initialize() {
    const auto follow = [this] { investor_.IsActive() ? PlayShowAnimation() : PlayHideAnimation(); };
    node.LifeScope().Add(investor_.ActiveChanged.Connect(follow));
    const auto refill = [this] {
        if (investor_.IsActive()) FillInformation(*investor_.CurrentInvestorRewardData());
    };
    node.LifeScope().Add(ads_.OnSignChanged(refill));
    node.LifeScope().Add(localization_.LanguageChanged.Connect(refill));
    node.Find("Body").place.scale = {};
    if (investor_.IsActive()) follow();
}

void InvestorButton::OnActivated() {
    node.ActiveScope().Add(Loop::Current().On(StepPhase::LateTick, [this] { SetProgress(); }));
}

void InvestorButton::FillInformation(const InvestorRewardData& offer) {
    for (auto& image : node.Find("Images").Children()) image->SetActive(image->name == ImageOf(offer));
    std::string rewards;
    for (auto& [currency, amount] : offer.ActiveRewardsWithBonus)
        rewards += fmt::format("{}{} {}", rewards.empty() ? "" : "<space=0.5em>", ToKFormat(amount),
                               Constants::Icons::GetIconForResource(currency));
    node.Find<Text>("Reward").Set(rewards);
    auto& action = node.Find("Action");
    const auto adSign = investor_.Rules().isTakenAtOnce ? ads_.Sign() : std::string(Constants::Icons::ADS);
    action.Get<Text>().Set(offer.RewardInfo.isForAds ? adSign : std::string(Constants::Icons::CRYSTAL));
    action.Get<Shape>().style.fill = Color::FromText(offer.RewardInfo.isForAds ? "blue" : "cream").value();
}

void InvestorButton::SetProgress() {
    const float total = investor_.TotalLifetime();
    node.Find<RoundedProgressBar>("Life").SetFillAmount(total > 0 ? investor_.RemainingLife() / total : 0,
                                                        Fill::AtOnce);
}

void InvestorButton::PlayShowAnimation() {
    FillInformation(*investor_.CurrentInvestorRewardData());
    SetProgress();
    auto& body = node.Find("Body");
    body.alpha = 0;
    AnimateTo(1);
    showing_.OnComplete([this, &body] { pulse_ = CreateBounceAnimation(body, 1.05f); });
    node.catchesTouches = true;
}

void InvestorButton::PlayHideAnimation() {
    node.catchesTouches = false;
    if (node.SwitchedOn() || showing_.IsPlaying()) AnimateTo(0);
}

void InvestorButton::AnimateTo(float presence) {
    showing_.Stop();
    pulse_.Stop();
    auto& body = node.Find("Body");
    showing_ = Sequence()
                   .Then(Animate(body, body.alpha, presence, animationDuration))
                   .With(Animate(body, body.place.scale, {presence, presence}, animationDuration));
}

}  // namespace mapwright
