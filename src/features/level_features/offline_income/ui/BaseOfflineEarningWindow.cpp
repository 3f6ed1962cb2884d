#include "features/level_features/offline_income/ui/BaseOfflineEarningWindow.h"

#include "engine/device/DeviceEvents.h"
#include "engine/widgets/Particles.h"
#include "features/level_features/LevelFeaturesAnalyticsNames.h"
#include "features/level_features/LevelFeaturesTexts.h"
#include "services/core/texts/LocalizationKeys.h"
#include "shell/ui/FlyResourceController.h"
#include "shell/ui/RewardedAds.h"
#include "shell/ui/WindowKit.h"
#include "world/economy/WalletService.h"

namespace mapwright {
namespace {

using OfflineIncomeLogic::Multiply;

constexpr auto placement = Constants::AdsPlacements::OFFLINE_REWARDED;
constexpr std::string_view offlineTimeColor = "#2D75BD";
constexpr float secondsToAppear = 0.3f, secondsOfCounting = 1, secondsBeforeClosing = 1.3f;

}  // namespace

OfflineEarningWindowData BaseOfflineEarningWindow::Sample() { return {25'400, 51, 5'100, 7'200}; }

void BaseOfflineEarningWindow::OnShow() {
    auto& ads = services_.ads;
    state_ = State::Open;
    bonusCoins = bonusStars = 0;
    unclaimed = Scope();
    unclaimed.EndWith(shown);
    node.Find("Panel").catchesTouches = true;
    node.Find("Claims").alpha = 1;

    if (ads.AreTicketsOn()) ads.TrackOffer(placement);
    unclaimed.Add(ads.OnSignChanged([this] { UpdateRewardedClaimButton(); }));
    unclaimed.Add(services_.device.WantsToQuit.Connect([this] { OnApplicationWantsToQuit(); }));
    unclaimed.Add(node.Find<Button>("Claim").Clicked.Connect([this] { OnClaimClick(); }));
    StartOnClick(shown, {&node.Find<Button>("RewardClaim")}, [this] { return OnRewardClaimClick(); });
    UpdateRewardedClaimButton();
    ShowTime();
    ShowAmounts();
}

void BaseOfflineEarningWindow::OnHide() {
    counting_.Complete();
    if (!IsClaimed()) return;
    auto& [coins, stars, time, maxTime] = earnings;
    auto& wallet = services_.wallet;
    if (coins != 0) services_.flights.FlyFrom(node.Find("CoinReward/Count").StagePoint(), wallet.Coin().Resource());
    if (stars != 0) services_.flights.FlyFrom(node.Find("StarReward/Count").StagePoint(), wallet.Star().Resource());
}

void BaseOfflineEarningWindow::Dismiss() {
    services_.income.Collect(earnings, 0, 0);
    Close();
}

void BaseOfflineEarningWindow::ShowTime() {
    namespace Texts = Constants::Localization;
    const int most = earnings.maxOfflineTime, paid = std::clamp(earnings.currentOfflineTime, 0, most);
    node.Find<Text>("Absence").Set(fmt::format(
        "{} <color={}>{}</color>{}", Localized(Texts::OfflineEarning::OFFLINE_TITLE_LEFT), offlineTimeColor,
        ToTimeWithWords(earnings.currentOfflineTime), Localized(Texts::OfflineEarning::OFFLINE_TITLE_RIGHT)));
    node.Find<Text>("MaxTime").Set(fmt::format("{} {}", Localized(Texts::Global::MAX_KEY), ToTimeWithWords(most)));

    auto& bar = node.Find<RoundedProgressBar>("TimeBar");
    bar.SetProgress(paid, most, ProgressText::Keep, Fill::AtOnce);
    bar.SetText(ToTimeWithWords(paid));
    auto& marker = node.Find("TimeMarker").place;
    marker.anchorMin.x = marker.anchorMax.x = bar.value;
    // The time stands on the longer side of the marker, which would otherwise cover it.
    const bool isEarly = bar.value < 0.5f;
    const float halfMarker = marker.size.x / 2;
    auto& time = bar.node.Find("Count").place;
    time.anchorMin.x = isEarly ? bar.value : 0;
    time.anchorMax.x = isEarly ? 1 : bar.value;
    time.size.x = -halfMarker;
    time.position.x = isEarly ? halfMarker / 2 : -halfMarker / 2;
}

void BaseOfflineEarningWindow::ShowAmounts() {
    node.Find("CoinReward").SetActive(earnings.coins >= minCoinsFromOfflineEarnings);
    node.Find("StarReward").SetActive(earnings.stars > 0);
    CountUp(0, earnings.coins, 0, earnings.stars, secondsToAppear);
}

void BaseOfflineEarningWindow::CountUp(Amount fromCoins, Amount toCoins, Amount fromStars, Amount toStars,
                                       float delay) {
    auto &coins = node.Find<Text>("CoinReward/Count"), &stars = node.Find<Text>("StarReward/Count");
    coins.Set(ToKFormat(fromCoins));
    stars.Set(ToKFormat(fromStars));
    counting_.Stop();
    counting_ = Sequence()
                    .Pause(delay)
                    .Then(AnimateTextCounter(coins, fromCoins, toCoins, secondsOfCounting))
                    .With(AnimateTextCounter(stars, fromStars, toStars, secondsOfCounting))
                    .Then(Punch(coins.node, coins.node.drawnScale, 0.15f, 0.25f, 3))
                    .With(Punch(stars.node, stars.node.drawnScale, 0.15f, 0.25f, 3));
}

void BaseOfflineEarningWindow::UpdateRewardedClaimButton() {
    const auto claim =
        Localized(Constants::Localization::Global::CLAIM_X_KEY, {ToDecimalText(RewardedOfflineMultiplier(), 7)});
    node.Find<Text>("RewardClaim/Label")
        .Set(fmt::format("{} <voffset=-0.15em><size=150%>{}", claim, services_.ads.Sign()));
}

void BaseOfflineEarningWindow::OnClaimClick() {
    if (state_ != State::Open) return;
    AddReward({});
    Close();
}

Flow<> BaseOfflineEarningWindow::OnRewardClaimClick() {
    if (state_ != State::Open) co_return;
    if (!services_.income.IsUnclaimed(earnings)) co_return Close();
    state_ = State::AwaitingAd;
    const bool isWatched = co_await services_.ads.Show(placement, node.Find("RewardClaim"));
    state_ = State::Open;
    if (!isWatched) co_return;
    if (!services_.income.IsUnclaimed(earnings)) co_return Close();  // the event has ended and paid them

    const auto [coins, stars] = AddReward(RewardedOfflineMultiplier());
    HideBonuses();
    node.Find("Panel").catchesTouches = false;
    Animate(node, node.Find("Claims").alpha, 0, 0.15f);
    node.Find<Particles>("Confetti").effect.Play();
    CountUp(earnings.coins, coins, earnings.stars, stars, 0);
    co_await Seconds(secondsBeforeClosing);
    Close();
}

// A player who quits during an ad is offered the same earnings again next time.
void BaseOfflineEarningWindow::OnApplicationWantsToQuit() {
    if (state_ == State::AwaitingAd) return;
    AddReward({});
    Close();
}

BaseOfflineEarningWindow::Reward BaseOfflineEarningWindow::AddReward(std::optional<float> multiplier) {
    const auto total = [&](Amount earned, Amount bonus) {
        return multiplier ? Multiply(*multiplier, AddSaturated(earned, bonus)) : AddSaturated(earned, bonus);
    };
    state_ = State::Claimed;
    unclaimed.End();
    const Reward reward{total(earnings.coins, bonusCoins), total(earnings.stars, bonusStars)};
    services_.income.Collect(earnings, reward.coins, reward.stars);
    return reward;
}

}  // namespace mapwright
