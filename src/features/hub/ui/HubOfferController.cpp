#include "features/hub/ui/HubOfferController.h"

#include "engine/flow/Loop.h"
#include "features/hub/HubAnalyticsNames.h"
#include "features/hub/advisors/HubAdvisorFeature.h"
#include "features/hub/ui/HubOfferWindows.h"
#include "features/offers/catalogue/VisualOfferSettings.h"
#include "features/offers/controller/OfferController.h"
#include "features/offers/ui/OfferSignalProcessor.h"
#include "features/offers/ui/OfferWindowController.h"
#include "features/rewards/RewardService.h"
#include "services/core/session/TimeService.h"
#include "services/query/Query.h"
#include "shell/ui/LeftHudController.h"
#include "world/economy/OfferSignals.h"

namespace mapwright {
namespace {

// Returns the price of the advisor's next level times the multiplier, but at least the configured amount.
Amount AtLeast(int configured, int nextLevelPrice, float multiplier) {
    return std::max<Amount>(Truncate(static_cast<float>(nextLevelPrice) * multiplier), configured);
}

}  // namespace

void HubOfferData::Fields(RecordFields& field) {
    field("offerId", offerId);
    field("rewards", rewards);
    field("endTime", endTime, notNegative);
}

HubOfferController::HubOfferController(const Services& services)
    : services_(services), data_(services.saves, Constants::Database::Hub::OFFER_DATA) {
    for (auto& offer : Config().Offers) offers_.push_back(offer.offerInfo);
}

// Saved offers continue if their time has not run out.
void HubOfferController::Open(Scope& open) {
    services_.repository.Register(*this, open);
    open.Add(services_.signals.Get<StopOfferSignal>().Connect([this](const StopOfferSignal& stop) {
        if (Config().TryGetOfferInfo(stop.offerId)) RemoveOffer(stop.offerId);
    }));
    // Keep an offer that the tuned document lacks: a later version may have it again.
    std::erase_if(data_->savedOffers, [&](auto& offer) {
        const auto secondsLeft = offer.endTime - services_.time.GetCurrentTimeStamp();
        auto* known = Config().TryGetOfferInfo(offer.offerId);
        if (!known) return secondsLeft <= 0;
        const auto longest = std::min<std::int64_t>(secondsLeft, known->offerInfo.offerDurationSeconds);
        return services_.clocks.StartOfflineClock(offer.offerId, longest)->SecondsLeft() == 0;
    });
    for (auto& offer : std::vector(data_->savedOffers))
        if (auto* known = Config().TryGetOfferInfo(offer.offerId)) TryCreateOffer(*known, OfferShowing::OnlyButton);
}

const HubOfferData* HubOfferController::Find(std::string_view offerId) const {
    return From(data_->savedOffers).FirstOrDefault([=](auto& offer) { return offer.offerId == offerId; });
}

bool HubOfferController::IsRunning(std::string_view offerId) const { return Find(offerId) != nullptr; }

std::vector<RewardData> HubOfferController::GetOfferRewards(std::string_view offerId) const {
    if (auto* running = Find(offerId)) return CombineItems(running->rewards);
    auto* offer = Config().TryGetOfferInfo(offerId);
    if (!offer) return {};
    const auto configured = CombineItems(offer->offerRewards.AllRewards());
    auto* advisor = services_.advisors.TryGetItemByKey(offer->Advisor());
    if (!advisor) return configured;

    const ResourceId elixir = Constants::UserResource::Hub::POTION;
    auto& [cards, resources, multiplier] = offer->offerRewards;
    std::vector<RewardData> rewards;
    for (auto& reward : configured)
        if (reward.Guid != elixir && reward.Guid != advisor->Key()) rewards.push_back(reward);
    rewards.push_back({advisor->Key(), AtLeast(cards.front().count, advisor->CardLevelUpPrice(), multiplier)});
    rewards.push_back(
        {elixir, AtLeast(resources.empty() ? 0 : resources.front().count, advisor->LevelUpPrice(), multiplier)});
    std::erase_if(rewards, [](auto& reward) { return reward.Amount <= 0; });
    return CombineItems(rewards);
}

// --- A running offer

void HubOfferController::TryCreateOffer(const HubOfferInfo& offer, OfferShowing showing) {
    auto& id = offer.offerInfo.offerId;
    const bool isForced = showing == OfferShowing::AlsoWindow;
    if (isForced && !services_.offers.IsDelayComplete()) return;
    HudOffer button{.id = id, .clock = services_.clocks.StartOfflineClock(id, offer.offerInfo.offerDurationSeconds)};
    if (auto* advisor = services_.advisors.TryGetItemByKey(offer.Advisor())) {
        button.icon = advisor->settings.TryGetSmallIcon();
        button.background = OfferPictureOf(advisor->settings.itemRarity, "disc");
    } else if (auto* visual = services_.visuals.GetVisualData(id); visual && visual->mainScreenOfferSettings) {
        button.icon = visual->mainScreenOfferSettings->icon;
        button.background = visual->mainScreenOfferSettings->background;
    }
    button.click = [this, id] { scope_.Start(ShowWindow(id, false)); };
    auto result = services_.hud.TryTrackOffer(button);
    if (result == TrackResult::ColumnFull && services_.column.TryMakeRoom())
        result = services_.hud.TryTrackOffer(button);
    if (result != TrackResult::Done && !Find(id)) return services_.clocks.StopOfflineClock(id);
    scope_.Add(button.clock->Completed.Connect([this, id] { RemoveOffer(id); }));
    if (!Find(id)) data_->savedOffers.push_back({id, GetOfferRewards(id), button.clock->UnixTargetSeconds()});
    if (!isForced) return;
    services_.offers.ForceStartDelay();
    scope_.Start(ShowInTurn(offer));
}

void HubOfferController::RemoveOffer(const std::string& offerId) {
    services_.hud.RemoveOfferItem(offerId);
    services_.clocks.StopOfflineClock(offerId);
    std::erase_if(data_->savedOffers, [&](auto& offer) { return offer.offerId == offerId; });
    services_.column.UseRoom();
}

Flow<> HubOfferController::ShowInTurn(const HubOfferInfo& offer) {
    auto& info = offer.offerInfo;
    const auto isDue = [&] { return IsRunning(info.offerId); };
    if (co_await services_.windows.AwaitTurn(info, isDue)) co_await ShowWindow(info.offerId, true);
}

Flow<> HubOfferController::ShowWindow(std::string offerId, bool isForceOpened) {
    auto* offer = IsRunning(offerId) ? Config().TryGetOfferInfo(offerId) : nullptr;
    if (!offer) co_return;
    const HubOfferWindow::Data data{offerId, isForceOpened};
    if (offer->Advisor().Empty())
        co_await services_.navigator.ShowWindowIfNotOpen<HubOfferPackWindow>(data);
    else
        co_await services_.navigator.ShowWindowIfNotOpen<HubAdvisorOfferWindow>(data);
}

// --- Its purchase

Flow<Refusal> HubOfferController::Pay(const OfferInfo& offer, std::string placement) {
    if (!IsRunning(offer.offerId)) co_return Refusal::NotAvailable;
    co_return co_await services_.offers.Pay(offer, placement);
}

TakenOffer HubOfferController::Take(const OfferInfo& offer, std::string_view placement) {
    const RewardAccrueContext context{.placement = std::string(placement)};
    const auto contents = GetOfferRewards(offer.offerId);
    RemoveOffer(offer.offerId);  // before its rewards are saved, or it would still be for sale if the game is killed
    services_.rewards.ShowRewardScreen(services_.rewards.Grant(contents, context), context);
    return {};
}

}  // namespace mapwright
