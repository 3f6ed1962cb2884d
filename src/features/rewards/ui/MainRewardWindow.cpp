#include "features/rewards/ui/MainRewardWindow.h"

#include <algorithm>

#include "engine/widgets/Groups.h"
#include "engine/widgets/Particles.h"
#include "features/rewards/ui/RewardCardFactory.h"
#include "features/rewards/ui/WindowTaps.h"
#include "services/audio/IAudioService.h"
#include "services/core/resources/KnownResources.h"
#include "services/core/texts/LocalizationKeys.h"
#include "shell/ui/FlyResourceController.h"
#include "shell/ui/FreeScreen.h"
#include "shell/ui/RewardedAds.h"
#include "shell/ui/WindowKit.h"

namespace mapwright {
namespace {

constexpr float timeToShow = 0.4f, timeBetweenAppearances = 0.15f;

// Spreads the cards evenly over the rows: five cards make rows of three and two, not of four and one.
void BalanceRows(Grid& grid, float width, int cards) {
    const int perRow = std::max(1, static_cast<int>(width / grid.cell.x));
    const int rows = std::max(1, (cards + perRow - 1) / perRow);
    grid.columns = (cards + rows - 1) / rows;
}

}  // namespace

RewardViewData MainRewardWindow::Sample() {
    using IdToGuidConverter::GetGuid;
    return {{{GetGuid("item_saw"), 45},
             {GetGuid("item_milk_can"), 20},
             {GetGuid("item_chisel"), 12},
             {GetGuid("item_backpack"), 3},
             {GetGuid("item_card_bag"), 1},
             {GetGuid("currency_stars"), 520}},
            "sample",
            true};
}

void MainRewardWindow::OnShow() {
    flying_ = Scope();
    showing_ = services_.makeShowing(data_);
    showing_->TrackOffer();
    node.interactable = true;
    StartOnClick(shown, {&node.Find<Button>("RewardButton")}, [this] { return RewardButtonClicked(); });
    shown.Add(node.Find<Button>("CrystalsButton").Clicked.Connect([this] { CrystalRewardButtonClicked(); }));
    shown.Start(UpdateView());
    shown.Start(IgnoreHastyTaps(node.Find("Offer"), 2 * timeToShow));
    shown.Start(IgnoreHastyTaps(node.Find("Close"), timeToShow));
}

void MainRewardWindow::OnFocus() {
    const auto claim = Localized(Constants::Localization::Global::CLAIM_KEY);
    node.Find<Text>("RewardButton/Label").Set(fmt::format("{} <size=120%>{}", claim, services_.ads.Sign()));
    ShowCheck(node.Find("CrystalsButton"), showing_->CheckCrystals());
}

void MainRewardWindow::OnHide() { flying_.Start(AnimateFlyResources(showing_->FlyingResources())); }

Flow<> MainRewardWindow::UpdateView() {
    auto &row = node.Find("Rewards"), &additionalRow = node.Find("AdditionalRewards");
    const bool isOffered = showing_->IsOffered();
    node.Find("Offer").SetActive(isOffered);
    cards_ = CreateCards(row, showing_->Rewards());
    const auto extras =
        CreateCards(additionalRow, isOffered ? showing_->GetAdditionalRewardData() : std::vector<RewardData>());
    FitRewards();
    RevealRow(row, cards_);
    co_await Seconds(timeToShow);
    RevealRow(additionalRow, extras);
    co_await NextFrame();
    for (auto* each : {&row, &additionalRow}) {
        auto& list = each->Get<ScrollView>();
        list.on = list.LastOffset().y > 0;
    }
}

// The cards stay invisible until `RevealRow` shows them.
std::vector<ChestCard*> MainRewardWindow::CreateCards(Node& row, const std::vector<RewardData>& rewards) {
    std::vector<ChestCard*> cards;
    FillList(row.Find("Cell"), rewards, [&](Node& cell, const RewardData& reward) {
        auto* card = cards.emplace_back(services_.cards.CreateChestCard(reward.Guid, cell.Find("Holder")));
        cell.ignoresLayout = !card;
        if (!card) return;
        cell.name = IdToGuidConverter::GetId(reward.Guid);
        card->node.place.scale = {};
        card->OpenCardOnly(reward);
    });
    const auto shownCards = std::ranges::count_if(cards, [](auto* card) { return card != nullptr; });
    BalanceRows(row.Find<Grid>("Content"), row.Size().x, static_cast<int>(shownCards));
    row.alpha = 0;
    node.LayOut();
    row.SetHeight(std::min(row.Get<ScrollView>().Content().Size().y, row.height.maximum));
    row.Get<ScrollView>().SetOffset({});
    return cards;
}

// Lets the list grow with its cards, up to the height that the rest of the panel leaves free on the screen.
void MainRewardWindow::FitRewards() {
    constexpr float edges = 300;
    auto& row = node.Find("Rewards");
    node.LayOut();
    const float rest = node.Find("Panel").Size().y - row.Size().y;
    row.SetHeight(std::min(row.Get<ScrollView>().Content().Size().y, node.Find("Safe").Size().y - edges - rest));
    node.LayOut();
}

void MainRewardWindow::RevealRow(Node& row, const std::vector<ChestCard*>& cards) {
    Animate(row, row.alpha, 1, timeToShow);
    shown.Start(ShowCards(cards));
}

Flow<> MainRewardWindow::ShowCards(std::vector<ChestCard*> cards) {
    for (auto* card : cards) {
        if (!card) continue;
        Animate(*card, card->node.place.scale, {1, 1}, timeToShow, {.ease = Ease::OutBack});
        co_await Seconds(timeBetweenAppearances);
    }
}

Flow<> MainRewardWindow::RewardButtonClicked() {
    node.interactable = false;
    const auto showHint = services_.ads.MakeUnavailableHint(node.Find("RewardButton"));
    if (co_await showing_->TryMultiplyForAd(showHint)) ShowMultiplied();
    node.interactable = true;
}

void MainRewardWindow::CrystalRewardButtonClicked() {
    if (const auto refusal = showing_->TryMultiplyForCrystals(Row().id); refusal.IsRefused())
        services_.hints.Show(refusal.reason, node.Find("CrystalsButton"));
    else
        ShowMultiplied();
}

void MainRewardWindow::ShowMultiplied() {
    node.Find("Offer").SetActive(false);
    FitRewards();
    shown.Start(IgnoreHastyTaps(node.Find("Close"), timeToShow));  // it moves up under the finger
    node.Find<Particles>("Confetti").effect.Play();
    services_.audio.Play("reward_card_show");
    for (std::size_t i = 0; i < cards_.size(); ++i) {
        if (!cards_[i]) continue;
        cards_[i]->OpenCardOnly(showing_->Rewards()[i]);
        Punch(cards_[i]->node, cards_[i]->node.drawnScale, 0.2f, timeToShow, 3);
    }
}

Flow<> MainRewardWindow::AnimateFlyResources(std::vector<ResourceId> resources) {
    const auto start = node.StagePoint();
    co_await AwaitWhatFollows(services_.navigator);
    for (auto resource : resources) services_.flights.FlyFrom(start, resource);
}

}  // namespace mapwright
