#include "features/events/lost_treasures/LostTreasuresEvent.h"

#include <numeric>

#include "features/events/lost_treasures/LostTreasuresAnalytics.h"
#include "services/core/ids/ResourceIds.h"
#include "world/economy/WalletService.h"

namespace mapwright {

LostTreasuresEvent::LostTreasuresEvent(LostTreasuresInfo& info, std::vector<ILostTreasuresPart*> parts,
                                       LostTreasuresAnalytics& analytics, WalletService& wallet)
    : info_(info), parts_(std::move(parts)), analytics_(analytics), wallet_(wallet) {}

void LostTreasuresEvent::Start() {
    if (auto& record = *info_.record; record.leftPickaxes) {
        record.eventData.previousPassIndex = info_.CurrentPassIndex();
        record.Reset();
    }
    Resume();
    analytics_.TrackEventAvailable();
}

void LostTreasuresEvent::Resume() {
    period_ = Scope();
    analytics_.SetStartTime(StartTime);
    for (auto* part : parts_) part->Begin(period_);
}

// The record stays until the next run begins. The parts end before the pickaxes are taken away, so that no part counts
// them as spent.
void LostTreasuresEvent::Finish() {
    analytics_.TrackEventResult();
    for (auto* part : parts_) part->Finish();
    period_.End();
    info_.record->leftPickaxes = Pickaxes().Count();
    Pickaxes().Set(0);
    analytics_.SetStartTime(0);
}

bool LostTreasuresEvent::TakeBackEnd(bool hasNextBegun) {
    if (hasNextBegun) return false;
    Pickaxes().Add(std::exchange(info_.record->leftPickaxes, std::nullopt).value_or(0));
    return true;
}

ResourceStorage& LostTreasuresEvent::Pickaxes() const {
    return *wallet_.TryGetStorage(Constants::UserResource::LostTreasures::PICKAXE);
}

int LostTreasuresEvent::NotificationsCount(LostTreasuresPage page) const {
    return std::accumulate(parts_.begin(), parts_.end(), 0,
                           [page](int sum, auto* part) { return sum + part->NotificationsCount(page); });
}

int LostTreasuresEvent::NotificationsCount() const {
    using enum LostTreasuresPage;
    return NotificationsCount(Goals) + NotificationsCount(Discovery) + NotificationsCount(Shop);
}

}  // namespace mapwright
