#pragma once
#include "features/events/IRuntimeEvent.h"
#include "features/events/lost_treasures/ILostTreasuresPart.h"
#include "features/events/lost_treasures/LostTreasuresInfo.h"

namespace mapwright {

class LostTreasuresAnalytics;
class ResourceStorage;
class WalletService;

// The excavation as a timed event. Its parts do the work; this class begins and ends them, and resets the record.
class LostTreasuresEvent : public IRuntimeEvent {
public:
    static constexpr std::string_view ID = "LostTreasures";

    LostTreasuresEvent(LostTreasuresInfo& info, std::vector<ILostTreasuresPart*> parts,
                       LostTreasuresAnalytics& analytics, WalletService& wallet);

    std::string_view Id() const override { return ID; }
    void Start() override;
    void Resume() override;
    void Finish() override;
    bool TakeBackEnd(bool hasNextBegun) override;
    void Dispose() override { period_.End(); }

    // How many things wait for the player on one page, or on all pages.
    int NotificationsCount(LostTreasuresPage page) const;
    int NotificationsCount() const;

private:
    ResourceStorage& Pickaxes() const;

    LostTreasuresInfo& info_;
    std::vector<ILostTreasuresPart*> parts_;
    LostTreasuresAnalytics& analytics_;
    WalletService& wallet_;
    Scope period_;
};

}  // namespace mapwright
