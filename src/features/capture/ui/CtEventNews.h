#pragma once
#include <cstdint>
#include <optional>

namespace mapwright {

class CaptureTerritoriesEvent;
class GameEventManager;
class OfferController;
class RuntimeGameEventInfo;
class WalletService;

// What the territory event's button on the main map has to tell: when the next run begins, and whether something waits
// for the player in this one.
class CtEventNews {
public:
    CtEventNews(const CaptureTerritoriesEvent& event, const GameEventManager& events,
                const RuntimeGameEventInfo& calendar, const OfferController& offers, WalletService& wallet);

    std::optional<std::int64_t> NextStart() const;
    bool IsNextRunAnnounced() const;
    bool IsAnythingWaiting() const;  // to be asked while a run is on

private:
    const CaptureTerritoriesEvent& event_;
    const GameEventManager& events_;
    const RuntimeGameEventInfo& calendar_;
    const OfferController& offers_;
    WalletService& wallet_;
};

}  // namespace mapwright
