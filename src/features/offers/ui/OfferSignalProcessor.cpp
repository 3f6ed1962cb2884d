#include "features/offers/ui/OfferSignalProcessor.h"

#include "features/offers/ui/OfferWindowController.h"
#include "services/core/ids/AnalyticsNames.h"
#include "services/wrapper/KwoWrapperGameConfig.h"
#include "shell/ui/LeftHudController.h"

namespace mapwright {

OfferSignalProcessor::OfferSignalProcessor(Signals& signals, LeftHudController& column, OfferController& offers,
                                           OfferWindowController& windows, const AlarmOfflineClockManager& clocks,
                                           const OfferRepository& repository, const KwoWrapperGameConfig& config,
                                           Scope& scene)
    : column_(column), offers_(offers), windows_(windows), clocks_(clocks), repository_(repository), config_(config) {
    scope_.EndWith(scene);
    scope_.Add(signals.Get<StartOfferSignal>().Connect(
        [this](const StartOfferSignal& start) { scope_.Start(ShowOffer(start.offer)); }));
    scope_.Add(signals.Get<StopOfferSignal>().Connect(
        [this](const StopOfferSignal& stop) { column_.RemoveOfferItem(stop.offerId); }));
}

void OfferSignalProcessor::StartLogic() {
    for (auto& offer : std::vector(offers_.SavedOffersBetweenSession())) UpdateScreens(*offer);
}

bool OfferSignalProcessor::TryMakeRoom() {
    const auto oldest = GetLastOfferId();
    if (oldest.empty()) return false;
    const auto before = column_.AllOffers().size();
    offers_.StopOffer(oldest);
    return column_.AllOffers().size() < before;
}

Flow<> OfferSignalProcessor::ShowOffer(SharedOffer offer) {
    if (!offer->PopupLook()) co_return;
    // The turn of its window may come only the next day, so its button doesn't wait for that.
    if (config_.hoursBetweenOffers > 0) UpdateScreens(*offer);
    if (auto& last = windows_.CurrentData(); !last || last->offerId != offer->Id()) {
        const OfferWindowController::Data data{offer->Id(), std::string(Constants::Analytics::WindowsName::MAIN_WINDOW),
                                               OfferWindowController::usualDelaySeconds};
        co_await windows_.Show(data);
    }
    UpdateScreens(*offer);
}

void OfferSignalProcessor::UpdateScreens(const Offer& offer) {
    if (offers_.FindSavedOffer(offer.Id()).get() != &offer) return;  // it has ended while it waited
    HudOffer item{
        .id = offer.Id(), .clock = offer.clock, .isStarterPack = offer.info.offerType == OfferType::StarterPack};
    if (offer.visual && offer.visual->mainScreenOfferSettings) {
        item.icon = offer.visual->mainScreenOfferSettings->icon;
        item.background = offer.visual->mainScreenOfferSettings->background;
    }
    if (column_.TryTrackOffer(item) == TrackResult::ColumnFull && TryMakeRoom()) UpdateScreens(offer);
}

std::string OfferSignalProcessor::GetLastOfferId() const {
    std::string oldest;
    auto longest = std::numeric_limits<std::int64_t>::min();
    for (auto& offerId : column_.AllOffers()) {
        auto* info = repository_.TryGetOfferInfo(offerId);
        const auto own = offers_.FindSavedOffer(offerId);  // the village's are others'
        const auto clock = own ? own->clock : clocks_.TryGetAlarmClock(offerId);
        if (!info || !clock || !RulesOf(info->offerType).isTimed) continue;
        if (const auto elapsed = info->offerDurationSeconds - clock->SecondsLeft(); elapsed > longest) {
            longest = elapsed;
            oldest = offerId;
        }
    }
    return oldest;
}

}  // namespace mapwright
