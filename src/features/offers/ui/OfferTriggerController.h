#pragma once
#include "features/offers/controller/OfferController.h"

namespace mapwright {

class Buildings;
class FreeScreen;
class GuideStatus;
class Map;
class MapSectors;
class Navigator;
class RewardService;
class Window;

// Listens to the game and proposes the offers whose triggers match what has happened. Whether one starts is up to the
// OfferController. Nothing here is random.
class OfferTriggerController {
public:
    struct Services {
        OfferController& offers;
        const OfferSettingsProvider& catalogue;
        GuideStatus& guides;
        const Map& map;
        Buildings& buildings;
        InventoryFeature& inventory;
        Navigator& navigator;
        FreeScreen& screen;
        GameStateDataLayer& gameState;
        RuntimeVariables& runtime;
        Signals& signals;
        RewardService& rewards;
        MapSectors& sectors;
        Scope& scene;
    };
    explicit OfferTriggerController(const Services& services);

    void ShowGameStartOffer();
    // Stops waiting for the windows of the last chests to close. The offer proposed for them stays pending.
    void CancelAll() { chestWait_ = Scope(); }

private:
    template <class... Args, class Handler>
    void Listen(Event<Args...>& event, Handler handler);

    void ProposeAndCreate(const OfferList& offers);
    void ShowAgain(const OfferInfo& offer);
    const OfferInfo* OfferOfItem(ResourceId item, OfferTriggersId trigger) const;

    void OnWindowClose(const Window& window);
    Flow<> ProcessSectorUnlockedTriggers(int sector);
    bool CountOpenedSector() const;
    Flow<> ProcessInterstitialTriggers();
    void OnRewardShow();
    void OnGuideComplete(std::string_view guide);
    void OnChestOpen(std::span<const RewardData> loot);
    Flow<> CreateWhenWindowsClose();

    const Services services_;
    RunningFlow interstitialRun_;
    Scope scope_, chestWait_;
};

}  // namespace mapwright
