#pragma once
#include "features/hub/HubConfig.h"
#include "shell/ui/IDisableBuildingSound.h"
#include "shell/ui/Window.h"

namespace mapwright {

class HintPopupService;
class HubAdvisorFeature;
class HubOfferController;
class IAnalyticsService;
class OfferPurchaseService;
class Signals;
struct OfferServices;
struct ShopOfferCellSettings;

// The background of an advisor's offer, for its card ("back") or its button ("disc").
std::string OfferPictureOf(Rarity rarity, std::string_view part);

// Sells an offer of the village once. The player receives its contents before the window closes.
class HubOfferWindow : public Window, public IDisableBuildingSound {
public:
    struct Data {
        std::string offerId;
        bool isForceOpened = false;  // the game has opened it by itself
    };
    struct Services {
        HubOfferController& hubOffers;
        HubAdvisorFeature& advisors;
        const OfferServices& offers;
        OfferPurchaseService& purchases;
        IAnalyticsService& analytics;
        HintPopupService& hints;
        Signals& signals;
    };

    void SetData(const Data& data) { data_ = data; }

protected:
    HubOfferWindow(Node& view, const Services& services, std::string_view placement)
        : Window(view), services(services), placement_(placement) {}

    // Shows the offer, and lets the player buy it while the window is open.
    void Show(const ShopOfferCellSettings& look);
    const std::string& OfferId() const { return data_.offerId; }

    const Services services;

private:
    Flow<> Buy();

    const std::string_view placement_;
    Data data_;
    bool isBuying_ = false;
};

// Sells the pack of summoning crystals.
class HubOfferPackWindow : public HubOfferWindow {
public:
    HubOfferPackWindow(Node& view, const Services& services);
    static Data Sample() { return {"mapwright_offer_hub_legendary_summoning_crystal"}; }

private:
    void OnShow() override;
};

// Sells an advisor's cards, with elixir for upgrades.
class HubAdvisorOfferWindow : public HubOfferWindow {
public:
    HubAdvisorOfferWindow(Node& view, const Services& services);
    static Data Sample() { return {"mapwright_offer_hub_epic_advisor_scientist"}; }

private:
    void OnShow() override;
};

}  // namespace mapwright
