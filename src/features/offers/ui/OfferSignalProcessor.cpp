#include "features/offers/ui/OfferSignalProcessor.h"

#include <ranges>

#include "features/offers/ui/OfferWindowController.h"
#include "services/core/ids/AnalyticsNames.h"
#include "services/wrapper/KwoWrapperGameConfig.h"
#include "shell/ui/LeftHudController.h"

namespace mapwright {

OfferSignalProcessor::OfferSignalProcessor(const Services& services) : services_(services) {
    scope_.EndWith(services.scene);
    scope_.Add(services.signals.Get<StartOfferSignal>().Connect(
        [this](const StartOfferSignal& start) { scope_.Start(ShowOffer(start.offer)); }));
    scope_.Add(services.signals.Get<StopOfferSignal>().Connect([this](const StopOfferSignal& stop) {
        services_.column.RemoveOfferItem(stop.offerId);
        UseRoom();
    }));
}

void OfferSignalProcessor::StartLogic() {
    for (auto& offer : std::vector(services_.offers.SavedOffersBetweenSession())) UpdateScreens(*offer);
}

bool OfferSignalProcessor::TryMakeRoom() {
    const auto oldest = GetLastOfferId();
    services_.column.RemoveOfferItem(oldest);
    return !oldest.empty();
}

void OfferSignalProcessor::UseRoom() {
    for (auto& offer : std::views::reverse(services_.offers.SavedOffersBetweenSession()))
        if (offer->PopupLook() && offer->ShowsTimer() && TryTrack(*offer) == TrackResult::ColumnFull) return;
}

Flow<> OfferSignalProcessor::ShowOffer(SharedOffer offer) {
    if (!offer->PopupLook()) co_return;
    // The window may have to wait for its turn until the next day, so the button doesn't wait for it.
    if (services_.config.hoursBetweenOffers > 0) UpdateScreens(*offer);
    if (auto& last = services_.windows.CurrentData(); !last || last->offerId != offer->Id()) {
        const OfferWindowController::Data data{offer->Id(), std::string(Constants::Analytics::WindowsName::MAIN_WINDOW),
                                               OfferWindowController::usualDelaySeconds};
        co_await services_.windows.Show(data);
    }
    UpdateScreens(*offer);
}

void OfferSignalProcessor::UpdateScreens(const Offer& offer) {
    if (services_.offers.FindSavedOffer(offer.Id()).get() != &offer) return;  // it has ended while it waited
    if (TryTrack(offer) == TrackResult::ColumnFull && TryMakeRoom()) UpdateScreens(offer);
}

TrackResult OfferSignalProcessor::TryTrack(const Offer& offer) {
    HudOffer item{
        .id = offer.Id(), .clock = offer.clock, .isStarterPack = offer.info.offerType == OfferType::StarterPack};
    if (offer.visual && offer.visual->mainScreenOfferSettings) {
        item.icon = offer.visual->mainScreenOfferSettings->icon;
        item.background = offer.visual->mainScreenOfferSettings->background;
    }
    return services_.column.TryTrackOffer(item);
}

std::string OfferSignalProcessor::GetLastOfferId() const {
    std::string oldest;
    auto longest = std::numeric_limits<std::int64_t>::min();
    for (auto& offerId : services_.column.AllOffers()) {
        const auto offer = services_.offers.FindSavedOffer(offerId);  // only these are in the shop too
        if (!offer || !offer->ShowsTimer()) continue;
        if (const auto elapsed = offer->info.offerDurationSeconds - offer->clock->SecondsLeft(); elapsed > longest) {
            longest = elapsed;
            oldest = offerId;
        }
    }
    return oldest;
}

}  // namespace mapwright
