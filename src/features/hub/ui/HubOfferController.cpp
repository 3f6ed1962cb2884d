#include "features/hub/ui/HubOfferController.h"

#include "engine/flow/Loop.h"
#include "features/hub/HubAnalyticsNames.h"
#include "features/hub/advisors/HubAdvisorFeature.h"
#include "features/hub/ui/HubOfferWindows.h"
#include "features/offers/catalogue/VisualOfferSettings.h"
#include "features/offers/controller/OfferController.h"
#include "features/offers/ui/OfferSignalProcessor.h"
#include "features/rewards/RewardService.h"
#include "services/core/session/TimeService.h"
#include "services/query/Query.h"
#include "shell/ui/FreeScreen.h"
#include "shell/ui/LeftHudController.h"
#include "world/economy/OfferSignals.h"

namespace mapwright {
namespace {

// What the advisor's next level costs, but never less than is configured.
Amount AtLeast(int configured, int nextLevelPrice, float multiplier) {
    return std::max<Amount>(Truncate(static_cast<float>(nextLevelPrice) * multiplier), configured);
}

}  // namespace

void HubOfferData::Fields(RecordFields& field) {
    field("offerId", offerId);
    field("rewards", rewards);
    field("endTime", endTime, notNegative);
}

HubOfferController::HubOfferController(const HubConfigProvider& config, HubAdvisorFeature& advisors,
                                       OfferRepository& repository, OfferController& offers,
                                       OfferSignalProcessor& column, LeftHudController& hud,
                                       const VisualOfferSettings& visuals, RewardService& rewards,
                                       AlarmOfflineClockManager& clocks, const GuideStatus& guides,
                                       Navigator& navigator, Signals& signals, SaveService& saves,
                                       const TimeService& time)
    : config_(config),
      advisors_(advisors),
      repository_(repository),
      controller_(offers),
      column_(column),
      hud_(hud),
      visuals_(visuals),
      rewards_(rewards),
      clocks_(clocks),
      guides_(guides),
      navigator_(navigator),
      signals_(signals),
      time_(time),
      data_(saves, Constants::Database::Hub::OFFER_DATA) {
    for (auto& offer : Config().Offers) offers_.push_back(offer.offerInfo);
}

// Those whose time has not run out come back.
void HubOfferController::Open(Scope& open) {
    repository_.Register(*this, open);
    open.Add(signals_.Get<StopOfferSignal>().Connect([this](const StopOfferSignal& stop) {
        if (Config().TryGetOfferInfo(stop.offerId)) RemoveOffer(stop.offerId);
    }));
    auto isKnown = [this](auto& offer) { return Config().TryGetOfferInfo(offer.offerId) != nullptr; };
    if (!std::ranges::all_of(data_->savedOffers, isKnown)) data_.KeepAside("The hub lacks some saved offers");
    std::erase_if(data_->savedOffers, [&](auto& offer) {
        auto* known = Config().TryGetOfferInfo(offer.offerId);
        if (!known) return true;
        const auto secondsLeft =
            std::min<std::int64_t>(offer.endTime - time_.GetCurrentTimeStamp(), known->offerInfo.offerDurationSeconds);
        return clocks_.StartOfflineClock(offer.offerId, secondsLeft)->SecondsLeft() == 0;
    });
    for (auto& offer : std::vector(data_->savedOffers))
        TryCreateOffer(*Config().TryGetOfferInfo(offer.offerId), OfferShowing::OnlyButton);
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
    auto* advisor = advisors_.TryGetItemByKey(offer->Advisor());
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
    if (isForced && !controller_.IsDelayComplete()) return;
    HudOffer button{.id = id, .clock = clocks_.StartOfflineClock(id, offer.offerInfo.offerDurationSeconds)};
    if (auto* advisor = advisors_.TryGetItemByKey(offer.Advisor())) {
        button.icon = advisor->settings.TryGetSmallIcon();
        button.background = OfferPictureOf(advisor->settings.itemRarity, "disc");
    } else if (auto* visual = visuals_.GetVisualData(id); visual && visual->mainScreenOfferSettings) {
        button.icon = visual->mainScreenOfferSettings->icon;
        button.background = visual->mainScreenOfferSettings->background;
    }
    button.click = [this, id] { scope_.Start(ShowWindow(id, false)); };
    const auto result = hud_.TryTrackOffer(button);
    if (result != TrackResult::Done) {
        clocks_.StopOfflineClock(id);
        if (result == TrackResult::ColumnFull && column_.TryMakeRoom()) TryCreateOffer(offer, showing);
        return;
    }
    scope_.Add(button.clock->Completed.Connect([this, id] { RemoveOffer(id); }));
    if (!Find(id)) data_->savedOffers.push_back({id, GetOfferRewards(id), button.clock->UnixTargetSeconds()});
    if (!isForced) return;
    controller_.ForceStartDelay();
    scope_.Start(ShowWhenQuiet(id));
}

void HubOfferController::RemoveOffer(const std::string& offerId) {
    hud_.RemoveOfferItem(offerId);
    clocks_.StopOfflineClock(offerId);
    std::erase_if(data_->savedOffers, [&](auto& offer) { return offer.offerId == offerId; });
}

Flow<> HubOfferController::ShowWhenQuiet(std::string offerId) {
    co_await AwaitFreeScreen(navigator_, guides_);
    co_await ShowWindow(offerId, true);
}

Flow<> HubOfferController::ShowWindow(std::string offerId, bool isForceOpened) {
    auto* offer = IsRunning(offerId) ? Config().TryGetOfferInfo(offerId) : nullptr;
    if (!offer) co_return;
    const HubOfferWindow::Data data{offerId, isForceOpened};
    if (offer->Advisor().Empty())
        co_await navigator_.ShowWindowIfNotOpen<HubOfferPackWindow>(data);
    else
        co_await navigator_.ShowWindowIfNotOpen<HubAdvisorOfferWindow>(data);
}

// --- Its purchase

// Nothing is sold for money on this device.
Flow<Refusal> HubOfferController::Pay(const OfferInfo& offer, std::string placement) {
    placement_ = std::move(placement);
    co_return IsRunning(offer.offerId) ? Refusal::None : Refusal::NotAvailable;
}

std::vector<RewardData> HubOfferController::Take(const OfferInfo& offer) {
    const RewardAccrueContext context{.placement = placement_};
    const auto contents = GetOfferRewards(offer.offerId);
    RemoveOffer(offer.offerId);  // before the first save that holds what it gives, else a kill would leave it for sale
    rewards_.ShowRewardScreen(rewards_.Grant(contents, context), context);
    return {};
}

}  // namespace mapwright
