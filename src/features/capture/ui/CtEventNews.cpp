#include "features/capture/ui/CtEventNews.h"

#include "features/capture/event/CaptureTerritoriesEvent.h"
#include "features/capture/pass/CtBattlePassEvent.h"
#include "features/capture/record/CtConfigProvider.h"
#include "features/events/GameEventManager.h"
#include "features/offers/controller/OfferController.h"
#include "services/core/ids/ResourceIds.h"
#include "world/economy/WalletService.h"

namespace mapwright {

CtEventNews::CtEventNews(const CaptureTerritoriesEvent& event, const GameEventManager& events,
                         const RuntimeGameEventInfo& calendar, const OfferController& offers, WalletService& wallet)
    : event_(event), events_(events), calendar_(calendar), offers_(offers), wallet_(wallet) {}

std::optional<std::int64_t> CtEventNews::NextStart() const { return calendar_.TryGetEventStartTime(event_.Id()); }

// The calendar plans a run within a second. Until then there is nothing to count down to.
bool CtEventNews::IsNextRunAnnounced() const {
    return events_.IsEventUnlocked(event_) && calendar_.Settings().settings.find(event_.Id())->second.isAnnounced &&
           NextStart();
}

bool CtEventNews::IsAnythingWaiting() const {
    const auto& run = event_.Of();
    auto& config = run.Config.Config();
    return offers_.GetFreeOfferAmount(config.shopConfig.freePackId) > 0 || run.BattlePass.IsMarkerVisible() ||
           run.OfflineIncome->IsMaxTimeReached() ||
           config.royalMachineConfig.IsRoyalMachineMarkerVisible(
               wallet_.GetAmount(CtConstants::Resource::ROYAL_MACHINE_TOKEN));
}

}  // namespace mapwright
