#pragma once
#include "services/persistence/AlarmOfflineClockManager.h"
#include "services/wrapper/KwoWrapperGameConfig.h"
#include "shell/ui/Hud.h"
#include "shell/ui/Navigator.h"

namespace mapwright {

// An offer as the left column shows it.
struct HudOffer {
    std::string id;
    std::string icon, background = {};  // addresses; without a background the button is plain
    AlarmOfflineClockManager::Clock clock = {};
    bool isStarterPack = false;  // its button says that it is new, in place of the time left
    bool isLimited = true;       // it counts against the column's capacity
    bool isAdditional = false;   // it adds a place of its own, below the others
    std::string layout = "LeftHudItem";
    std::function<void()> click = {};  // replaces the opening of the offer's window
};

enum class TrackResult {
    Done,
    ColumnFull,  // the caller may remove another offer's button and try again
    NoVisuals,   // the offer has no icon, so removing another button wouldn't help
};

// The buttons of running offers, at the top of the HUD's left column. The feature that owns an offer adds and removes
// its button; the column only keeps capacity and order.
class LeftHudController {
public:
    LeftHudController(UiHierarchyProvider& interface, const Hud& hud, Navigator& navigator,
                      const KwoWrapperGameConfig& config);

    const int countOffersOnMainScreen;

    // Adds a button for the offer, unless it has one already or its time is over.
    [[nodiscard]] TrackResult TryTrackOffer(const HudOffer& offer);
    [[nodiscard]] TrackResult TrackOffer(const HudOffer& offer);
    void RemoveOfferItem(std::string_view offerId);  // also when it was bought

    std::vector<std::string> AllOffers() const;  // limited offers first
    Node* FindItem(std::string_view offerId) const;

private:
    struct Item {
        HudOffer offer;
        Node* view;
    };
    int Count(bool HudOffer::* kind) const;
    void StartShow(Node& view, const HudOffer& offer);
    Flow<> ShowOfferPopup(std::string offerId);

    Node& column_;
    const Hud& hud_;
    Navigator& navigator_;
    std::vector<Item> items_;
};

}  // namespace mapwright
