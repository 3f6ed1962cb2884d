#pragma once
#include "features/offers/controller/OfferController.h"

namespace mapwright {

class LeftHudController;
enum class TrackResult;
class OfferWindowController;

// Carries offers to the screen: one that starts opens its window and then gets its button in the HUD's left column,
// and any that stops loses it. The shop listens by itself.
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

    // The live offers get their buttons, without windows.
    void StartLogic();
    // The timed offer that has run longest leaves the column, and lives on in the shop until its clock rings. False if
    // there is none: what only the column shows keeps its place.
    bool TryMakeRoom();
    // Timed offers that had to leave come back as far as there is room, the latest first.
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
