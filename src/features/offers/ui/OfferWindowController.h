#pragma once
#include <optional>

#include "shell/ui/Navigator.h"

namespace mapwright {

class FreeScreen;
class OfferController;
struct OfferInfo;

// Opens the window of a live offer at a quiet moment: when no guide runs and no other window is open. A window that the
// player hasn't asked for also waits for its turn and, if `hoursBetweenOffers` is set, until the player can pay. Until
// then the offer has only its button.
class OfferWindowController {
public:
    struct Data {
        std::string offerId, placement;
        float delaySeconds = 0;
        bool isOpenedByUser = false;
    };
    static constexpr float usualDelaySeconds = 0.5f;

    OfferWindowController(Navigator& navigator, OfferController& offers, FreeScreen& screen);

    // These end once the window is open, and return whether they opened it. They don't open one if the offer has ended
    // in the meantime, if the player has just seen it, or if no offer is live.
    Flow<bool> Show(Data data);
    Flow<bool> ShowLastCreatedOffer(std::string placement, bool isOpenedByUser);
    Flow<bool> ShowNextCreatedOffer(std::string placement, bool isOpenedByUser);  // the live offers take turns
    Flow<bool> TryShowRandomOffer(std::string placement, bool isOpenedByUser);
    // Waits until the window of any feature's offer may open by itself. Returns false once `isDue` does.
    Flow<bool> AwaitTurn(const OfferInfo& offer, std::function<bool()> isDue);

    const std::optional<Data>& CurrentData() const { return currentData_; }  // of the latest Show; never cleared

    Event<> PopupHidden;  // an offer's window has closed, whatever opened it

private:
    Navigator& navigator_;
    OfferController& offers_;
    FreeScreen& screen_;
    std::optional<Data> currentData_;
    std::size_t indexShowOffer_ = 0;
    Connection closing_;
};

}  // namespace mapwright
