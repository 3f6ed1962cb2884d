#pragma once
#include "features/offers/controller/OfferController.h"

namespace mapwright {

class LeftHudController;
enum class TrackResult;
class OfferWindowController;

// Brings offers to the screen: an offer that starts gets its button in the HUD's left column and opens its window; an
// offer that stops loses the button. The shop listens to the same signals itself.
class OfferSignalProcessor {
public:
    struct Services {
        Signals& signals;
        LeftHudController& column;
        OfferController& offers;
        OfferWindowController& windows;
        const KwoWrapperGameConfig& config;
        Scope& scene;
    };
    explicit OfferSignalProcessor(const Services& services);

    // Gives the live offers their buttons, without opening windows.
    void StartLogic();
    // Removes the timed offer that has run longest from the column; it stays in the shop until its clock runs out.
    // Returns false if there is none: offers that only the column shows keep their place.
    bool TryMakeRoom();
    // Brings back timed offers that had to leave, the latest first, as long as there is room.
    void UseRoom();

private:
    Flow<> ShowOffer(SharedOffer offer);
    void UpdateScreens(const Offer& offer);
    TrackResult TryTrack(const Offer& offer);
    std::string GetLastOfferId() const;

    const Services services_;
    Scope scope_;
};

}  // namespace mapwright
