#include "world/economy/SkipTicketFeature.h"

#include "engine/base/Log.h"
#include "engine/data/Localization.h"
#include "services/core/ids/ResourceIds.h"
#include "services/core/session/RuntimeVariables.h"
#include "services/core/texts/NumberText.h"
#include "services/wrapper/KwoWrapperGameConfig.h"
#include "world/economy/EconomyTexts.h"
#include "world/economy/WalletService.h"

namespace mapwright {

bool SkipTicketFeature::CanBeEnabled() const { return config_.isSkipTicketEnable == 1; }

void SkipTicketFeature::Initialize() {
    skipTicket_ = wallet_.TryGetStorage(Constants::UserResource::SKIP_TICKET);
    if (!skipTicket_) Log::Error("SkipTicketFeature", "Missing skip ticket storage");
}

bool SkipTicketFeature::HasAtLeastOneTicket() const {
    return CanBeEnabled() && skipTicket_ && skipTicket_->Count() > 0;
}

std::string SkipTicketFeature::SkipTicketFormatString() const {
    constexpr auto sprite = Constants::Icons::SKIP_TICKET;
    if (!thisRun_.isSkipTicketDebugEnabled) return std::string(sprite);
    return fmt::format("{0}<space=5><sup>{1}</sup>", sprite, ToKFormat(skipTicket_ ? skipTicket_->Count() : 0));
}

std::string SkipTicketFeature::SkipTicketFeatureDescriptionString() const {
    return Localized(Constants::Localization::Shop::SKIP_TICKET_DESCRIPTION, {"<color=#484858>", "</color>"});
}

std::string SkipTicketFeature::WatchSign() const {
    return HasAtLeastOneTicket() ? SkipTicketFormatString() : std::string(Constants::Icons::ADS);
}

}  // namespace mapwright
