#include "shell/ui/RewardedAds.h"

#include "services/core/texts/HintTexts.h"
#include "services/core/texts/LocalizationKeys.h"
#include "services/wrapper/IAnalyticsService.h"
#include "shell/ui/HintPopupService.h"
#include "world/economy/AdsService.h"
#include "world/economy/ResourceStorage.h"
#include "world/economy/SkipTicketFeature.h"

namespace mapwright {

Flow<bool> RewardedAds::Show(KeptText placement, const Node& button) {
    return ads_.ShowRewarded(placement, MakeUnavailableHint(button));
}

std::function<void()> RewardedAds::MakeUnavailableHint(const Node& button) {
    return [this, &button] { hints_.Show(Constants::Localization::Hint::ADS_NOT_AVAILABLE, button); };
}

void RewardedAds::TrackOffer(std::string_view placement) {
    if (!HasTicket()) analytics_.TrackRewardedOffer(placement);
}

bool RewardedAds::AreTicketsOn() const { return tickets_.SkipTicket() != nullptr; }

bool RewardedAds::HasTicket() const { return tickets_.HasAtLeastOneTicket(); }

std::string RewardedAds::Sign() const { return tickets_.WatchSign(); }

Connection RewardedAds::OnSignChanged(std::function<void()> handler) {
    return AreTicketsOn() ? tickets_.SkipTicket()->AddedOrRemoved.Connect(std::move(handler)) : Connection();
}

}  // namespace mapwright
